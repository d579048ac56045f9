#pragma once

#include "geometry/seam/SeamSurface.h"

namespace zelto {

/// Spares flush faces most of the cutting. Where two flat parts lie in one plane, only their outlines matter, and there
/// the faces around each cut the other. The sides inside a part cut nothing.
class FlushFaces {
public:
    using Distances = std::array<double, 3>; ///< Of a face's corners from the other's plane.

    FlushFaces(SeamSurface& first, SeamSurface& second, double tolerance);

    /// Whether the two lie in one plane. Then they are kept here.
    bool Take(int first, int second, const Distances& ofFirst, const Distances& ofSecond);
    /// Those kept pairs that are to cut each other all the same, since one also meets faces of another kind.
    std::vector<std::pair<int, int>> FindMixed() const;

private:
    void Note(SeamSurface& own, int face, const SeamSurface& other, int otherFace) const;

    SeamSurface& m_first;
    SeamSurface& m_second;
    double m_tolerance;
    double m_rounding;
    std::vector<std::pair<int, int>> m_pairs;
};

} // namespace zelto
