#include "dialogs/pages/common/CDlgObjectPhotons.h"

#include "model/Object.h"

#include <QCheckBox>

namespace zelto {

CDlgObjectPhotons::CDlgObjectPhotons(const PageContext& context) : CDialogBase(tr("Photons"), context)
{
    SetHelpTopic(*this, HelpTopic::Attributes);
    Form& form = GetForm();
    const auto isNoLight = [this] { return !Bound().AsLight(); };
    form.Grid({}, 2, [&] {
        form.Check("photonTarget", tr("Target"), Field(&Object::GetPhotonTarget, &Object::SetPhotonTarget))
            .EnabledWhen(isNoLight);
        form.Number("photonSpacing", {}, {0.01, 100, 2, 1}, Field(&Object::GetPhotonSpacing, &Object::SetPhotonSpacing))
            .EnabledWhen(isNoLight)
            .EnabledWhen([this] { return Bound<Object>().GetPhotonTarget(); })
            .Tip(tr("Multiplier of the spacing of the photons"));
        form.Check("photonRefraction", tr("Refraction"),
                   Field(&Object::GetPhotonRefraction, &Object::SetPhotonRefraction));
        form.Check("photonCollect", tr("Collect"), Field(&Object::GetPhotonCollect, &Object::SetPhotonCollect))
            .EnabledWhen(isNoLight);
        form.Check("photonReflection", tr("Reflection"),
                   Field(&Object::GetPhotonReflection, &Object::SetPhotonReflection));
        form.Check("photonPassThrough", tr("Pass Through"),
                   Field(&Object::GetPhotonPassThrough, &Object::SetPhotonPassThrough))
            .EnabledWhen(isNoLight)
            .Tip(tr("Lets photons through to a target behind the object, as far as its material is see-through"));
    });
}

} // namespace zelto
