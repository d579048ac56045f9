/*
 * Reports a plugin whose byte count differs from what it announced, with a text and buttons that
 * depend on the direction, followed by the same details of the plugin in both cases.
 */
#include "shell/notices/CDlgPluginReadError.h"

namespace zelto {

// Cancel exists only after reading, where there is a choice. After writing, Ok merely confirms the
// message.
CDlgPluginReadError::CDlgPluginReadError(While when, const PluginCredits& plugin, QWidget* parent)
    : NoticeDialog(tr("Plugin I/O Error"), QStyle::SP_MessageBoxWarning, parent,
                   when == While::Reading ? QDialogButtonBox::Ok | QDialogButtonBox::Cancel : QDialogButtonBox::Ok)
{
    if (when == While::Reading) {
        AddText(tr("The following plugin has read a different amount of bytes from the file than it informed Zelto it "
                   "would. You can choose to correct the file position (recommended), or you can leave the file "
                   "position where it is."));
        // Accepting stands for the recommended way. Escape rejects and therefore counts as leaving
        // the position alone; moving it is the caller's task.
        RenameButton(QDialogButtonBox::Ok, tr("Correct the file position"));
        RenameButton(QDialogButtonBox::Cancel, tr("Leave file position"));
    } else {
        AddText(tr("The following plugin has written a different amount of bytes to the file than it informed Zelto it "
                   "would. \nThe data will not be written to the file."));
    }
    AddField("fileName", tr("Filename:"), plugin.fileName);
    AddField("name", tr("Name:"), plugin.name);
    AddField("description", tr("Description"), plugin.description);
    AddField("copyright", tr("Copyright:"), plugin.copyright);
    AddField("contact", tr("Contact"), plugin.contact);
    AddField("site", tr("Site"), plugin.site);
}

} // namespace zelto
