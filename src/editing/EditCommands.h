#pragma once

#include "controls/commands/CommandSet.h"

namespace zelto {

class EditSession;

/// The commands that choose what a drag does, and which visibility level the panes show.
class EditCommands : public CommandSet {
public:
    explicit EditCommands(EditSession& session);

private:
    void AddMouseModes();
    void AddCameraPoints();
    void AddVisibilityLevels();

    EditSession& m_session;
};

} // namespace zelto
