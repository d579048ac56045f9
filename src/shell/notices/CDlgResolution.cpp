#include "shell/notices/CDlgResolution.h"

namespace zelto {

CDlgResolution::CDlgResolution(const QString& text, QWidget* parent)
    : NoticeDialog(tr("Graphics Incompatibility "), QStyle::SP_MessageBoxCritical, parent)
{
    AddText(text);
    RenameButton(QDialogButtonBox::Ok, tr("Quit"));
}

} // namespace zelto
