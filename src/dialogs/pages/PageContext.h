#pragma once

namespace zelto {

class CommandTarget;
class EditSession;

/// What every page of the selected object works with.
struct PageContext {
    EditSession& session;
    CommandTarget& commands;
};

} // namespace zelto
