/*
 * Loads the plugins for the main window, registers what they offer and links them to the panes and
 * the render commands. The steps build on each other: only loaded plugins can be visited by the
 * registrar.
 */
#include "shell/plugins/PluginShell.h"

#include "foundation/log/LifeLog.h"
#include "plugins/panes/PluginPaneHooks.h"
#include "shell/CMainFrame.h"
#include "shell/CZeltoView.h"
#include "shell/ProgramServices.h"
#include "shell/plugins/PluginRegistrar.h"

namespace zelto {

PluginShell::PluginShell(CMainFrame& frame, ProgramServices& services)
    : m_frame(frame), m_window(frame.GetView()),
      m_host(services.plugins, frame.GetView().GetEditor(), m_window, *services.pluginPrompts),
      m_commands(frame, m_host),
      m_objects(m_host, frame.GetCommands(), frame.GetView().GetCreateCommands(), frame.GetToolPanel())
{
    const auto beginStep = [&](const std::string& status, std::string_view trace) {
        m_host.GetPrompts().ShowStatus(status);
        StartupLog("{}", trace);
    };
    beginStep("Loading plugins....", "Loading Plugins");
    m_host.LoadPlugins();
    beginStep("Registering Plugins ...", "Registering plugins");
    // Comes before the broadcast, during which the registrar adds commands to this target and asks
    // the router for their actions.
    frame.GetCommands().AddTarget(m_commands);
    PluginRegistrar registrar(services, *frame.menuBar(), frame.GetCommands(), m_commands, m_objects);
    services.plugins.Broadcast(registrar);
    frame.GetCommands().UpdateActions();
    m_paneHooks = std::make_unique<PluginPaneHooks>(m_host, *m_window.GetPanes());
    frame.GetView().GetRenderCommands().SetExportListener(&m_host.GetExportListener());
}

PluginShell::~PluginShell()
{
    // The router and the render commands let go here, while `m_commands` and the host's listener
    // still exist; members are destroyed after this body.
    m_frame.GetCommands().RemoveTarget(m_commands);
    m_frame.GetView().GetRenderCommands().SetExportListener(nullptr);
}

} // namespace zelto
