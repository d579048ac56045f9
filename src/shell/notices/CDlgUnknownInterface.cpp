/*
 * Fills the notice from top to bottom in its constructor: what happened, who made the plugin, and
 * what was loaded all the same.
 */
#include "shell/notices/CDlgUnknownInterface.h"

namespace zelto {

CDlgUnknownInterface::CDlgUnknownInterface(const PluginCredits& plugin, QWidget* parent)
    : NoticeDialog(tr("Unknown Interface in Plugin"), QStyle::SP_MessageBoxWarning, parent)
{
    AddText(tr("While attempting to load a plugin, an unknown interface has been found. This is likely due to your "
               "using an older version of Zelto than the plugin expects. Please visit the site that you have Zelto "
               "from and check for a new version."));
    GetForm().Gap();
    // A credit that the caller never set arrives as "-", the default in PluginCredits.
    AddField("fileName", tr("Filename:"), plugin.fileName);
    AddField("name", tr("Name:"), plugin.name);
    AddField("contact", tr("Contact:"), plugin.contact);
    AddField("site", tr("Site:"), plugin.site);
    GetForm().Gap();
    AddText(tr("Zelto has loaded the known and supported interfaces contained in this plugin."));
}

} // namespace zelto
