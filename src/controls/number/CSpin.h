#pragma once

#include <Qt>

#include <optional>

namespace zelto {

/// One press on the arrows of a number field: steps that grow while it is held, or a drag up and down.
class CSpin {
public:
    struct Scale {
        double step;      ///< The smallest change.
        double page;      ///< The change of a drag over the whole screen.
        int screenHeight; ///< In pixels.
    };

    /// `direction` is +1 for the upper arrow, -1 for the lower one.
    CSpin(int direction, int pressY, Scale scale);

    /// The value after the next step; the first belongs to the press itself. Ctrl makes it tenfold.
    double Step(double value, Qt::KeyboardModifiers modifiers);
    /// Milliseconds from the last step to the next.
    int GetDelay() const;

    /// The value for this mouse position, once the mouse has left the press far enough to make it a drag.
    /// Ctrl drags ten times as far, Shift a tenth.
    std::optional<double> Drag(double value, int y, Qt::KeyboardModifiers modifiers);
    bool IsDragging() const { return m_dragBase.has_value(); }
    int GetDirection() const { return m_direction; }

private:
    double DraggedValue(int y) const;

    int m_direction;
    int m_anchorY;
    Scale m_scale;
    int m_steps = 0;
    std::optional<double> m_dragBase;
    double m_dragFactor = 1;
};

} // namespace zelto
