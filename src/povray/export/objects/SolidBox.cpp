#include "povray/export/objects/SolidBox.h"

#include "model/objects/groups/ObjectRef.h"
#include "povray/export/objects/RoughSolids.h"
#include "povray/export/objects/SetOperation.h"

#include <algorithm>
#include <vector>

namespace zelto {

namespace {

/// What is thinner only touches.
constexpr double kShareOfSide = 1e-6;

/// Leaves that part of the side; 0 is its middle, and its ends are -1 and 1.
void Shorten(SolidBox& box, int side, double from, double to)
{
    from = std::clamp(from, -1.0, 1.0);
    to = std::clamp(to, from, 1.0);
    box.centre += box.sides[side] * ((from + to) / 4);
    box.sides[side] *= (to - from) / 2;
    box.left[side] *= (to - from) / 2;
}

SolidBox BoxBetween(const Vector3& min, const Vector3& max)
{
    const Vector3 extents = max - min;
    return {(min + max) / 2, {Vector3(extents.x, 0, 0), Vector3(0, extents.y, 0), Vector3(0, 0, extents.z)}};
}

/// Along the axes.
std::optional<SolidBox> BoxAround(const std::vector<SolidBox>& boxes)
{
    Vector3 min, max;
    ResetBounds(min, max);
    for (const SolidBox& box : boxes) {
        Vector3 reach;
        for (const Vector3& side : box.sides)
            reach += Vector3(std::abs(side.x), std::abs(side.y), std::abs(side.z)) / 2;
        min = ComponentMin(min, box.centre - reach);
        max = ComponentMax(max, box.centre + reach);
    }
    return boxes.empty() ? std::nullopt : std::optional(BoxBetween(min, max));
}

/// Along the axes.
std::optional<SolidBox> BoxOf(const Object& shape, const Matrix4& placement)
{
    Vector3 min, max;
    ResetBounds(min, max);
    return shape.WidenByShape(min, max, placement) ? std::optional(BoxBetween(min, max)) : std::nullopt;
}

Vector3 UpOf(const Matrix4& plane)
{
    const Vector3 normal = CrossProduct(plane.Row(0), plane.Row(1));
    return DotProduct(normal, plane.Row(2)) > 0 ? normal : -normal;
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

double SolidBox::GetVolume() const
{
    return std::abs(DotProduct(sides[0], CrossProduct(sides[1], sides[2])));
}

std::array<double, 2> SolidBox::GetRoomIn(const SolidBox& other, int side) const
{
    const Vector3 along = sides[side].Normalized();
    double room = -sides[side].Length() / 2;
    for (const Vector3& its : other.sides)
        room += std::abs(DotProduct(its, along)) / 2;
    const double shift = DotProduct(centre - other.centre, along);
    return {room + shift, room - shift};
}

bool SolidBox::Overlaps(const SolidBox& other) const
{
    SolidBox shared = *this;
    shared.NarrowTo(other);
    for (int side = 0; side < 3; ++side) {
        if (shared.sides[side].Length() <= kShareOfSide * sides[side].Length())
            return false;
    }
    return true;
}

bool SolidBox::ReachesBelow(const Matrix4& plane) const
{
    SolidBox below = *this;
    below.CutOff(plane.Row(3), UpOf(plane));
    return below.GetVolume() > kShareOfSide * GetVolume();
}

void SolidBox::NarrowTo(const SolidBox& other)
{
    for (int side = 0; side < 3; ++side) {
        const double square = sides[side].LengthSquared() / 2;
        if (square == 0)
            continue;
        const double middle = DotProduct(other.centre - centre, sides[side]) / square;
        double reach = 0;
        for (const Vector3& its : other.sides)
            reach += std::abs(DotProduct(its, sides[side])) / 2 / square;
        Shorten(*this, side, middle - reach, middle + reach);
    }
}

void SolidBox::CutOff(const Vector3& point, const Vector3& direction)
{
    for (int side = 0; side < 3; ++side) {
        const double rise = DotProduct(sides[side], direction) / 2;
        if (rise == 0)
            continue;
        double room = DotProduct(point - centre, direction) - std::abs(rise);
        for (const Vector3& each : sides)
            room += std::abs(DotProduct(each, direction)) / 2;
        if (rise > 0)
            Shorten(*this, side, -1, room / rise);
        else
            Shorten(*this, side, room / rise, 1);
    }
}

std::optional<SolidBox> SolidBoxes::Find(const Object& object, const Matrix4& placement, Boxes& known,
                                         Measurement measure)
{
    if (const ObjectRef* reference = object.AsReference()) {
        const Object* target = reference->GetTarget();
        return target ? Find(*target, reference->PlaceTarget(placement), known, measure) : std::nullopt;
    }
    // That of a turned ball would have corners where nothing of the ball is.
    if (object.GetType() == ObjectType::Sphere && &known == &m_solids)
        return BoxOf(object, placement);
    auto found = known.find(&object);
    if (found == known.end())
        found = known.emplace(&object, (this->*measure)(object)).first;
    std::optional<SolidBox> box = found->second;
    if (box) {
        box->centre = box->centre * placement;
        for (Vector3& side : box->sides)
            TransformDirection(side, placement);
    }
    return box;
}

std::optional<SolidBox> SolidBoxes::Measure(const Object& object)
{
    if (const Group* group = object.AsGroup())
        return Joins(*group) ? MeasureJoined(*group) : MeasureCut(*group);
    const ObjectType type = object.GetType();
    if (object.AsLight() || type == ObjectType::Plane || type == ObjectType::UserObject)
        return std::nullopt;
    return BoxOf(object, {});
}

/// An intersection leaves what its members share, and a difference its first member, but for the ends that the others
/// take away.
std::optional<SolidBox> SolidBoxes::MeasureCut(const Group& group)
{
    const auto& members = group.GetChildList();
    const bool isDifference = OperationOf(group) == CsgOperation::Difference;
    std::optional<SolidBox> box;
    for (const auto& member : members) {
        if (isDifference && member != members.front())
            break;
        const auto its = Find(*member, member->GetLocalMatrix());
        if (box && its)
            box->NarrowTo(*its);
        else if (its)
            box = its;
    }
    if (box && isDifference) {
        const auto [min, max] = RoughSolids().FindEnds(group, *box);
        for (int side = 0; side < 3; ++side)
            Shorten(*box, side, min[side], max[side]);
    }
    for (const auto& member : members) {
        if (const auto plane = box ? FindPlane(*member, member->GetLocalMatrix()) : std::nullopt)
            box->CutOff(plane->Row(3), isDifference ? -UpOf(*plane) : UpOf(*plane));
    }
    const bool isEmpty = box && std::ranges::count(box->sides, Vector3()) > 0;
    return isEmpty ? std::nullopt : box;
}

std::optional<SolidBox> SolidBoxes::MeasureJoined(const Group& group)
{
    std::vector<SolidBox> boxes;
    for (const auto& member : group.GetChildList()) {
        if (const auto box = TakesPart(group, *member) ? Find(*member, member->GetLocalMatrix()) : std::nullopt)
            boxes.push_back(*box);
    }
    return BoxAround(boxes);
}

std::optional<SolidBox> SolidBoxes::MeasureHollows(const Object& object)
{
    const Group* group = object.AsGroup();
    if (!group)
        return std::nullopt;
    const auto& members = group->GetChildList();
    std::vector<SolidBox> boxes;
    for (const auto& member : members) {
        const bool isTakenAway = OperationOf(*group) == CsgOperation::Difference && member != members.front();
        const Matrix4 matrix = member->GetLocalMatrix();
        if (const auto box = isTakenAway ? Find(*member, matrix) : FindHollows(*member, matrix))
            boxes.push_back(*box);
    }
    return BoxAround(boxes);
}

std::optional<Matrix4> FindPlane(const Object& object, const Matrix4& placement)
{
    if (const ObjectRef* reference = object.AsReference(); reference && reference->GetTarget())
        return FindPlane(*reference->GetTarget(), reference->PlaceTarget(placement));
    return object.GetType() == ObjectType::Plane ? std::optional(placement) : std::nullopt;
}

} // namespace zelto
