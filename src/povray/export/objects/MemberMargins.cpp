#include "povray/export/objects/MemberMargins.h"

#include "model/CZeltoDoc.h"
#include "model/objects/groups/ObjectRef.h"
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
/// Of the widest margin. A plane need only leave the nodes of a sweep, and what it cuts may be a landscape.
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
    // The parts of a union may touch, unless they are cut out of something.
    const bool mayTouch = OperationOf(group) == CsgOperation::Union && demand.widest == kNoLimit;
    if (demand.growth == 0 && !mayTouch && group.GetChildCount() > 0)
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
    Demand others{operation == CsgOperation::Intersection ? -1 : 1,
                  demand.isHole != (operation == CsgOperation::Difference), demand.widest};
    if (Joins(group))
        others.widest = std::min(others.widest, demand.widestOfMerge);
    if (box)
        others.widest = std::min(others.widest, MarginFor(SortedLengths(*box, {})));

    const double aroundHollows = box ? FindWidestAroundHollows(place, members, *box) : 0;
    double narrowest = kNoLimit;
    for (const auto& member : group.GetChildList()) {
        if (member.get() == &staying || !TakesPart(group, *member))
            continue;
        if (box)
            others.least = LeastFor(members.others.at(member.get()), *box, aroundHollows, *member, place.matrix);
        narrowest = std::min(narrowest, Fit(place, *member, others));
    }
    const Demand own{0, demand.isHole, demand.widest, std::min(demand.widestOfMerge, narrowest * kInside)};
    return TakesPart(group, staying) ? std::min(narrowest, Fit(place, staying, own)) : narrowest;
}

/// Hollows move with the members that have them, and those around the body with what was cut out of it. These may have
/// much narrower margins than the widest in the group.
double SceneMargins::FindWidestAroundHollows(const Place& place, const GrowthOrder::Members& members,
                                             const SolidBox& staying)
{
    const double widest = MarginFor(SortedLengths(staying, {}));
    double margin = 0;
    for (const Object* member : members.withHollows) {
        if (member == members.staying) {
            margin = std::max(margin, FindWidestIn(place, *member, false, widest));
        } else {
            const auto box = m_boxes.Find(*member, member->GetLocalMatrix() * place.matrix);
            margin = std::max(margin, box ? std::min(widest, MarginFor(SortedLengths(*box, {}))) : widest);
        }
    }
    return margin;
}

/// Of what is cut out, or was cut out of the body before. The limit stands for what no box tells: in an intersection
/// the body itself moves, and groups may have the margins of another size.
double SceneMargins::FindWidestIn(const Place& place, const Object& member, bool isCutOut, double limit)
{
    const Group* group = GroupShownBy(member);
    const bool joins = group && Joins(*group);
    double margin = 0;
    // The parts of a union have margins of their own. But what is cut out beside it outgrows its hollows as a whole.
    if (isCutOut && (!joins || m_boxes.FindHollows(member, {}))) {
        const auto isPartlyEndless = [this](const Object& shown) { return IsPartlyEndless(shown); };
        const auto box = m_boxes.Find(member, member.GetLocalMatrix() * place.matrix);
        if (!box || Shows(member, isPartlyEndless))
            return group ? limit : kShareOfPlane * limit;
        margin = std::min(limit, MarginFor(SortedLengths(*box, {})));
    }
    if (!group || (isCutOut && !joins))
        return margin;
    if (!IsFittedInPlace(place, member) || OperationOf(*group) == CsgOperation::Intersection)
        return limit;
    const Place inside{place.margins, member.GetLocalMatrix() * place.matrix};
    for (const auto& part : group->GetChildList()) {
        const bool isCutOutHere = isCutOut || (!joins && part != group->GetChildList().front());
        margin = std::max(margin, FindWidestIn(inside, *part, isCutOutHere, limit));
    }
    return margin;
}

/// Its box leaves out what is endless.
bool SceneMargins::IsPartlyEndless(const Object& object)
{
    const auto isEndless = [this](const auto& part) { return !m_boxes.Find(*part, {}); };
    const Group* group = object.AsGroup();
    return group && Joins(*group) && std::ranges::any_of(group->GetChildList(), isEndless);
}

double SceneMargins::LeastFor(const GrowthOrder::Task& task, const SolidBox& staying, double aroundHollows,
                              const Object& member, const Matrix4& matrix)
{
    // No margin is wider than twice this one. Glass shows the thinnest film, so there the widest in the group counts.
    const double margin = 2 * (task.toOutgrow.gaps > 0 ? MarginFor(SortedLengths(staying, {})) : aroundHollows);
    const double least = kGapForDrink * task.toOutgrow.gaps + margin * task.toOutgrow.margins;
    const auto hole = task.holdsDrink ? m_boxes.Find(member, member.GetLocalMatrix() * matrix) : std::nullopt;
    return hole ? std::max(least, FindGapForDrink(staying, *hole)) : least;
}

double SceneMargins::Fit(const Place& place, const Object& member, const Demand& demand)
{
    const Group* group = GroupShownBy(member);
    if (!group)
        return Resize(place, member, demand);
    if (demand.growth == 0 || Joins(*group))
        return FitInside(place, member, demand);
    const double margin = Resize(place, member, demand);
    FitInside(place, member, {0, demand.isHole, margin * kInside, margin * kInside});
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

/// The margins in the group are found for this very place, and not for its own size.
bool SceneMargins::IsFittedInPlace(const Place& place, const Object& member) const
{
    return &place.margins == &m_margins && !member.AsReference() && !m_run.IsReferredTo(member);
}

double SceneMargins::FitInside(const Place& place, const Object& member, const Demand& demand)
{
    const Group& group = *GroupShownBy(member);
    if (IsFittedInPlace(place, member))
        return FitMembers({place.margins, member.GetLocalMatrix() * place.matrix}, group, demand);
    if (IsMetAlone(group, demand))
        return kNoLimit;

    Matrix4 inside = member.GetLocalMatrix() * place.matrix;
    for (const Object* shown = &member; shown->AsReference(); shown = shown->AsReference()->GetTarget())
        inside = shown->AsReference()->PlaceTarget(inside);
    const double unit = 1 / MeasureOf(group);
    const bool isHole = demand.isHole && m_order.HoldsDrinks(group);
    const auto [least, middle, most] =
        SortedLengths({{}, {Vector3(unit, 0, 0), Vector3(0, unit, 0), Vector3(0, 0, unit)}}, inside);
    const FittedGroup& version =
        FindVersion(group, {demand.growth, isHole, demand.widest / most, demand.widestOfMerge / most});
    place.margins.m_fitted[&member] = &version;
    const double narrowest = version.narrowest * least;
    // No two places where the version stands shall be alike.
    Resize(place, member, {demand.growth, demand.isHole, narrowest * kInside, kNoLimit, demand.least});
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
    std::unique_ptr<FittedGroup>& version = m_versions[{&group, demand.growth, demand.isHole, widest, widestOfMerge}];
    if (!version) {
        version = std::make_unique<FittedGroup>();
        version->number = static_cast<int>(m_versions.size());
        version->margins.m_count = group.GetId();
        const auto limit = [](int power) { return power == INT_MAX ? kNoLimit : std::ldexp(1, power); };
        version->narrowest = FitMembers({version->margins, MatCompose(Vector3(MeasureOf(group)), {}, {})}, group,
                                        {demand.growth, demand.isHole, limit(widest), limit(widestOfMerge)});
    }
    return *version;
}

double SceneMargins::Resize(const Place& place, const Object& member, const Demand& demand)
{
    if (demand.growth == 0)
        return kNoLimit;
    // Beyond what can be measured, a member stays as it is.
    const auto note = [&](std::string text) {
        if (!HoldsNumberOutOfRange(text))
            place.margins.m_transforms[&member] = std::move(text);
    };
    if (const auto plane = FindPlane(member, member.GetLocalMatrix()); plane && demand.widest < kNoLimit) {
        const Vector3 up = plane->Row(2).Normalized();
        Vector3 placed = up;
        TransformDirection(placed, place.matrix);
        note(MoveText(up * (demand.growth * kShareOfPlane * demand.widest / placed.Length())));
        return kNoLimit;
    }
    const auto box = m_boxes.Find(member, member.GetLocalMatrix());
    if (!box)
        return kNoLimit;
    const std::array<double, 3> sorted = SortedLengths(*box, place.matrix);
    const double margin = std::min({MarginFor(sorted), kMostOfThickness * sorted.front(), demand.widest});
    if (!(margin > 0))
        return kNoLimit;
    // No two shall be alike, and the golden ratio keeps neighbours apart.
    const double share = std::fmod(kGoldenRatio * static_cast<double>(++place.margins.m_count), 1.0);
    const std::array<double, 3> lengths = box->GetLengths(place.matrix);
    Vector3 shares;
    for (int side = 0; side < 3; ++side) {
        const double least = std::max(margin, std::min(kMostOfLength * lengths[side], demand.least));
        shares[side] = demand.growth * (least + share * margin) / lengths[side];
    }
    note(StretchText(*box, shares));
    return margin;
}

} // namespace zelto
