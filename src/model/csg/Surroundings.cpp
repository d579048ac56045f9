#include "model/csg/Surroundings.h"

#include "model/objects/groups/Group.h"
#include "model/objects/groups/ObjectRef.h"

namespace zelto {

namespace {

constexpr double kOversize = 1.1;

/// Also by those of an evaluated group: its mesh may hold a plane's square, which would grow with every evaluation.
void WidenByParts(const Object& shown, const Matrix4& placement, Vector3& min, Vector3& max)
{
    if (const Group* group = shown.AsGroup()) {
        for (const auto& child : group->GetChildList())
            WidenByParts(*child, child->GetLocalMatrix() * placement, min, max);
    } else if (const ObjectRef* reference = shown.AsReference(); reference && reference->GetTarget()) {
        WidenByParts(*reference->GetTarget(), reference->PlaceTarget(placement), min, max);
    } else {
        shown.GetCurrentWire().WidenBounds(min, max, placement);
    }
}

} // namespace

std::optional<Surroundings> InFrame(const std::optional<Surroundings>& around, const Matrix4& placement)
{
    if (!around)
        return std::nullopt;
    const Matrix4 inward = InverseOf(placement);
    const double stretch = std::hypot(inward.Row(0).Length(), inward.Row(1).Length(), inward.Row(2).Length());
    return Surroundings{around->centre * inward, around->radius * stretch};
}

Surroundings FindSurroundings(std::span<const Object* const> members)
{
    Vector3 min, max;
    ResetBounds(min, max);
    for (const Object* member : members) {
        WidenByParts(*member, member->GetLocalMatrix(), min, max);
    }
    const Vector3 extents = max - min;
    return {(min + max) / 2, kOversize * std::max({extents.x, extents.y, extents.z})};
}

} // namespace zelto
