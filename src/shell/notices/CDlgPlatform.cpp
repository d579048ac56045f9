/*
 * Names the system in a critical notice. Its one button is a renamed Ok, so ending the program is
 * left to the caller.
 */
#include "shell/notices/CDlgPlatform.h"

namespace zelto {

CDlgPlatform::CDlgPlatform(const QString& systemName, QWidget* parent)
    : NoticeDialog(tr("Platform Incompatibility "), QStyle::SP_MessageBoxCritical, parent)
{
    AddText(tr("Zelto For Windows is designed to function on Windows 95/98/ME or Windows NT/2000/XP (or later) only."));
    AddText(tr("You are attempting to run it on %1.").arg(systemName));
    RenameButton(QDialogButtonBox::Ok, tr("Quit"));
}

} // namespace zelto
