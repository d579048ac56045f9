#pragma once

#include "controls/commands/CommandSet.h"

class QWidget;

namespace zelto {

class EditSession;
class ViewController;

/// The switches of the panes: their layout, what they show besides the objects, and the axis locks.
class DisplayCommands : public CommandSet {
public:
    DisplayCommands(QWidget& window, EditSession& editor, ViewController& panes);
};

} // namespace zelto
