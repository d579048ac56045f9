#pragma once

#include "plugins/PluginHost.h"
#include "shell/plugins/MainPluginWindow.h"
#include "shell/plugins/PluginCommands.h"
#include "shell/plugins/PluginObjectPages.h"

namespace zelto {

class CMainFrame;
class PluginPaneHooks;
struct ProgramServices;

/// The plugins of the main window: loads them, and gives them their places in it.
class PluginShell {
public:
    /// The frame has its view, bars and menus.
    PluginShell(CMainFrame& frame, ProgramServices& services);
    ~PluginShell();

    PluginHost& GetHost() { return m_host; }

private:
    CMainFrame& m_frame;
    MainPluginWindow m_window;
    PluginHost m_host;
    PluginCommands m_commands;
    PluginObjectPages m_objects;
    std::unique_ptr<PluginPaneHooks> m_paneHooks;
};

} // namespace zelto
