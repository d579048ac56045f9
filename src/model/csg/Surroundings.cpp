#include "model/csg/Surroundings.h"

#include "model/Object.h"
#include "model/walks/WalkTree.h"

namespace zelto {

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
    constexpr double kOversize = 1.1;
    Vector3 min, max;
    ResetBounds(min, max);
    // Not by the mesh of an evaluated group: it may hold a plane's square, which would grow with every evaluation.
    for (const Object* member : members) {
        WalkPlacedParts(*member, member->GetLocalMatrix(), [&](const Object& part, const Matrix4& placement) {
            part.GetCurrentWire().WidenBounds(min, max, placement);
        });
    }
    const Vector3 extents = max - min;
    return {(min + max) / 2, kOversize * std::max({extents.x, extents.y, extents.z})};
}

} // namespace zelto
