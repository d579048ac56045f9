/*
 * Lets the user edit a patch's steps and flatness through fields tied straight to its getters and
 * setters, with both step counts held between 1 and 5.
 */
#include "dialogs/pages/kinds/CDlgBezier.h"

#include "controls/HelpTopic.h"
#include "model/objects/patches/Patch.h"

namespace zelto {

CDlgBezier::CDlgBezier(const PageContext& context) : CDialogBase(tr("Bezier Patch Parameters"), context)
{
    SetHelpTopic(*this, HelpTopic::BezierPatch);
    Form& form = GetForm();
    form.Integer("uSteps", tr("U-Steps:"), 1, 5, Field(&Patch::GetUSteps, &Patch::SetUSteps));
    form.Integer("vSteps", tr("V-Steps:"), 1, 5, Field(&Patch::GetVSteps, &Patch::SetVSteps));
    form.Number("flatness", tr("Flatness:"), {0, 1, 4}, Field(&Patch::GetFlatness, &Patch::SetFlatness));
}

} // namespace zelto
