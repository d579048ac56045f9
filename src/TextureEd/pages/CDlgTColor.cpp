#include "TextureEd/CDlgTColor.h"

#include "TextureEd/ItemLooks.h"
#include "controls/colour/CColDispButton.h"
#include "controls/number/CNumericEdit.h"
#include "controls/number/CNumericSliderEdit.h"
#include "materials/nodes/surface/tdSolidColor.h"

#include <QColorDialog>

#include <cmath>

namespace zelto {

namespace {

constexpr Range kUnitRange{0, 1, 3};
constexpr Ticks kTicks{0.5, 0.1};
constexpr int kSwatchHeight = 48;

void OfferRange(const std::vector<CNumericSliderEdit*>& sliders, double minimum, double maximum)
{
    const bool usable = std::isfinite(maximum - minimum) && minimum < maximum;
    for (CNumericSliderEdit* slider : sliders)
        slider->GetEdit().SetRange(usable ? Range{minimum, maximum, kUnitRange.decimals} : kUnitRange);
}

} // namespace

CDlgTColor::CDlgTColor(CItemViewer& host) : CDlgTexData(tr("Color"), host)
{
    using C = CColorModel;
    const auto updating = [](void (C::*set)(double, bool)) {
        return [set](C& color, double value) { (color.*set)(value, true); };
    };

    AddSwatch();
    m_rgbSliders = {AddSlider("red", tr("&Red:"), &C::GetRed, updating(&C::SetRed)).Get(),
                    AddSlider("green", tr("&Green:"), &C::GetGreen, updating(&C::SetGreen)).Get(),
                    AddSlider("blue", tr("&Blue:"), &C::GetBlue, updating(&C::SetBlue)).Get()};

    GetForm().Section(tr("Hue, saturation, lightness"), [&] {
        AddSlider("hue", tr("&Hue:"), &C::GetHue, updating(&C::SetHue));
        AddSlider("saturation", tr("&Sat:"), &C::GetSaturation, updating(&C::SetSaturation));
        AddSlider("lightness", tr("&Lum:"), &C::GetLightness, updating(&C::SetLightness));
    });

    GetForm()
        .Section(tr("Transparency"),
                 [&] {
                     m_filterTransmitSliders = {AddSlider("filter", tr("F&ilter:"), &C::GetFilter, &C::SetFilter)
                                                    .Tip(tr("Lets light through in this color, like stained glass"))
                                                    .Get(),
                                                AddSlider("transmit", tr("&Trans:"), &C::GetTransmit, &C::SetTransmit)
                                                    .Tip(tr("Lets light through unchanged, like fine cloth"))
                                                    .Get()};
                 })
        .EnabledWhen([this] { return GetNode().UsesFilterTransmit(); });
}

void CDlgTColor::AddSwatch()
{
    auto* swatch = new CColDispButton;
    swatch->SetReadOnly(true);
    swatch->setMinimumHeight(kSwatchHeight);
    connect(swatch, &QPushButton::clicked, this, &CDlgTColor::OnPick);

    Form& form = GetForm();
    form.Line({}, [&] {
        form.Custom("color", {}, swatch);
        form.Button("pick", tr("&Pick..."), [this] { OnPick(); }).Narrow();
    });
    form.OnReload([this, swatch] { swatch->SetColour(m_color); });
}

void CDlgTColor::OnPick()
{
    const QColor shown = GetScreenColor(m_color.GetColor());
    const QColor picked = QColorDialog::getColor(shown, this);
    if (!picked.isValid() || picked.rgb() == shown.rgb())
        return;
    CColorModel color = m_color;
    color.SetRGB(picked.red() / 255.0, picked.green() / 255.0, picked.blue() / 255.0);
    GetForm().Commit(Change::Value, [&] { SetColor(color); });
}

Form::Row<CNumericSliderEdit> CDlgTColor::AddSlider(const QString& key, const QString& caption, Getter get, Setter set)
{
    const auto write = [this, set](double value) {
        CColorModel color = m_color;
        set(color, value);
        SetColor(color);
    };
    return GetForm().Slider(key, caption, kUnitRange, kTicks, {[this, get] { return (m_color.*get)(); }, write});
}

bool CDlgTColor::Edits(NodeKind kind) const
{
    return tdSolidColor::IsColorKind(kind);
}

tdSolidColor& CDlgTColor::GetNode() const
{
    return static_cast<tdSolidColor&>(GetWorkingCopy());
}

void CDlgTColor::SetColor(const CColorModel& color)
{
    m_color = color;
    static_cast<RgbftColor&>(GetNode().color) = color.GetColor();
}

void CDlgTColor::OnSetData()
{
    const CTexColor& color = GetNode().color;
    if (!color.IsEqual(m_color.GetColor()))
        m_color = CColorModel(color);
    OfferRange(m_rgbSliders, color.colourMin, color.colourMax);
    OfferRange(m_filterTransmitSliders, color.filterTransmitMin, color.filterTransmitMax);
}

} // namespace zelto
