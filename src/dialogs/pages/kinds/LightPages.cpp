#include "dialogs/pages/kinds/LightPages.h"

#include "controls/color/CColDispButton.h"
#include "foundation/settings/RegistryKey.h"
#include "model/objects/lights/AreaLight.h"
#include "model/objects/lights/SpotLight.h"

#include <QCheckBox>

#include <algorithm>

namespace zelto {

namespace {

constexpr double kDimmer = 0.95;
constexpr double kBrighter = 1.052632;

Range ReadMultiplierRange()
{
    Range range{0, 9.999};
    RegistryKey key;
    if (const std::string path = RegistryKeyPath("Config"); key.Open(path)) {
        key.ReadDouble("LightSliderMin", range.minimum);
        key.ReadDouble("LightSliderMax", range.maximum);
    } else if (key.Create(path)) {
        key.WriteDouble("LightSliderMin", range.minimum);
        key.WriteDouble("LightSliderMax", range.maximum);
    }
    if (range.minimum > range.maximum)
        std::swap(range.minimum, range.maximum);
    return range;
}

} // namespace

CDlgLight::CDlgLight(const PageContext& context, const QString& title) : CDialogBase(title, context)
{
    SetHelpTopic(*this, HelpTopic::Light);
    AddColorRows();
    Form& form = GetForm();
    form.Number("fadeDistance", tr("Fade Distance:"), {0, 5000000, 3, 10},
                Field(&Light::GetFadeDistance, &Light::SetFadeDistance));
    form.Number("fadePower", tr("Fade Power:"), {0, 100, 3, 50}, Field(&Light::GetFadePower, &Light::SetFadePower));
    form.Check("mediaAttenuation", tr("Attenuated by Media"),
               Field(&Light::GetMediaAttenuation, &Light::SetMediaAttenuation))
        .Tip(tr("The scene's fog and media dim the light on its way"));
    form.Check("mediaInteraction", tr("Reacts with Media"),
               Field(&Light::GetMediaInteraction, &Light::SetMediaInteraction))
        .Tip(tr("Lights up media that scatter, such as smoke"));
    form.Check("shadowless", tr("Does not cause shadows"), Field(&Light::GetShadowless, &Light::SetShadowless));
    form.Check("export", tr("Export"), Field(&Object::IsExported, &Object::SetExported), Change::Tree);
}

Binding<double> CDlgLight::ColorPart(double LightColor::*part) const
{
    return {[this, part] { return Bound<Light>().GetColor().*part; },
            [this, part](double value) {
                LightColor color = Bound<Light>().GetColor();
                color.*part = value;
                Bound<Light>().SetColor(color);
            }};
}

void CDlgLight::AddColorRows()
{
    Form& form = GetForm();
    const Range range = ReadMultiplierRange();
    const Binding<double> multiplier = ColorPart(&LightColor::multiplier);
    const auto write = [&form, multiplier](double value) {
        form.Commit(Change::Value, [&] { multiplier.set(value); });
    };

    form.Grid({}, 1, [&] {
        constexpr Ticks kTicks{0.5, 0.1};
        form.Slider("red", tr("R"), {0, 1}, kTicks, ColorPart(&LightColor::red)).Tip(tr("Red"));
        form.Slider("green", tr("G"), {0, 1}, kTicks, ColorPart(&LightColor::green)).Tip(tr("Green"));
        form.Slider("blue", tr("B"), {0, 1}, kTicks, ColorPart(&LightColor::blue)).Tip(tr("Blue"));
        form.Slider("multiplier", tr("M"), range, {5, 1, range.minimum}, multiplier)
            .Tip(tr("Multiplier: the brightness of the light"));
    });
    form.Line(tr("Color:"), [&] {
        CColDispButton* swatch = form.Custom("color", {}, new CColDispButton).Get();
        swatch->SetReadOnly(true);
        form.OnReload([this, swatch] {
            const LightColor& color = Bound<Light>().GetColor();
            swatch->SetColour(CColorModel({color.red, color.green, color.blue}));
        });
        form.Button("dimmer", tr("-"), [=] { write(multiplier.get() * kDimmer); }).Narrow().Tip(tr("5 % darker"));
        const auto brighten = [=] {
            const double now = multiplier.get(); // may lie beyond the slider
            write(std::max(now, std::min(now * kBrighter, range.maximum)));
        };
        form.Button("brighter", tr("+"), brighten).Narrow().Tip(tr("5 % brighter"));
    });
}

CDlgAreaLight::CDlgAreaLight(const PageContext& context) : CDlgLight(context, tr("Arealight Parameters"))
{
    SetHelpTopic(*this, HelpTopic::AreaLight);
    Form& form = GetForm();
    form.Section(tr("Area"), [&] {
        form.Line(tr("Pseudo-Lights"), [&] {
            form.Integer("size1", {}, 1, 50, Field(&AreaLight::GetSize1, &AreaLight::SetSize1), Change::Shape);
            form.Integer("size2", tr("x"), 2, 50, Field(&AreaLight::GetSize2, &AreaLight::SetSize2), Change::Shape);
        });
        form.Integer("adaptive", tr("Adaptive"), 0, 5, Field(&AreaLight::GetAdaptive, &AreaLight::SetAdaptive));
        form.Check("jitter", tr("Jittered sampling"), Field(&AreaLight::GetJitter, &AreaLight::SetJitter));
        form.Check("orient", tr("Orient automatically"), Field(&AreaLight::GetOrient, &AreaLight::SetOrient));
        form.Check("circular", tr("Circular shaped"), Field(&AreaLight::GetCircular, &AreaLight::SetCircular));
    });
}

CDlgSpotLight::CDlgSpotLight(const PageContext& context) : CDlgLight(context, tr("Spotlight Parameters"))
{
    SetHelpTopic(*this, HelpTopic::SpotLight);
    constexpr Range kAngle{0.1, 89, 3, 10};
    constexpr Ticks kAngleTicks{10, 5, 1};
    Form& form = GetForm();
    form.Section(tr("Cone"), [&] {
        form.Grid({}, 1, [&] {
            form.Slider("falloff", tr("Falloff:"), kAngle, kAngleTicks,
                        Field(&SpotLight::GetFalloff, &SpotLight::ChangeFalloff), Change::Shape | Change::CameraView);
            form.Slider("radius", tr("Radius:"), kAngle, kAngleTicks,
                        Field(&SpotLight::GetRadius, &SpotLight::ChangeRadius), Change::Shape | Change::CameraView);
            form.Slider("tightness", tr("Tightness:"), {0, 100, 3, 4}, {10, 5},
                        Field(&SpotLight::GetTightness, &SpotLight::SetTightness));
        });
    });
}

} // namespace zelto
