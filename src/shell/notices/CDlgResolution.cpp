/*
 * Builds the whole notice in its constructor: a fixed requirement, the caller's text, then advice.
 * "Quit" is only a new label on the OK button, so ending the program is left to whoever runs the
 * dialog.
 */
#include "shell/notices/CDlgResolution.h"

namespace zelto {

CDlgResolution::CDlgResolution(const QString& text, QWidget* parent)
    : NoticeDialog(tr("Graphics Incompatibility "), QStyle::SP_MessageBoxCritical, parent)
{
    AddText(tr("Zelto For Windows is designed to run with a screen resolution of at least 1024x768 at a colordepth of "
               "a least 16 bits."));
    AddText(text);
    AddText(tr("Check the Settings Tab in the Display Properties of the Windows Control Panel or ask your System "
               "Administrator for support."));
    RenameButton(QDialogButtonBox::Ok, tr("Quit"));
}

} // namespace zelto
