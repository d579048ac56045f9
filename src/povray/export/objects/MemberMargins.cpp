#include "povray/export/objects/MemberMargins.h"

#include "model/CZeltoDoc.h"
#include "model/objects/groups/ObjectRef.h"
#include "model/objects/primitives/Cone.h"
#include "model/walks/WalkTree.h"
#include "povray/export/ExportRun.h"
#include "povray/export/NumberRange.h"
#include "povray/export/objects/GlassGap.h"
#include "povray/export/objects/MarginText.h"
#include "povray/export/objects/SetOperation.h"

#include <algorithm>
#include <climits>

namespace zelto {

namespace {

/// Of the width, at least; at most twice as much.
constexpr double kMargin = 1e-4;
constexpr double kMostOfThickness = 5e-3;
/// Where a member has to outgrow something, or holds a drink.
constexpr double kMostOfLength = 5e-2;
/// Of the margin around.
constexpr double kInside = 0.25;
/// Of the margin that a hole in its place has.
constexpr double kMarginOfCore = 0.02;
/// Places are written with six decimals, and those of triangles with five, so that what is flush may be off by that.
constexpr double kRounding = 1.2e-5;
/// Of the margin of a hole. So far beyond its faces goes what ends flush with them, since they move.
constexpr double kBeyond = 2.5;
/// Of the length.
constexpr double kFlush = 1e-6;
/// Of the widest margin, where that is more than rounding takes. A plane need only leave the nodes of a sweep, and what
/// it cuts may be a landscape.
constexpr double kShareOfPlane = 0.01;
constexpr double kGoldenRatio = 0.6180339887;

/// From thin to long.
std::array<double, 3> SortedLengths(const SolidBox& box, const Matrix4& placement)
{
    std::array<double, 3> lengths = box.GetLengths(placement);
    std::ranges::sort(lengths);
    return lengths;
}

/// The length of a canal counts only until its water is seen through glass.
double MarginFor(const std::array<double, 3>& sortedLengths)
{
    return std::clamp(kSeenThroughGlass, kMargin * sortedLengths[1], kMargin * sortedLengths[2]);
}

double MarginFor(const std::array<double, 3>& sortedLengths, double widest)
{
    return std::min({MarginFor(sortedLengths), kMostOfThickness * sortedLengths.front(), widest});
}

/// Whether both ends of that side of its box can move alone. Slanting walls would move with them.
bool HasUprightWalls(const Object& member, int side)
{
    const Object* shown = ShownBy(member);
    switch (shown ? shown->GetType() : ObjectType::CSG) {
    case ObjectType::Cube: return true;
    case ObjectType::Cylinder:
    case ObjectType::TranslationalSweep:
    case ObjectType::TrueType: return side == 2;
    default: return false;
    }
}

/// The shape that the member had before anything was cut off. Null where several are joined.
const Object* FindBody(const Object& member)
{
    const Object* body = ShownBy(member);
    while (body && body->AsGroup()) {
        const Group& group = *body->AsGroup();
        body = Joins(group) || group.GetChildCount() == 0 ? nullptr : ShownBy(*group.GetChildList().front());
    }
    return body;
}

/// Growing along a side moves the walls inwards around the wide end of a cone, or of what is left of a ball: by this
/// share of that growth.
double FindSlant(const Object& body, const SolidBox& box, int side)
{
    if (HasUprightWalls(body, side))
        return 0;
    const auto* cone = dynamic_cast<const Cone*>(&body);
    if (!cone || side != 2)
        return (1 - box.left[side]) / 2;
    const auto [narrow, wide] = std::minmax({cone->GetLowerRadius(), cone->GetUpperRadius()});
    return wide > 0 ? (1 - narrow / wide) / 2 : 0;
}

/// Makes up for what slanting walls lose. The growth counts in lengths of the sides.
void GrowAround(const Object& member, const SolidBox& box, std::array<double, 3>& growth)
{
    const Object* body = FindBody(member);
    if (!body)
        return;
    const std::array<double, 3> alone = growth;
    for (int along = 0; along < 3; ++along) {
        const double lost = FindSlant(*body, box, along) * alone[along];
        for (int side = 0; side < 3; ++side) {
            if (side != along && !HasUprightWalls(*body, side))
                growth[side] += lost;
        }
    }
}

using Ends = std::array<std::array<double, 2>, 3>;

/// An end that doesn't lie within the solid goes so far beyond it. But one that only touches the solid draws back,
/// since the hole that it trims has to go beyond the solid's face.
void FitIntoHole(const SolidBox& solid, double reach, const Object& member, const SolidBox& box, Ends& ends)
{
    for (int side = 0; side < 3; ++side) {
        const double length = box.sides[side].Length();
        const std::array<double, 2> room = box.GetRoomIn(solid, side);
        for (int end = 0; end < 2; ++end) {
            if (room[1 - end] <= (kFlush - 1) * length)
                ends[side][end] *= -1;
            else if (room[end] < kFlush * length && HasUprightWalls(member, side))
                ends[side][end] += reach / length;
        }
    }
}

} // namespace

const std::string& MemberMargins::TransformOf(const Object& member) const
{
    static const std::string none;
    const auto found = m_transforms.find(&member);
    return found == m_transforms.end() ? none : found->second;
}

const FittedGroup* MemberMargins::FittedFor(const Object& member) const
{
    const auto found = m_fitted.find(&member);
    return found == m_fitted.end() ? nullptr : found->second;
}

SceneMargins::SceneMargins(const ExportRun& run) : m_run(run), m_sizes(run), m_order(run.materials, m_boxes)
{
    WalkTree(run.document, [this](const Object& object) {
        const Group* group = object.AsGroup();
        if (!group || (object.GetParent() && !m_run.IsReferredTo(object)))
            return;
        Matrix4 placement = object.GetLocalMatrix();
        if (const double size = FindSize(*group); size > 0)
            placement = placement * MatCompose(Vector3(size / SizeIn(placement)), {}, {});
        m_margins.m_count = group->GetId();
        FitMembers({m_margins, placement}, *group, {});
    });
}

double SceneMargins::FitMembers(const Place& place, const Group& group, const Demand& demand)
{
    // No two grow or shrink alike. The parts of a union may touch, unless they are cut out of something.
    const CsgOperation operation = OperationOf(group);
    const bool mayTouch = operation == CsgOperation::Union && demand.widest == kNoLimit;
    const bool areApart = operation != CsgOperation::Difference && (demand.growth != 0 || mayTouch);
    if (!areApart && group.GetChildCount() > 0)
        return SetApart(place, group, demand);
    double narrowest = kNoLimit;
    for (const auto& member : group.GetChildList()) {
        if (TakesPart(group, *member))
            narrowest = std::min(narrowest, Fit(place, *member, demand));
    }
    return narrowest;
}

/// So that no faces of the members coincide.
double SceneMargins::SetApart(const Place& place, const Group& group, const Demand& demand)
{
    const CsgOperation operation = OperationOf(group);
    const GrowthOrder::Members& members = m_order.Find(group, demand.isHole);
    const Object& staying = *members.staying;
    const auto body = m_boxes.Find(staying, staying.GetLocalMatrix() * place.matrix);

    Demand others{operation == CsgOperation::Intersection ? -1 : 1,
                  demand.isHole != (operation == CsgOperation::Difference),
                  demand.isInHole || (demand.isHole && demand.growth > 0), false, demand.widest};
    if (Joins(group))
        others.widest = std::min(others.widest, demand.widestOfMerge);
    const bool isCutOut = demand.isHole || demand.isInHole;
    const bool isAlone = !isCutOut && std::min(demand.widest, demand.widestOfMerge) == kNoLimit;
    const auto whole = isAlone ? std::nullopt : m_boxes.Find(group, place.matrix);
    for (const auto& box : {body, whole}) {
        if (box)
            others.widest = std::min(others.widest, MarginFor(SortedLengths(*box, {})));
    }
    if (body && others.isInHole)
        others.reach = demand.reach + kBeyond * others.widest;
    // The solid may reach beyond the face that a hole is cut into.
    auto cut = isCutOut ? whole : body;
    if (cut && demand.solid)
        cut->NarrowTo(*demand.solid);
    others.solid = cut ? &*cut : demand.solid;

    double narrowest = kNoLimit;
    for (const auto& member : group.GetChildList()) {
        if (member.get() == &staying || !TakesPart(group, *member))
            continue;
        const GrowthOrder::Task& task = members.others.at(member.get());
        if (body)
            others.least = LeastFor(task, *body, *member, place.matrix);
        // Unlike other members, a plane has no thickness that keeps its margin narrow.
        others.widestOfMerge = FindPlane(*member, {}) ? demand.widestOfMerge : kNoLimit;
        const bool growsAsSolid = others.growth > 0 && !others.isHole && !others.isInHole;
        others.isWhole = growsAsSolid || task.holdsDrink || others.least > 0;
        narrowest = std::min(narrowest, Fit(place, *member, others));
    }
    Demand own = demand;
    own.widestOfMerge = std::min(demand.widestOfMerge, narrowest * kInside);
    return TakesPart(group, staying) ? std::min(narrowest, Fit(place, staying, own)) : narrowest;
}

double SceneMargins::LeastFor(const GrowthOrder::Task& task, const SolidBox& staying, const Object& member,
                              const Matrix4& matrix)
{
    double least = 0;
    // Without drinks, hollows stay in their places. No margin is wider than twice the one here.
    if (task.toOutgrow.gaps > 0)
        least = kGapForDrink * task.toOutgrow.gaps + 2 * MarginFor(SortedLengths(staying, {})) * task.toOutgrow.margins;
    const auto hole = task.holdsDrink ? m_boxes.Find(member, member.GetLocalMatrix() * matrix) : std::nullopt;
    return hole ? std::max(least, FindGapForDrink(staying, *hole)) : least;
}

double SceneMargins::Fit(const Place& place, const Object& member, const Demand& demand)
{
    const Group* group = GroupShownBy(member);
    if (!group)
        return Resize(place, member, demand);
    // What only trims a hole has to draw back there, and nothing inside it tells that.
    const bool onlyTrims = demand.isInHole && !MeetsSolid(place, member, demand.solid);
    if (!onlyTrims && (Joins(*group) || !demand.isWhole))
        return FitInside(place, member, demand);
    const double margin = Resize(place, member, demand);
    FitInside(place, member, {0, demand.isHole, false, false, margin * kInside, margin * kInside});
    return margin;
}

/// The margins that the object has on its own will do.
bool SceneMargins::IsMetAlone(const Object& object, const Demand& demand)
{
    const auto isMerge = [](const Object& shown) {
        return shown.AsGroup() && OperationOf(*shown.AsGroup()) == CsgOperation::Merge;
    };
    return demand.growth == 0 && demand.widest == kNoLimit &&
           (demand.widestOfMerge == kNoLimit || !Shows(object, isMerge));
}

double SceneMargins::FitInside(const Place& place, const Object& member, const Demand& demand)
{
    const Group& group = *GroupShownBy(member);
    if (&place.margins == &m_margins && !member.AsReference() && !m_run.IsReferredTo(member))
        return FitMembers({place.margins, member.GetLocalMatrix() * place.matrix}, group, demand);
    if (IsMetAlone(group, demand))
        return kNoLimit;

    Matrix4 inside = member.GetLocalMatrix() * place.matrix;
    for (const Object* shown = &member; shown->AsReference(); shown = shown->AsReference()->GetTarget())
        inside = shown->AsReference()->PlaceTarget(inside);
    const double unit = 1 / MeasureOf(group);
    const auto [least, middle, most] =
        SortedLengths({{}, {Vector3(unit, 0, 0), Vector3(0, unit, 0), Vector3(0, 0, unit)}}, inside);
    // A version has no place, and without that, a hole in a core is like any other.
    const FittedGroup& version = FindVersion(group, {demand.growth, demand.isHole, demand.IsCore(), demand.isWhole,
                                                     demand.widest / most, demand.widestOfMerge / most});
    place.margins.m_fitted[&member] = &version;
    const double narrowest = version.narrowest * least;
    // No two places where the version stands shall be alike.
    Demand whole = demand;
    whole.widest = narrowest * kInside;
    Resize(place, member, whole);
    return narrowest;
}

/// The gaps for drinks count in units of the scene. 0 where there are none, or where the group isn't shown.
double SceneMargins::FindSize(const Group& group)
{
    return m_order.HoldsDrinks(group) ? m_sizes.Find(group) : 0;
}

/// That of the versions: a power of two, as their limits.
double SceneMargins::MeasureOf(const Group& group)
{
    const double size = FindSize(group);
    return size > 0 ? std::ldexp(1, std::ilogb(size)) : 1;
}

const FittedGroup& SceneMargins::FindVersion(const Group& group, const Demand& demand)
{
    const int widest = std::ilogb(demand.widest), widestOfMerge = std::ilogb(demand.widestOfMerge);
    std::unique_ptr<FittedGroup>& version =
        m_versions[{&group, demand.growth, demand.isHole, demand.isInHole, demand.isWhole, widest, widestOfMerge}];
    if (!version) {
        version = std::make_unique<FittedGroup>();
        version->number = static_cast<int>(m_versions.size());
        version->margins.m_count = group.GetId();
        const auto limit = [](int power) { return power == INT_MAX ? kNoLimit : std::ldexp(1, power); };
        version->narrowest = FitMembers(
            {version->margins, MatCompose(Vector3(MeasureOf(group)), {}, {})}, group,
            {demand.growth, demand.isHole, demand.isInHole, demand.isWhole, limit(widest), limit(widestOfMerge)});
    }
    return *version;
}

/// They share more than a face, or may do so where the solid isn't known. But a plane then mostly trims something at
/// the solid's face.
bool SceneMargins::MeetsSolid(const Place& place, const Object& member, const SolidBox* solid)
{
    const Matrix4 placement = member.GetLocalMatrix() * place.matrix;
    if (const auto plane = FindPlane(member, placement))
        return solid && solid->ReachesBelow(*plane);
    const auto box = solid ? m_boxes.Find(member, placement) : std::nullopt;
    return !box || box->Overlaps(*solid);
}

double SceneMargins::Resize(const Place& place, const Object& member, const Demand& demand)
{
    if (demand.growth == 0)
        return kNoLimit;
    const auto plane = FindPlane(member, member.GetLocalMatrix());
    if (!plane || demand.widest == kNoLimit)
        return Stretch(place, member, demand);
    Move(place, member, *plane, demand);
    return kNoLimit;
}

void SceneMargins::Move(const Place& place, const Object& member, const Matrix4& plane, const Demand& demand)
{
    const Vector3 up = plane.Row(2).Normalized();
    Vector3 placed = up;
    TransformDirection(placed, place.matrix);
    const double widest = std::min(demand.widest, demand.widestOfMerge) / placed.Length();
    const double margin = std::max(kShareOfPlane * widest, std::min(kRounding, widest));
    const bool onlyTrims = demand.isInHole && !MeetsSolid(place, member, demand.solid);
    Note(place, member, MoveText(up * (onlyTrims ? -margin : demand.growth * margin)));
}

double SceneMargins::Stretch(const Place& place, const Object& member, const Demand& demand)
{
    const auto box = m_boxes.Find(member, member.GetLocalMatrix());
    if (!box)
        return kNoLimit;
    const std::array<double, 3> sorted = SortedLengths(*box, place.matrix);
    double margin = MarginFor(sorted, demand.widest);
    if (!(margin > 0))
        return kNoLimit;
    if (demand.IsCore()) {
        const double ofHole = std::min(margin, kMargin * sorted.front());
        margin = std::clamp(kRounding * SizeIn(place.matrix), kMarginOfCore * ofHole, kInside * ofHole);
    }
    // No two shall be alike, and the golden ratio keeps neighbours apart.
    const double share = std::fmod(kGoldenRatio * static_cast<double>(++place.margins.m_count), 1.0);
    const std::array<double, 3> lengths = box->GetLengths(place.matrix);
    std::array<double, 3> growth;
    for (int side = 0; side < 3; ++side) {
        const double most = kMostOfLength * lengths[side] / box->left[side];
        growth[side] = (std::max(margin, std::min(most, demand.least)) + share * margin) / lengths[side];
    }
    if (demand.isHole || demand.least > 0) // else a flat dome would make a ledge on what it joins
        GrowAround(member, *box, growth);
    Ends ends;
    for (int side = 0; side < 3; ++side)
        ends[side].fill(demand.growth * growth[side] / 2);
    const auto placed = m_boxes.Find(member, member.GetLocalMatrix() * place.matrix);
    if (placed && demand.isInHole && demand.solid)
        FitIntoHole(*demand.solid, demand.reach, member, *placed, ends);
    Note(place, member, StretchText(*box, ends));
    return margin;
}

/// Beyond what can be measured, a member stays as it is.
void SceneMargins::Note(const Place& place, const Object& member, std::string text)
{
    if (!HoldsNumberOutOfRange(text))
        place.margins.m_transforms[&member] = std::move(text);
}

} // namespace zelto
