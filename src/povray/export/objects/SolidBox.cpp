#include "povray/export/objects/SolidBox.h"

#include "model/objects/groups/ObjectRef.h"
#include "model/walks/WalkTree.h"
#include "povray/export/objects/SetOperation.h"

#include <algorithm>

namespace zelto {

namespace {

double GetLongest(const SolidBox& box)
{
    return std::ranges::max(box.GetLengths({}));
}

/// What a difference or an intersection leaves fills the box of its first or its smallest member.
std::optional<SolidBox> FindBoxOfCut(const Group& group, const Matrix4& placement)
{
    std::optional<SolidBox> smallest;
    for (const auto& member : group.GetChildList()) {
        const auto box = FindBox(*member, member->GetLocalMatrix() * placement);
        if (OperationOf(group) == CsgOperation::Difference)
            return box;
        if (box && (!smallest || GetLongest(*box) < GetLongest(*smallest)))
            smallest = box;
    }
    return smallest;
}

} // namespace

std::array<double, 3> SolidBox::GetLengths(const Matrix4& placement) const
{
    std::array<double, 3> lengths;
    std::ranges::transform(sides, lengths.begin(), [&](Vector3 side) {
        TransformDirection(side, placement);
        return side.Length();
    });
    return lengths;
}

std::optional<SolidBox> FindBox(const Object& object, const Matrix4& placement)
{
    if (const ObjectRef* reference = object.AsReference()) {
        const Object* target = reference->GetTarget();
        return target ? FindBox(*target, reference->PlaceTarget(placement)) : std::nullopt;
    }
    if (const auto* csg = dynamic_cast<const CSG*>(&object); csg && csg->Cuts())
        return FindBoxOfCut(*csg, placement);
    const ObjectType type = object.GetType();
    if (object.AsLight() || type == ObjectType::Plane || type == ObjectType::UserObject)
        return std::nullopt;

    Vector3 min, max;
    ResetBounds(min, max);
    bool found = false;
    WalkPlaced(object, {}, [&](const Object& shown, const Matrix4& matrix) {
        found |= shown.WidenByShape(min, max, matrix);
        return true;
    });
    if (!found)
        return std::nullopt;
    const Vector3 extents = max - min;
    return SolidBox{(min + max) / 2 * placement,
                    {placement.Row(0) * extents.x, placement.Row(1) * extents.y, placement.Row(2) * extents.z}};
}

} // namespace zelto
