#pragma once

#include "foundation/Maths.h"

#include <array>
#include <optional>
#include <unordered_map>

namespace zelto {

class Group;
class Object;

/// Lies round a solid along the solid's own axes: a thin wall may be turned.
struct SolidBox {
    Vector3 centre;
    std::array<Vector3, 3> sides;
    std::array<double, 3> left{1, 1, 1}; ///< Of each side, after what was cut off.

    std::array<double, 3> GetLengths(const Matrix4& placement) const;
    double GetVolume() const;
    /// How far each end of a side lies within the other box. Below 0 for what sticks out.
    std::array<double, 2> GetRoomIn(const SolidBox& other, int side) const;
    /// They share more than a face. Boxes that are turned against each other may do so sooner than what they hold.
    bool Overlaps(const SolidBox& other) const;
    /// Of a plane that `FindPlane` gives.
    bool ReachesBelow(const Matrix4& plane) const;
    /// Leaves what the other one holds, too.
    void NarrowTo(const SolidBox& other);
    /// Leaves what lies behind a point, as seen along the direction.
    void CutOff(const Vector3& point, const Vector3& direction);
};

/// Finds the boxes of a document that doesn't change meanwhile.
class SolidBoxes {
public:
    /// The matrix places the object's wire. None for what is endless, and where only POV-Ray knows the shape.
    std::optional<SolidBox> Find(const Object& object, const Matrix4& placement)
    {
        return Find(object, placement, m_solids, &SolidBoxes::Measure);
    }
    /// Lies round all that differences take away in it.
    std::optional<SolidBox> FindHollows(const Object& object, const Matrix4& placement)
    {
        return Find(object, placement, m_hollows, &SolidBoxes::MeasureHollows);
    }

private:
    using Boxes = std::unordered_map<const Object*, std::optional<SolidBox>>; ///< Unplaced.
    using Measurement = std::optional<SolidBox> (SolidBoxes::*)(const Object& object);

    std::optional<SolidBox> Find(const Object& object, const Matrix4& placement, Boxes& known, Measurement measure);
    std::optional<SolidBox> Measure(const Object& object);
    std::optional<SolidBox> MeasureHollows(const Object& object);
    std::optional<SolidBox> MeasureCut(const Group& group);
    std::optional<SolidBox> MeasureJoined(const Group& group);

    Boxes m_solids;
    Boxes m_hollows;
};

/// What places the plane that the object is or refers to. Solid is what lies below it.
std::optional<Matrix4> FindPlane(const Object& object, const Matrix4& placement);

} // namespace zelto
