/*
 * Edits the detail level of a user-defined object and shows its error, if it has one.
 */
#include "dialogs/pages/kinds/CDlgUserDefined.h"

#include "foundation/text/QtText.h"
#include "model/objects/UserObject.h"

#include <QCheckBox>
#include <QLabel>

namespace zelto {

CDlgUserDefined::CDlgUserDefined(const PageContext& context) : CDialogBase(tr("User-Defined Parameters"), context)
{
    SetHelpTopic(*this, HelpTopic::UserDefined);
    Form& form = GetForm();
    const auto object = [this]() -> UserObject& { return Bound<UserObject>(); };
    const auto overrides = [=] { return object().GetDetailOverride() != UserObject::kSceneDetail; };
    const auto setOverride = [=](bool on) {
        // Switching on starts from what GetDetail gives, so a level of 40 is stored as 40 until
        // the user changes it; switching off stores the marker for the scene's own level.
        object().SetDetailOverride(on ? object().GetDetail() : UserObject::kSceneDetail);
    };
    // max keeps the stored percentage at 1 or more.
    const auto setDetail = [=](int percent) { object().SetDetailOverride(std::max(percent, 1)); };

    form.Check("override", tr("Override Global Detail"), {overrides, setOverride}, Change::Shape);
    form.Integer("detail", tr("Detail Level (%):"), 1, 100, {[=] { return object().GetDetail(); }, setDetail},
                 Change::Shape)
        .EnabledWhen(overrides)
        .Tip(tr("How many of the object's edges the panes draw: 1 to 100"));

    // Both labels share this test, so the heading and its text appear and vanish together.
    const auto hasError = [=] { return object().GetError() != UdoError::None; };
    form.Label("file", {}, [=] { return tr("Error in %1:").arg(ToQString(object().GetFileName())); })
        .ShownWhen(hasError);
    form.Label("error", {}, [=] { return ToQString(object().GetErrorText()); }).ShownWhen(hasError);
}

} // namespace zelto
