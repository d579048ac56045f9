#include "shell/plugins/PluginShell.h"

#include "foundation/log/Log.h"
#include "shell/CMainFrame.h"
#include "shell/CZeltoView.h"
#include "shell/ProgramServices.h"

namespace zelto {

PluginShell::PluginShell(CMainFrame& frame, ProgramServices& services)
    : m_frame(frame), m_host(services.plugins, frame.GetView().GetEditor(), m_window, *services.pluginPrompts)
{
    const auto beginStep = [&](const std::string& status, std::string_view trace) {
        m_host.GetPrompts().ShowStatus(status);
        if (StartupTraceEnabled)
            ErrorLog("{}", trace);
    };
    beginStep("Loading plugins....", "Loading Plugins");
    m_host.LoadPlugins();
    beginStep("Registering Plugins ...", "Registering plugins");
    frame.GetView().GetRenderCommands().SetExportListener(&m_host.GetExportListener());
}

PluginShell::~PluginShell()
{
    m_frame.GetView().GetRenderCommands().SetExportListener(nullptr);
}

} // namespace zelto
