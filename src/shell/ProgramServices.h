#pragma once

#include "controls/commands/CommandList.h"
#include "foundation/files/FileSelector.h"
#include "foundation/settings/Preferences.h"
#include "foundation/settings/RecentFileList.h"
#include "model/SceneContext.h"
#include "plugins/PluginManager.h"

namespace zelto {

/// What exists once in the program and outlives the main window.
struct ProgramServices {
    /// Reads the settings. The command list is empty until it is loaded.
    ProgramServices(const std::string& homeFolder, const std::string& executablePath, UserInterface& user);
    ~ProgramServices();

    PluginManager plugins; // their libraries go last
    std::unique_ptr<PluginPrompts> pluginPrompts;
    Preferences preferences;
    FileSelector files;
    SceneContext context;
    RecentFileList recentFiles;
    CommandList commandList;
};

} // namespace zelto
