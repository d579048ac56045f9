/*
 * Builds the rows that edit one color as red, green and blue, as hue, saturation and lightness,
 * and as filter and transmit. The rows hold no color: they read it through GetColor, change a copy
 * and hand it back through SetColor, which the derived page implements. At each reload the limits
 * from GetRanges are put on the channel, filter and transmit sliders first, then the values load.
 * Changes that move several channels at once pass through KeepInRange, since no single slider can
 * limit them.
 */
#include "TextureEd/pages/color/ColorPage.h"

#include "controls/color/CColDispButton.h"
#include "controls/color/Swatch.h"
#include "controls/number/CNumericEdit.h"
#include "controls/number/CNumericSliderEdit.h"

#include <QColorDialog>

#include <algorithm>
#include <cmath>

namespace zelto {

namespace {

constexpr Range kUnitRange{0, 1, 3};
constexpr int kSwatchHeight = 30;
// Fills the filter and transmit swatches while the color does not use those amounts.
constexpr double kUnusedGrey = 192 / 255.0;

// Testing the difference covers both limits at once: if either is infinite or not a number, the
// difference is not finite.
bool Bounds(double minimum, double maximum)
{
    return std::isfinite(maximum - minimum) && minimum < maximum;
}

// Spaces the marks by the width of the range, so that a wide slider is not crowded.
Ticks MarksFor(const Range& range, bool fine)
{
    const double width = range.maximum - range.minimum;
    Ticks ticks = width > 50   ? Ticks{10, 0}
                  : width > 15 ? Ticks{10, 1}
                  : width > 5  ? Ticks{1, fine ? 0.5 : 0}
                               : Ticks{0.5, 0.1};
    // Marks start at a multiple of the major step at or below the minimum. A range from 2.5 to
    // 12.5 is 10 wide, so its major step is 1 and its marks start at 2.
    ticks.start = std::floor(range.minimum / ticks.major) * ticks.major;
    return ticks;
}

/// A value outside the range shows at its end. Limits that bound nothing leave the usual slider, and any typed value.
void OfferRange(const std::vector<CNumericSliderEdit*>& sliders, double minimum, double maximum, bool fineMarks)
{
    const Range range =
        Bounds(minimum, maximum) ? Range{minimum, maximum, kUnitRange.decimals, 0, true} : kUnitRange.Soft();
    for (CNumericSliderEdit* slider : sliders) {
        slider->SetTicks(MarksFor(range, fineMarks));
        slider->GetEdit().SetRange(range);
    }
}

} // namespace

void ColorPage::AddColorRows(FineMarks fineMarks, const Form::Condition& enabled)
{
    // Before the sliders load their values.
    GetForm().OnReload([this, fineMarks] {
        // Read anew at each reload because OnRange can change the limits.
        const ColorRanges ranges = GetRanges();
        OfferRange(m_rgbSliders, ranges.rgbMinimum, ranges.rgbMaximum, fineMarks == FineMarks::Rgb);
        OfferRange(m_filterTransmitSliders, ranges.filterTransmitMinimum, ranges.filterTransmitMaximum,
                   fineMarks == FineMarks::FilterTransmit);
    });
    AddSwatches(enabled);
    AddSliders(enabled);
}

CColDispButton* ColorPage::AddSwatch(const QString& key, const QString& caption, std::function<RgbftColor()> color)
{
    auto* swatch = new CColDispButton;
    // The button only displays a color; for the main swatch, a click opens the color dialog
    // instead.
    swatch->SetReadOnly(true);
    swatch->setMinimumWidth(kSwatchHeight);
    GetForm().Custom(key, caption, swatch);
    GetForm().OnReload([swatch, color = std::move(color)] {
        const QColor shown = SwatchColor(color());
        swatch->SetColour(CColorModel({shown.redF(), shown.greenF(), shown.blueF()}));
    });
    return swatch;
}

void ColorPage::AddSwatches(const Form::Condition& enabled)
{
    Form& form = GetForm();
    const auto addRow = [&] {
        CColDispButton* swatch = AddSwatch("color", {}, [this] { return GetColor().GetColor(); });
        swatch->setMinimumHeight(kSwatchHeight);
        connect(swatch, &QPushButton::clicked, this, &ColorPage::OnPick);
        form.Button("pick", tr("Pick"), [this] { OnPick(); })
            .Narrow()
            .Tip(tr("Chooses the color in the desktop's color dialog."));
        form.Button("range", tr("Range"), [this] { OnRange(); })
            .Narrow()
            .Tip(tr("Sets how far the sliders reach, for colors brighter than white."));
    };
    form.Line(tr("Color"), addRow).EnabledWhen(enabled);
}

void ColorPage::AddSliders(const Form::Condition& enabled)
{
    using C = CColorModel;
    const auto rgb = [&](const char* key, const QString& caption, Getter get, void (C::*set)(double, bool)) {
        const auto write = [set](C& color, double value) { (color.*set)(value, true); };
        // Kept in a list so that the reload step can give these sliders the color's own limits.
        // The hue, saturation and lightness sliders are not listed and stay at 0 to 1.
        m_rgbSliders.push_back(
            AddSlider(key, caption, get, write, tr("From 0, none of this color, to 1. All three at 1 give white."))
                .EnabledWhen(enabled)
                .Get());
    };
    const auto hls = [&](const char* key, const QString& caption, Getter get, void (C::*set)(double, bool),
                         const QString& tip) {
        const auto write = [this, set](C& color, double value) {
            (color.*set)(value, true);
            // One of these values can move all three channels beyond the limits. With limits of 0
            // and 0.5, a lightness of 1 gives white, which is brought back to 0.5 in each channel.
            KeepInRange(color);
        };
        AddSlider(key, caption, get, write, tip).EnabledWhen(enabled);
    };
    // Checked through the virtual method each time, so the rows follow the node's state.
    const auto translucent = [this, enabled] { return enabled() && UsesFilterTransmit(); };
    const auto amount = [&](const char* key, const QString& caption, Getter get, Setter set, const QString& tip) {
        m_filterTransmitSliders.push_back(
            AddSlider(key, caption, get, std::move(set), tip).EnabledWhen(translucent).Get());
    };
    // Shows an amount as a grey of that level: 0 is black and 1 is white.
    const auto grey = [this](Getter get) {
        return [this, get] {
            const double level = UsesFilterTransmit() ? (GetColor().*get)() : kUnusedGrey;
            return RgbftColor{level, level, level};
        };
    };

    rgb("red", tr("&Red:"), &C::GetRed, &C::SetRed);
    rgb("green", tr("&Green:"), &C::GetGreen, &C::SetGreen);
    rgb("blue", tr("&Blue:"), &C::GetBlue, &C::SetBlue);
    GetForm().Gap();
    hls("hue", tr("&Hue:"), &C::GetHue, &C::SetHue, tr("The place in the rainbow: 0 is red, 0.33 green, 0.67 blue."));
    hls("saturation", tr("&Sat:"), &C::GetSaturation, &C::SetSaturation, tr("From 0, grey, to 1, the pure color."));
    hls("lightness", tr("&Lum:"), &C::GetLightness, &C::SetLightness,
        tr("From 0, black, over 0.5, the full color, to 1, white."));
    GetForm().Gap();
    amount("filter", tr("&Filter:"), &C::GetFilter, &C::SetFilter,
           tr("Lets light through in this color, like stained glass. Try 0.9."));
    amount("transmit", tr("&Trans:"), &C::GetTransmit, &C::SetTransmit,
           tr("Lets light through unchanged, like fine cloth. 1 is quite clear."));
    GetForm()
        .Line({},
              [&] {
                  AddSwatch("filterColor", tr("Filter Color"), grey(&C::GetFilter));
                  AddSwatch("transmitColor", tr("Transmit Color"), grey(&C::GetTransmit));
              })
        .EnabledWhen(translucent)
        .Tip(tr("Black lets no light through, white all of it."));
}

Form::Row<CNumericSliderEdit> ColorPage::AddSlider(const QString& key, const QString& caption, Getter get, Setter set,
                                                   const QString& tip)
{
    const auto write = [this, set](double value) {
        // GetColor returns a copy, so nothing changes until SetColor stores it. Starting from the
        // current color keeps the parts that this slider does not touch.
        CColorModel color = GetColor();
        set(color, value);
        SetColor(color);
    };
    return GetForm()
        .Slider(key, caption, kUnitRange, {1, 0.1}, {[this, get] { return (GetColor().*get)(); }, write})
        .Tip(tip);
}

void ColorPage::KeepInRange(CColorModel& color) const
{
    const ColorRanges ranges = GetRanges();
    // Limits that bound nothing leave the color as it is; std::clamp also requires a minimum that
    // is not above the maximum.
    if (!Bounds(ranges.rgbMinimum, ranges.rgbMaximum))
        return;
    const auto inside = [&](double part) { return std::clamp(part, ranges.rgbMinimum, ranges.rgbMaximum); };
    RgbftColor kept = color.GetColor();
    for (double* part : {&kept.red, &kept.green, &kept.blue})
        *part = inside(*part);
    // A model rebuilt from plain channels loses the hue and saturation of a grey, so the color is
    // replaced only if clamping changed it.
    if (!kept.IsEqual(color.GetColor()))
        color = CColorModel(kept);
}

void ColorPage::OnPick()
{
    const QColor shown = SwatchColor(GetColor().GetColor());
    const QColor picked = QColorDialog::getColor(shown, this);
    // An invalid color means that the dialog was cancelled. Accepting the shown color unchanged
    // must not commit either: the dialog's channels have 256 steps, so a value such as 0.5 would
    // come back slightly different.
    if (!picked.isValid() || picked.rgb() == shown.rgb())
        return;
    GetForm().Commit(Change::Value, [&] {
        CColorModel color = GetColor();
        color.SetRGB(picked.red() / 255.0, picked.green() / 255.0, picked.blue() / 255.0);
        KeepInRange(color);
        SetColor(color);
    });
}

void ColorPage::OnRange()
{
    // The dialog gets the current limits, and they are written back only when it is accepted. The
    // color itself is not clamped to the new limits here.
    CDlgColorRange dialog(GetRanges(), this);
    if (dialog.exec() == QDialog::Accepted)
        GetForm().Commit(Change::Value, [&] { SetRanges(dialog.GetRanges()); });
}

} // namespace zelto
