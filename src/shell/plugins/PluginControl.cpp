/*
 * Runs one control from a plugin's description. The constructor makes the editor for the kind and
 * joins its signals to the three of this class, so the page need not know which editor it has.
 * Take then shows each new description; the kind never changes, and the casts there rely on that.
 */
#include "shell/plugins/PluginControl.h"

#include "controls/number/CNumericEdit.h"
#include "controls/number/CNumericSliderEdit.h"
#include "controls/number/CSlider.h"

#include <algorithm>
#include <cmath>

namespace zelto {

namespace {

constexpr int kMaxControlDecimals = 12;

template <class Info>
bool HasFiniteNumbers(const Info& info)
{
    // The difference is finite only if both ends are, and it also turns away a span that
    // overflows, such as -1e308 to 1e308.
    return std::isfinite(info.value) && std::isfinite(info.maximum - info.minimum) && std::isfinite(info.pageStep);
}

template <class Info>
Range RangeOf(const Info& info)
{
    // Puts odd descriptions in order: minimum 10, maximum 0, 20 decimals and a step of -5 become 0
    // to 10, 12 decimals and a step of 5.
    return {std::min(info.minimum, info.maximum), std::max(info.minimum, info.maximum),
            std::clamp(info.decimals, 0, kMaxControlDecimals), std::abs(info.pageStep)};
}

} // namespace

bool PluginControl::IsAcceptable(const ZeltoControlInfo& info)
{
    // Only the hundreds count. A host at 1xx takes a description of version 150 but not one of
    // 200.
    if (info.version / 100 > ZELTO_CONTROL_INFO_VERSION / 100)
        return false;
    switch (info.kind) {
    case ZELTO_CONTROL_NUMBER: return HasFiniteNumbers(info.number);
    // A slider is described in whole numbers, which are always finite.
    case ZELTO_CONTROL_SLIDER: return true;
    case ZELTO_CONTROL_SLIDER_FIELD: return HasFiniteNumbers(info.sliderField);
    default: return false;
    }
}

PluginControl::PluginControl(int id, const ZeltoControlInfo& info) : m_id(id), m_kind(info.kind)
{
    if (IsSlider()) {
        auto* slider = new CSlider(0);
        m_editor = slider;
        connect(slider, &CSlider::sliderPressed, this, &PluginControl::dragStarted);
        // The slider counts from 0 and the offset shifts that to the plugin's values: position 30
        // with offset -50 is sent as -20.
        connect(slider, &CSlider::valueChanged, this,
                [this](double position) { emit valueEdited(position + m_offset); });
        connect(slider, &CSlider::sliderReleased, this, &PluginControl::dragFinished);
    } else {
        auto* withSlider = m_kind == ZELTO_CONTROL_SLIDER_FIELD ? new CNumericSliderEdit : nullptr;
        m_field = withSlider ? &withSlider->GetEdit() : new CNumericEdit;
        m_editor = withSlider ? static_cast<QWidget*>(withSlider) : m_field;
        connect(m_field, &CNumericEdit::dragStarted, this, &PluginControl::dragStarted);
        connect(m_field, &CNumericEdit::valueEdited, this, &PluginControl::valueEdited);
        connect(m_field, &CNumericEdit::dragFinished, this, &PluginControl::dragFinished);
    }
    Take(info);
}

PluginControl::~PluginControl()
{
    blockSignals(true); // a field that loses the focus writes
    // The editor's parent may have deleted it already; the guarded pointer is then null and this
    // does nothing.
    delete m_editor;
}

void PluginControl::SetSelectOnClick(bool on)
{
    // The field is a plain pointer into the editor, so it counts only while the editor exists.
    if (m_editor && m_field)
        m_field->SetSelectOnClick(on);
}

void PluginControl::Take(const ZeltoControlInfo& info)
{
    // A description that does not fit is dropped whole, and the control keeps what it shows.
    if (!m_editor || info.kind != m_kind || !IsAcceptable(info))
        return;
    if (IsSlider())
        return TakeSlider(info.slider);

    if (m_kind == ZELTO_CONTROL_NUMBER) {
        Range range = RangeOf(info.number);
        range.clamp = info.number.clamp != 0;
        m_field->SetRange(range);
        m_field->SetValue(info.number.value);
    } else {
        const ZeltoSliderFieldInfo& field = info.sliderField;
        m_field->SetRange(RangeOf(field));
        m_field->SetValue(field.value);
        static_cast<CNumericSliderEdit&>(*m_editor).SetTicks(
            {field.firstBandWidth, field.secondBandWidth, field.firstBandPosition, field.secondBandPosition});
    }
}

void PluginControl::TakeSlider(const ZeltoSliderInfo& info)
{
    auto& slider = static_cast<CSlider&>(*m_editor);
    // Without this, setting the slider would send valueEdited, and the plugin would take its own
    // description for a change by the user.
    const QSignalBlocker silent(slider);
    m_offset = info.offset;
    slider.setMaximum(std::max(info.maximum, 0));
    slider.SetTicks({double(info.firstTickSpacing), double(info.secondTickSpacing), double(info.firstTickStart),
                     double(info.secondTickStart)});
    // A plugin need not keep the position: the thumb then stays where the user put it.
    if (std::exchange(m_describedPosition, info.position) != info.position)
        slider.SetPos(info.position);
}

} // namespace zelto
