#pragma once

#include "geometry/DoublePoint.h"
#include "geometry/RangeTree.h"
#include "model/csg/WireTriangles.h"

namespace zelto {

enum class CsgOperation;
class Progress;

/// What POV-Ray takes for solid, and what it shows of that.
struct Solid {
    /// Closed, by unseen faces where its objects are open.
    SolidTriangles whole = {};
    /// Given when that is not just the seen faces of `whole`: a union also shows what lies inside an open member.
    std::optional<SolidTriangles> shown = {};
    /// What lies inside it is seen all the same, as through a tube's end.
    bool isOpen = false;

    const SolidTriangles& GetShown() const { return shown ? *shown : whole; }
    /// Of flush faces its own stay, but the operand's in a merge: that is what POV-Ray shows of later members. The
    /// result is of no use when the user cancels.
    void CombineWith(Solid operand, CsgOperation operation, Progress& progress);
};

/// Solids that are shown together, as the members of a union or a group are.
class SolidGroup {
public:
    /// What closed ones hide in each other, or of open ones, is not kept.
    void Add(Solid solid);
    /// Those of a group without open ones.
    void Add(SolidGroup group);
    bool IsEmpty() const { return m_closed.empty() && m_open.empty(); }
    bool HasOpen() const { return !m_open.empty(); }

    /// Leaves the group empty. The result is of no use when the user cancels. The steps are those of the progress.
    Solid Unite(Progress& progress, int steps = 0);
    /// The same, but takes them out of a solid. None is open.
    void CutOutOf(Solid& solid, Progress& progress, int steps);

private:
    /// Tells slanting solids apart whose boxes overlap. Empty for those with many triangles.
    struct Outline {
        explicit Outline(const SolidTriangles& triangles);
        bool IsClearOf(const Outline& other) const;

        struct Side {
            DoublePoint start, outwards;
            double DistanceTo(const CsgPoint& point) const { return Dot(outwards, ToDouble(point) - start); }
        };
        std::vector<CsgPoint> corners;
        std::vector<Side> sides; ///< Those of its faces that have all of it behind them.
    };

    /// Some that lie apart, and so count as one.
    struct Layer {
        bool IsClearOf(const RangeBox& box, const Outline& outline) const;
        void Note(const RangeBox& box, Outline outline);

        RangeTree boxes = {};
        std::vector<Outline> outlines = {}; ///< By the items of `boxes`.
        Solid solid = {};
    };

    std::vector<Layer> m_closed;
    std::vector<Solid> m_open;
};

} // namespace zelto
