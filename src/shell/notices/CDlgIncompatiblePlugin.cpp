/*
 * Shows the reason handed in by the caller, then who made the plugin and where its file lies, and
 * last how to get rid of the message. It only informs: the refusal itself happens elsewhere.
 */
#include "shell/notices/CDlgIncompatiblePlugin.h"

namespace zelto {

CDlgIncompatiblePlugin::CDlgIncompatiblePlugin(const QString& message, const PluginCredits& plugin, QWidget* parent)
    : NoticeDialog(tr("Incompatible Plugin"), QStyle::SP_MessageBoxWarning, parent)
{
    AddText(message);
    AddField("fileName", tr("Filename:"), plugin.fileName);
    AddField("name", tr("Name:"), plugin.name);
    AddField("contact", tr("Contact:"), plugin.contact);
    AddField("site", tr("Site:"), plugin.site);
    AddText(
        tr("Zelto will not load this plugin. If you do not want to see this message again, please delete the plugin "
           "from the Plugins folder."));
}

} // namespace zelto
