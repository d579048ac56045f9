#include "povray/export/objects/RoughSolids.h"

#include "model/csg/SolidVisitor.h"
#include "model/objects/primitives/Cone.h"
#include "model/wires/Shapes.h"
#include "povray/export/objects/SetOperation.h"

namespace zelto {

namespace {

/// The frame is that of the body's box, which reaches from -1 to 1.
constexpr Surroundings kAround{{}, 4};

} // namespace

std::pair<Vector3, Vector3> RoughSolids::FindEnds(const Group& difference, const SolidBox& body)
{
    Matrix4 frame = MatCompose(Vector3(1), {}, body.centre);
    for (int side = 0; side < 3; ++side) {
        for (int axis = 0; axis < 3; ++axis)
            frame[side][axis] = body.sides[side][axis] / 2;
    }
    Matrix4 inward;
    const Solid left = MatInvert(frame, inward) ? Cut(difference, inward, Role::Body) : Solid();
    if (left.whole.Count() == 0)
        return {Vector3(-1), Vector3(1)};
    Vector3 min, max;
    ResetBounds(min, max);
    for (const auto& [position, normal] : left.whole.GetVertices()) {
        const Vector3 corner(position[0], position[1], position[2]);
        min = ComponentMin(min, corner);
        max = ComponentMax(max, corner);
    }
    return {min, max};
}

SolidGroup RoughSolids::Make(const Object& object, const Matrix4& placement, Role role)
{
    SolidGroup solids;
    if (--m_room < 0) {
        m_isSound &= role == Role::Cutter;
        return solids;
    }
    const Group* group = object.AsGroup();
    if (const ObjectRef* reference = object.AsReference()) {
        if (const Object* target = reference->GetTarget())
            return Make(*target, reference->PlaceTarget(placement), role);
    } else if (group && Joins(*group)) {
        for (const auto& member : group->GetChildList())
            solids.Add(Make(*member, member->GetLocalMatrix() * placement, role));
    } else if (group) {
        solids.Add(Cut(*group, placement, role));
    } else if (auto shape = MakeShape(object, placement, role)) {
        solids.Add(std::move(*shape));
    }
    return solids;
}

std::optional<Solid> RoughSolids::MakeShape(const Object& shape, const Matrix4& placement, Role role) const
{
    constexpr int kSegments = 16;
    // A rod takes all of a ball that is as wide.
    const double radius = role == Role::Cutter ? 1 / std::cos(kPi / kSegments) : 1;
    const auto* cone = dynamic_cast<const Cone*>(&shape);
    const SolidPlace place{placement, kAround, 0};
    switch (shape.GetType()) {
    case ObjectType::Sphere: return Solid{.whole = place.Put(MakeSphere(kSegments / 2))};
    case ObjectType::Cylinder: return Solid{.whole = place.Put(MakeCone(kSegments, radius, radius))};
    case ObjectType::Cone:
        return Solid{
            .whole = place.Put(MakeCone(kSegments, radius * cone->GetLowerRadius(), radius * cone->GetUpperRadius()))};
    case ObjectType::Cube:
    case ObjectType::Plane: return SolidVisitor(shape, place).TakeSolid();
    default: break;
    }
    Vector3 min, max;
    ResetBounds(min, max);
    if (role == Role::Cutter || !shape.WidenByShape(min, max, {}))
        return std::nullopt;
    const bool isLathe = shape.GetType() == ObjectType::RotationalSweep;
    MeshData around = isLathe ? MakeCone(kSegments, 1, 1) : MakeCube();
    if (isLathe)
        around.Transform(MatCompose({1, 1, 2}, {}, {0, 0, -1}));
    around.Transform(MatCompose((max - min) / 2, {}, (min + max) / 2));
    return Solid{.whole = place.Put(around)};
}

Solid RoughSolids::Cut(const Group& group, const Matrix4& placement, Role role)
{
    const CsgOperation operation = OperationOf(group);
    const Role other = role == Role::Body ? Role::Cutter : Role::Body;
    std::optional<Solid> left;
    SolidGroup cutters;
    for (const auto& member : group.GetChildList()) {
        const bool isTakenAway = left && operation == CsgOperation::Difference;
        SolidGroup part = Make(*member, member->GetLocalMatrix() * placement, isTakenAway ? other : role);
        if (!m_isSound)
            return {};
        if (isTakenAway)
            cutters.Add(std::move(part));
        else if (left)
            left->CombineWith(part.Unite(m_atOnce), operation, m_atOnce);
        else
            left = part.Unite(m_atOnce);
    }
    if (!left)
        return {};
    cutters.CutOutOf(*left, m_atOnce, 0);
    return std::move(*left);
}

} // namespace zelto
