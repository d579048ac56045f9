#pragma once

namespace zelto {

/// What a number field accepts and how it shows and steps it. Typed numbers are brought into the range, unless it is
/// soft.
struct Range {
    double minimum = 0; ///< Equal to `maximum`: no bounds.
    double maximum = 0;
    int decimals = 3;   ///< Shown at most; one step of the arrows changes the last of them.
    double page = 0;    ///< The change of a drag over the whole screen height; 0: one and a half times the range.
    bool clamp = false; ///< A value loaded from outside the range is clamped, instead of widening the range.
    bool soft = false;  ///< A typed value widens the range too; it then bounds only the arrows and the slider.

    constexpr Range Soft() const { return {minimum, maximum, decimals, page, false, true}; }
    bool IsBounded() const { return minimum != maximum; }
    bool operator==(const Range&) const = default;
};

/// The two rows of marks below a slider, in the units of its value. A spacing of 0 leaves the row out.
struct Ticks {
    double major = 0;
    double minor = 0;
    double start = 0; ///< Where one of the marks stands.
    double minorStart = start;
};

} // namespace zelto
