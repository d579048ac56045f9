#pragma once

#include "foundation/Maths.h"

namespace zelto {

/// How the nodes of a sweep's section are joined. The numbers are stored in scene files.
enum class SplineType {
    Linear = 1,
    Quadratic,
    Cubic,
    Glyph, ///< Straight lines between on-curve nodes, parabolas about the others.
};

/// A node of a sweep's section.
struct SweepNode {
    static constexpr int kMarked = 1;
    static constexpr int kOnCurve = 2;

    double x = 0.0;
    double y = 0.0;
    int flags = 0;

    /// With a z of 0.
    Vector3 GetPosition() const { return {x, y, 0.0}; }
    void SetPosition(double newX, double newY) { x = newX, y = newY; }

    bool IsMarked() const { return flags & kMarked; }
    void Mark() { flags |= kMarked; }
    void Unmark() { flags &= ~kMarked; }
    /// Only a Glyph section asks.
    bool IsOnCurve() const { return flags & kOnCurve; }
    void SetOnCurve() { flags |= kOnCurve; }
    void SetOffCurve() { flags &= ~kOnCurve; }

    bool operator==(const SweepNode&) const = default;
};

} // namespace zelto
