/*
 * Asks whether a running render should give way to a new one. The dialog only returns the answer;
 * stopping POV-Ray and submitting the scene are up to the caller.
 */
#include "shell/notices/CDlgPOVBusy.h"

namespace zelto {

CDlgPOVBusy::CDlgPOVBusy(const QString& sceneName, QWidget* parent)
    : NoticeDialog(tr("POV-Ray Status"), QStyle::SP_MessageBoxQuestion, parent,
                   QDialogButtonBox::Ok | QDialogButtonBox::Cancel)
{
    AddHeading(tr("POV-Ray is busy"));
    AddText(tr("The scene %1 being rendered.").arg(sceneName));
    AddText(tr("Do you want Zelto to stop POV-Ray and submit the new scene?"));
    RenameButton(QDialogButtonBox::Ok, tr("Yes, stop POV-Ray"));
    RenameButton(QDialogButtonBox::Cancel, tr("No, don't Render"));
}

} // namespace zelto
