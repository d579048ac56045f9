#pragma once

#include "renderer/curves/Outline.h"
#include "renderer/math/RtBoundingBox.h"

namespace vextral {

/// An outline of a sweep, and how it lies to the others.
struct SweepOutline {
    static constexpr int8_t kVaries = 2;

    std::vector<OutlineSegment> segments; ///< The last one closes it, and has no wall.
    size_t first_wall;                    ///< Its number, counted through all outlines.
    BoundingBox box;                      ///< At z = 0, a little wider.
    int weight = 1;                       ///< -1 for a hole, 0 for a repetition.
    std::vector<int> near;                ///< The outlines whose boxes meet its own, with itself.
    std::vector<int> touching;            ///< Those of them that it touches or crosses, in order.
    std::vector<int8_t> solid_sides;      ///< Of each wall; kVaries where it meets another.

    std::span<const OutlineSegment> Walls() const { return {segments.data(), segments.size() - 1}; }
};

/// What the outlines of a sweep enclose. One within another makes a hole, one within that an island. Where outlines
/// cross, the area is that of all. One that repeats another changes nothing.
class SweepArea {
public:
    void Add(int kind, std::span<const RtVector> points);

    /// Around all points, at z = 0.
    const BoundingBox& Extent() const { return m_extent; }
    /// From where outlines are counted when they are compared: (0, 0), unless they lie far from there for their size.
    /// Known once they are prepared.
    const RtVector& Origin() const { return m_origin; }
    /// Whether all points are, and no farther out than 1e30, and there are any.
    bool IsFinite() const { return m_finite && !m_extent.IsEmpty(); }
    std::span<const SweepOutline> Outlines() const { return m_outlines; }

    /// Must follow the last Add before anything below is asked.
    void Prepare();
    bool IsPrepared() const { return m_prepared; }

    bool Contains(const Point2& point) const;
    /// Where the solid lies at this point of a wall: 1 to the left, -1 to the right. 0 where it does so on both sides
    /// or on none: there is no wall.
    int SolidSideOf(const SweepOutline& outline, size_t wall, double s) const;

private:
    /// What is no farther apart counts as touching: coordinates that people type have six digits.
    double TouchDistance() const { return TouchDistance(m_extent); }
    /// The same for what lies in this box.
    double TouchDistance(const BoundingBox& box) const
    {
        return (box.size.Length() + (box.corner - m_origin).Length()) * 1e-6;
    }
    void ChooseOrigin();
    void FindMeetings();
    void FindHoles();
    void FindSolidSides();
    int ProbeSides(const SweepOutline& outline, size_t wall, double s) const;
    /// Whether the weights of the outlines around the point add up to more than 0.
    template <class Numbers>
    bool IsWithin(const Numbers& outlines, const Point2& point) const;

    std::vector<SweepOutline> m_outlines;
    BoundingBox m_extent = BoundingBox::Nowhere();
    RtVector m_origin;
    bool m_finite = true;
    bool m_prepared = true;
};

} // namespace vextral
