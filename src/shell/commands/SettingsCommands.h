#pragma once

#include "controls/commands/CommandSet.h"

class QWidget;

namespace zelto {

class EditSession;
class RecentFileList;

/// The commands that open the scene's settings and the program's configuration.
class SettingsCommands : public CommandSet {
public:
    SettingsCommands(QWidget& window, EditSession& editor, RecentFileList& recentFiles);
};

} // namespace zelto
