/*
 * Lays out sliders and swatches that all work on one color model, m_color. Each slider is bound to
 * a getter and a setter of that model, so the RGB and HSL groups are two views of one color and
 * hold no copies. The swatches fetch their color again whenever the form reloads. GetColor reads
 * the same model, so it gives the color as edited so far.
 */
#include "controls/color/CDlgColorPicker.h"

#include "controls/HelpTopic.h"
#include "controls/color/CColDispButton.h"

#include <QLayout>

#include <cmath>

namespace zelto {

namespace {

constexpr Range kHls{0, 1};
constexpr Range kRgb = kHls.Soft(); // a light or a glow may be brighter than white
constexpr Range kAmount = Range{-1, 1}.Soft();
constexpr Ticks kTicks{1.0, 0.1};
constexpr int kWidth = 380;
constexpr int kSwatchHeight = 56;
constexpr int kAmountSwatchWidth = 28;

} // namespace

CDlgColorPicker::CDlgColorPicker(const RgbftColor& color, bool showFilter, bool showTransmit, QWidget* parent)
    : FormDialog(tr("Color Picker"), parent), m_color(color)
{
    SetHelpTopic(*this, HelpTopic::ColorPicker);
    Form& form = GetForm();
    form.setMinimumWidth(kWidth);
    // Turns a getter and a member function of CColorModel into a bound slider. Both are copied
    // into the binding, because it is called long after this helper is gone.
    const auto component = [&](const QString& key, const QString& caption, Range range, auto get, auto set) {
        form.Slider(key, caption, range, kTicks,
                    {get, [this, set](double value) { std::invoke(set, m_color, value, true); }});
    };

    form.Custom("color", {}, MakeSwatch([this] { return GetColor(); }))->setMinimumHeight(kSwatchHeight);
    form.Section(tr("RGB"), [&] {
        component(
            "red", tr("&Red:"), kRgb, [this] { return m_color.GetRed(); }, &CColorModel::SetRed);
        component(
            "green", tr("&Green:"), kRgb, [this] { return m_color.GetGreen(); }, &CColorModel::SetGreen);
        component(
            "blue", tr("&Blue:"), kRgb, [this] { return m_color.GetBlue(); }, &CColorModel::SetBlue);
    });
    form.Section(tr("HSL"), [&] {
        component(
            "hue", tr("&Hue:"), kHls, [this] { return m_color.GetHue(); }, &CColorModel::SetHue);
        component(
            "saturation", tr("&Sat:"), kHls, [this] { return m_color.GetSaturation(); }, &CColorModel::SetSaturation);
        component(
            "lightness", tr("&Lum:"), kHls, [this] { return m_color.GetLightness(); }, &CColorModel::SetLightness);
    });
    // With neither amount wanted, the section would be a bare heading.
    if (!showFilter && !showTransmit)
        return;
    form.Section(tr("Transparency"), [&] {
        if (showFilter)
            AddAmount("filter", tr("&Filter:"),
                      {[this] { return m_color.GetFilter(); }, [this](double value) { m_color.SetFilter(value); }});
        if (showTransmit)
            AddAmount("transmit", tr("&Trans:"),
                      {[this] { return m_color.GetTransmit(); }, [this](double value) { m_color.SetTransmit(value); }});
    });
}

CColDispButton* CDlgColorPicker::MakeSwatch(std::function<RgbftColor()> color)
{
    auto* swatch = new CColDispButton;
    swatch->SetReadOnly(true);
    // The callback keeps a plain pointer, so the swatch has to live as long as the form may
    // reload. It starts without a parent, and the caller must place it in the form.
    GetForm().OnReload([swatch, color = std::move(color)] { swatch->SetColour(CColorModel(color())); });
    return swatch;
}

void CDlgColorPicker::AddAmount(const QString& key, const QString& caption, Binding<double> amount)
{
    CColDispButton* swatch = MakeSwatch([get = amount.get] {
        // Grey has no sign, so an amount of -0.4 shows the same grey as 0.4.
        const double grey = std::abs(get());
        return RgbftColor{grey, grey, grey};
    });
    swatch->setFixedWidth(kAmountSwatchWidth);
    GetForm().Line(caption, [&] {
        // The caption belongs to the line, so both controls go without one. The suffix keeps their
        // keys apart, as in "filterColor" and "filter".
        GetForm().Custom(key + "Color", {}, swatch);
        GetForm().Slider(key, {}, kAmount, kTicks, amount);
    });
}

} // namespace zelto
