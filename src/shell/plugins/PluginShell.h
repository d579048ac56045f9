#pragma once

#include "plugins/PluginHost.h"

namespace zelto {

class CMainFrame;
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
    PluginWindow m_window;
    PluginHost m_host;
};

} // namespace zelto
