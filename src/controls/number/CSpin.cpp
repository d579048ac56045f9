#include "controls/number/CSpin.h"

#include <algorithm>
#include <cmath>

namespace zelto {

namespace {

constexpr int kFirstDelay = 250;
constexpr int kRepeatDelay = 100;
constexpr int kDragThreshold = 2;
constexpr double kCoarse = 10;
constexpr double kFine = 0.1;
// Keeps a quotient that is whole but for rounding from falling to the number below.
constexpr double kWholeTolerance = 1e-9;

int RepeatMultiplier(int repeats)
{
    constexpr struct {
        int fromRepeat;
        int multiplier;
    } kStages[] = {{80, 250}, {50, 50}, {20, 10}};
    for (const auto& stage : kStages) {
        if (repeats >= stage.fromRepeat)
            return stage.multiplier;
    }
    return 1;
}

/// Of the two keys, the one that was pressed first counts.
double DragFactor(Qt::KeyboardModifiers modifiers, double present)
{
    const bool coarse = modifiers & Qt::ControlModifier;
    if (modifiers & Qt::ShiftModifier && (!coarse || present == kFine))
        return kFine;
    return coarse ? kCoarse : 1;
}

} // namespace

CSpin::CSpin(int direction, int pressY, Scale scale) : m_direction(direction), m_anchorY(pressY), m_scale(scale) {}

double CSpin::Step(double value, Qt::KeyboardModifiers modifiers)
{
    const double factor = modifiers & Qt::ControlModifier ? kCoarse : 1;
    return value + m_direction * m_scale.step * factor * RepeatMultiplier(m_steps++);
}

int CSpin::GetDelay() const
{
    return m_steps <= 1 ? kFirstDelay : kRepeatDelay;
}

std::optional<double> CSpin::Drag(double value, int y, Qt::KeyboardModifiers modifiers)
{
    const double factor = DragFactor(modifiers, m_dragFactor);
    if (!IsDragging()) {
        if (std::abs(y - m_anchorY) <= kDragThreshold)
            return std::nullopt;
        m_dragBase = value;
    } else if (factor != m_dragFactor) {
        // The way so far counts with the old factor, so the value doesn't jump.
        m_dragBase = DraggedValue(y);
        m_anchorY = y;
    }
    m_dragFactor = factor;
    return DraggedValue(y);
}

double CSpin::DraggedValue(int y) const
{
    const double delta = (m_anchorY - y) * m_dragFactor * m_scale.page / std::max(m_scale.screenHeight, 1);
    return *m_dragBase + std::floor(delta / m_scale.step + kWholeTolerance) * m_scale.step;
}

} // namespace zelto
