/*
 * Words a warning according to what is missing and offers to suppress it in future.
 */
#include "shell/notices/CDlgNoPOVRay.h"

#include "extension/link/EngineContract.h"

namespace zelto {

CDlgNoPOVRay::CDlgNoPOVRay(Missing missing, QWidget* parent)
    : NoticeDialog(tr("POV-Ray not found"), QStyle::SP_MessageBoxWarning, parent)
{
    if (missing == Missing::RayTracer) {
        AddText(tr(engine::kPovrayMissing) + '\n');
    } else {
        AddText(tr("POV-Ray is not installed correctly or not installed at all (cannot find Registry entries).\n"
                   "Zelto V3.5 requires POV-Ray 3.5 or later.\n"
                   "Use Render | Render Options | POV-Ray  to locate the POV-Ray executable.\n"
                   "(Make sure that POV-Ray is set for only one instance by checking the 'Keep Single  Instance' menu "
                   "item in the 'Appearance' menu.)"));
    }
    // The check box works on m_unwanted, which the caller reads through IsUnwanted after the
    // dialog has closed. Nothing here stores the choice, so that is left to the caller.
    GetForm().Check("unwanted", tr("Do not display this message in the future"), m_unwanted);
}

} // namespace zelto
