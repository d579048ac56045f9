#pragma once

#include "renderer/math/RtVector.h"

#include <vector>

namespace vextral {

/// A curve through its points. Its parameter runs from 0 to 1 in step with the length of the chords between them.
class ChordCurve {
public:
    static constexpr int kKindCount = 7;

    /// The kinds are the SPLINE_ numbers of the interface.
    ChordCurve(int kind, std::vector<RtVector> points);

    /// An open curve clamps the parameter, a closed one wraps it.
    RtVector Evaluate(double t) const;

    /// Where the curve passes its points, ascending. A closed curve lists the lap that holds `from`, and the next.
    std::vector<double> PointParameters(double from) const;

private:
    enum class Form { CatmullRom, Straight, Cubic };

    static Form FormOf(int kind);
    double Chord(size_t i) const { return m_reach[i] - (i == 0 ? 0 : m_reach[i - 1]); }
    void SolveTangents();
    RtVector CatmullRom(size_t segment, double s) const;
    RtVector Hermite(size_t segment, double s) const;

    Form m_form;
    bool m_closed;
    bool m_isSingleChord;
    std::vector<RtVector> m_points;
    std::vector<double> m_reach; ///< the chords added up, to the end of each segment
    std::vector<RtVector> m_tangents;
};

} // namespace vextral
