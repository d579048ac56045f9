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
/// Of the reach of a moving face. So far goes what ends flush with it.
constexpr double kBeyond = 1.5;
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

/// What is left of a ball has its middle lower than the ball, and its belly would move there instead of growing. The
/// growth counts in lengths of the sides.
void WidenBelly(const Object& member, const SolidBox& box, std::array<double, 3>& growth)
{
    const Object* body = ShownBy(member);
    while (body && body->AsGroup() && !Joins(*body->AsGroup()) && body->AsGroup()->GetChildCount() > 0)
        body = ShownBy(*body->AsGroup()->GetChildList().front());
    if (!body || body->AsGroup())
        return;
    for (int cut = 0; cut < 3; ++cut) {
        if (box.left[cut] > 1 - kFlush || HasUprightWalls(*body, cut))
            continue;
        // A ball is steepest where it is cut, so it needs less.
        const double share = body->GetType() == ObjectType::Sphere ? (1 + box.left[cut]) / 2 : 1;
        for (int side = 0; side < 3; ++side) {
            if (!HasUprightWalls(*body, side))
                growth[side] = std::max(growth[side], share * growth[cut]);
        }
    }
}

/// A cone that grows along its axis gets narrower around its wide end, by this share of that growth. Nobody sees that
/// of a solid, but a hole would leave a skin.
double FindSlant(const Object& member)
{
    const auto* cone = dynamic_cast<const Cone*>(ShownBy(member));
    if (!cone)
        return 0;
    const auto [narrow, wide] = std::minmax({cone->GetLowerRadius(), cone->GetUpperRadius()});
    return wide > 0 ? (1 - narrow / wide) / 2 : 0;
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
    const auto box = m_boxes.Find(staying, staying.GetLocalMatrix() * place.matrix);
    const SolidBox* body = box ? &*box : nullptr;

    Demand others{1, demand.isHole != (operation == CsgOperation::Difference), demand.isHole && demand.growth > 0,
                  false, demand.widest};
    if (operation == CsgOperation::Intersection || others.isCore)
        others.growth = -1;
    if (Joins(group))
        others.widest = std::min(others.widest, demand.widestOfMerge);
    if (body)
        others.widest = std::min(others.widest, MarginFor(SortedLengths(*body, {})));
    // The solid may reach beyond the face that a hole is cut into.
    auto cutOut = demand.isHole ? m_boxes.Find(group, place.matrix) : std::nullopt;
    if (cutOut && demand.solid)
        cutOut->NarrowTo(*demand.solid);
    others.solid = cutOut ? &*cutOut : demand.isHole ? demand.solid : body;
    if (body && (others.isCore || demand.isCore)) {
        others.moving = body;
        others.reach = std::max(kBeyond * demand.reach, MarginFor(SortedLengths(*body, {}), demand.widest));
    }

    double narrowest = kNoLimit;
    for (const auto& member : group.GetChildList()) {
        if (member.get() == &staying || !TakesPart(group, *member))
            continue;
        const GrowthOrder::Task& task = members.others.at(member.get());
        if (body)
            others.least = LeastFor(task, *body, *member, place.matrix);
        if (demand.isCore)
            others.growth = MeetsSolid(place, *member, demand.solid) ? 1 : -1; // as a core has its ends
        others.isWhole = (others.growth > 0 && !others.isHole) || task.holdsDrink || others.least > 0;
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
    if (Joins(*group) || !demand.isWhole)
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
    const FittedGroup& version = FindVersion(group, {demand.growth, demand.isHole, demand.isCore, demand.isWhole,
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
        m_versions[{&group, demand.growth, demand.isHole, demand.isCore, demand.isWhole, widest, widestOfMerge}];
    if (!version) {
        version = std::make_unique<FittedGroup>();
        version->number = static_cast<int>(m_versions.size());
        version->margins.m_count = group.GetId();
        const auto limit = [](int power) { return power == INT_MAX ? kNoLimit : std::ldexp(1, power); };
        version->narrowest = FitMembers(
            {version->margins, MatCompose(Vector3(MeasureOf(group)), {}, {})}, group,
            {demand.growth, demand.isHole, demand.isCore, demand.isWhole, limit(widest), limit(widestOfMerge)});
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
    // Where a smaller core ends flush with the solid, that would lose a film.
    const int growth = demand.isCore && MeetsSolid(place, member, demand.solid) ? 1 : demand.growth;
    // Beyond what can be measured, a member stays as it is.
    const auto note = [&](std::string text) {
        if (!HoldsNumberOutOfRange(text))
            place.margins.m_transforms[&member] = std::move(text);
    };
    if (const auto plane = FindPlane(member, member.GetLocalMatrix()); plane && demand.widest < kNoLimit) {
        const Vector3 up = plane->Row(2).Normalized();
        Vector3 placed = up;
        TransformDirection(placed, place.matrix);
        const double widest = demand.widest / placed.Length();
        note(MoveText(up * (growth * std::max(kShareOfPlane * widest, std::min(kRounding, widest)))));
        return kNoLimit;
    }
    const auto box = m_boxes.Find(member, member.GetLocalMatrix());
    if (!box)
        return kNoLimit;
    const std::array<double, 3> sorted = SortedLengths(*box, place.matrix);
    double margin = MarginFor(sorted, demand.widest);
    if (!(margin > 0))
        return kNoLimit;
    const SolidBox placed = *m_boxes.Find(member, member.GetLocalMatrix() * place.matrix);
    if (demand.isCore) {
        const double ofHole = std::min(margin, kMargin * sorted.front());
        margin = std::clamp(kRounding * SizeIn(place.matrix), kMarginOfCore * ofHole, kInside * ofHole);
    }
    // No two shall be alike, and the golden ratio keeps neighbours apart.
    const double share = std::fmod(kGoldenRatio * static_cast<double>(++place.margins.m_count), 1.0);
    const std::array<double, 3> lengths = box->GetLengths(place.matrix);
    std::array<double, 3> shares;
    for (int side = 0; side < 3; ++side) {
        const double most = kMostOfLength * lengths[side] / box->left[side];
        shares[side] = (std::max(margin, std::min(most, demand.least)) + share * margin) / lengths[side];
    }
    WidenBelly(member, *box, shares);
    std::array<std::array<double, 2>, 3> ends;
    for (int side = 0; side < 3; ++side) {
        ends[side].fill(growth * shares[side] / 2);
        const bool isUpright = HasUprightWalls(member, side);
        if (demand.isCore && demand.solid) {
            const std::array<double, 2> room = placed.GetRoomIn(*demand.solid, side);
            for (int end = 0; end < 2; ++end) {
                if (room[end] >= kFlush * lengths[side])
                    continue;
                if (growth < 0) // only the face that ends the hole draws back
                    ends[side][end] *= -1;
                if (isUpright) // beyond those that do
                    ends[side][end] += std::max(0.0, demand.reach + room[end]) / lengths[side];
            }
        }
        if (!demand.moving || !isUpright)
            continue;
        const std::array<double, 2> room = placed.GetRoomIn(*demand.moving, side);
        for (int end = 0; end < 2; ++end) {
            if (room[end] < kFlush * lengths[side])
                ends[side][end] += std::max(0.0, kBeyond * demand.reach + room[end]) / lengths[side];
        }
    }
    if (demand.isHole && growth > 0) {
        const double lost = FindSlant(member) * ends[2][0];
        for (int side = 0; side < 2; ++side) {
            for (double& end : ends[side])
                end += lost;
        }
    }
    note(StretchText(*box, ends));
    return margin;
}

} // namespace zelto
