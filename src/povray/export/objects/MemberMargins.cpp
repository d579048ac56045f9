#include "povray/export/objects/MemberMargins.h"

#include "foundation/text/Numbers.h"
#include "model/CZeltoDoc.h"
#include "model/objects/groups/ObjectRef.h"
#include "model/walks/WalkTree.h"
#include "povray/export/ExportRun.h"
#include "povray/export/NumberRange.h"
#include "povray/export/PovText.h"
#include "povray/export/objects/SetOperation.h"

#include <algorithm>
#include <climits>

namespace zelto {

namespace {

/// Of the width, at least; at most twice as much.
constexpr double kMargin = 1e-4;
/// In units, for both sides. Behind glass, POV-Ray passes over the first 0.0001: the drink, if it begins there.
constexpr double kSeenThroughGlass = 2.5e-4;
constexpr double kMostOfThickness = 5e-3;
constexpr double kMostOfThicknessInGlass = 2e-2;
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

/// How thin the glass around the hole gets. 0 where no two walls face each other, so that nothing fills it.
double FindThinnestWall(const SolidBox& glass, const SolidBox& hole)
{
    constexpr double kFlush = 1e-6;
    double thinnest = std::numeric_limits<double>::infinity();
    bool isHeld = false;
    for (const Vector3& side : hole.sides) {
        const Vector3 along = side.Normalized();
        double room = -side.Length() / 2;
        for (const Vector3& its : glass.sides)
            room += std::abs(DotProduct(its, along)) / 2;
        const double shift = DotProduct(hole.centre - glass.centre, along);
        for (const double wall : {room - shift, room + shift}) {
            if (wall > kFlush)
                thinnest = std::min(thinnest, wall);
        }
        isHeld |= room - std::abs(shift) > kFlush;
    }
    return isHeld ? thinnest : 0;
}

/// The length of a canal counts only until its water is seen through glass.
double MarginFor(const std::array<double, 3>& sortedLengths)
{
    return std::clamp(kSeenThroughGlass, kMargin * sortedLengths[1], kMargin * sortedLengths[2]);
}

/// `PovNumber` would round some factors to 1.
std::string ExactText(const Vector3& vector)
{
    const auto number = [](double value) { return FormatNumber(value, 12); };
    return fmt::format("{}, {}, {}", number(vector.x), number(vector.y), number(vector.z));
}

/// Stretches by the given shares along the sides.
std::string StretchText(const SolidBox& box, const Vector3& shares)
{
    Matrix4 stretch;
    for (int side = 0; side < 3; ++side) {
        const Vector3 along = box.sides[side].Normalized();
        for (int row = 0; row < 3; ++row) {
            for (int column = 0; column < 3; ++column)
                stretch[row][column] += shares[side] * along[row] * along[column];
        }
    }
    const bool isTurned = std::abs(stretch[0][1]) + std::abs(stretch[0][2]) + std::abs(stretch[1][2]) > 1e-12;
    const std::string factors =
        isTurned ? fmt::format("matrix <{}, {}, {}, 0, 0, 0>", ExactText(stretch.Row(0)), ExactText(stretch.Row(1)),
                               ExactText(stretch.Row(2)))
                 : fmt::format("scale <{}>", ExactText({stretch[0][0], stretch[1][1], stretch[2][2]}));
    // Off the middle, so that no plane stays where it is: exactly at the height of a sweep's node POV-Ray errs about
    // what is inside.
    const Vector3 fixed = box.centre + box.sides[0] * 0.001 + box.sides[1] * 0.0013 + box.sides[2] * 0.0008;
    return fmt::format("translate -1*{0} {1} translate {0}", PovVector(fixed), factors);
}

/// Behind all references. Null when one of them lacks its target.
const Object* ShownBy(const Object& member)
{
    const Object* shown = &member;
    while (shown && shown->AsReference())
        shown = shown->AsReference()->GetTarget();
    return shown;
}

const Group* GroupShownBy(const Object& member)
{
    const Object* shown = ShownBy(member);
    return shown ? shown->AsGroup() : nullptr;
}

/// The first, or in an intersection the first that joins: its parts would come apart.
const Object& WhoStays(const Group& group)
{
    const auto& members = group.GetChildList();
    const auto joins = [](const auto& member) {
        const Group* shown = GroupShownBy(*member);
        return shown && Joins(*shown);
    };
    const bool isIntersection = OperationOf(group) == CsgOperation::Intersection;
    const auto found = isIntersection ? std::ranges::find_if(members, joins) : members.end();
    return found == members.end() ? *members.front() : **found;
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

SceneMargins::SceneMargins(const ExportRun& run) : m_run(run)
{
    WalkTree(run.document, [this](const Object& object) {
        const Group* group = object.AsGroup();
        if (group && (!object.GetParent() || m_run.IsReferredTo(object))) {
            m_margins.m_count = group->GetId();
            AddMembers(m_margins, *group, object.GetLocalMatrix(), {});
        }
    });
}

double SceneMargins::AddMembers(MemberMargins& margins, const Group& group, const Matrix4& placement,
                                const Demand& demand)
{
    double narrowest = kNoLimit;
    const auto add = [&](const Object& member, const Demand& its) {
        if (TakesPart(group, member))
            narrowest = std::min(narrowest, Add(margins, member, placement, its));
    };
    const auto& members = group.GetChildList();
    const CsgOperation operation = OperationOf(group);
    // The parts of a union may touch, unless they are cut out of something.
    const bool mayTouch = operation == CsgOperation::Union && demand.widest == kNoLimit;
    if (demand.growth != 0 || mayTouch || members.empty()) {
        for (const auto& member : members)
            add(*member, demand);
        return narrowest;
    }

    const Object& staying = WhoStays(group);
    Demand others{operation == CsgOperation::Intersection ? -1 : 1, demand.widest};
    if (Joins(group))
        others.widest = std::min(others.widest, demand.widestOfMerge);
    const auto box = m_boxes.Find(staying, staying.GetLocalMatrix() * placement);
    if (box)
        others.widest = std::min(others.widest, MarginFor(SortedLengths(*box, {})));
    for (const auto& member : members) {
        if (member.get() == &staying)
            continue;
        if (box && operation == CsgOperation::Difference)
            others.inGlass = MarginInGlass(*box, *member, placement);
        add(*member, others);
    }
    add(staying, {0, demand.widest, std::min(demand.widestOfMerge, narrowest * kInside)});
    return narrowest;
}

/// 0 for a hole with opaque walls. Up to twice what upright ones need, since slanted ones move by less; but POV-Ray
/// must not pass over what stays of the glass, too.
double SceneMargins::MarginInGlass(const SolidBox& glass, const Object& hole, const Matrix4& placement)
{
    const auto box = m_boxes.Find(hole, hole.GetLocalMatrix() * placement);
    if (!box)
        return 0;
    const std::string material = ShownBy(hole)->GetOwnTextureName();
    if (!m_run.materials.IsClear(material.empty() ? hole.GetTextureName() : material))
        return 0;
    return std::clamp(FindThinnestWall(glass, *box) - kSeenThroughGlass, 0.0, 2 * kSeenThroughGlass);
}

double SceneMargins::Add(MemberMargins& margins, const Object& member, const Matrix4& placement, const Demand& demand)
{
    const Group* group = GroupShownBy(member);
    if (!group)
        return Resize(margins, member, placement, demand);
    if (demand.growth == 0 || Joins(*group))
        return AddInside(margins, member, placement, demand);
    const double margin = Resize(margins, member, placement, demand);
    AddInside(margins, member, placement, {0, margin * kInside, margin * kInside});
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

double SceneMargins::AddInside(MemberMargins& margins, const Object& member, const Matrix4& placement,
                               const Demand& demand)
{
    const Group& group = *GroupShownBy(member);
    if (&margins == &m_margins && !member.AsReference() && !m_run.IsReferredTo(member))
        return AddMembers(margins, group, member.GetLocalMatrix() * placement, demand);
    if (IsMetAlone(group, demand))
        return kNoLimit;

    Matrix4 inside = member.GetLocalMatrix() * placement;
    for (const Object* shown = &member; shown->AsReference(); shown = shown->AsReference()->GetTarget())
        inside = shown->AsReference()->PlaceTarget(inside);
    const auto [least, middle, most] =
        SortedLengths({{}, {Vector3(1, 0, 0), Vector3(0, 1, 0), Vector3(0, 0, 1)}}, inside);
    const FittedGroup& fitted = Fit(group, {demand.growth, demand.widest / most, demand.widestOfMerge / most});
    margins.m_fitted[&member] = &fitted;
    const double narrowest = fitted.narrowest * least;
    // No two places where the version stands shall be alike.
    Resize(margins, member, placement, {demand.growth, narrowest * kInside, kNoLimit, demand.inGlass});
    return narrowest;
}

const FittedGroup& SceneMargins::Fit(const Group& group, const Demand& demand)
{
    const int widest = std::ilogb(demand.widest), widestOfMerge = std::ilogb(demand.widestOfMerge);
    std::unique_ptr<FittedGroup>& fitted = m_fitted[{&group, demand.growth, widest, widestOfMerge}];
    if (!fitted) {
        fitted = std::make_unique<FittedGroup>();
        fitted->number = static_cast<int>(m_fitted.size());
        fitted->margins.m_count = group.GetId();
        const auto limit = [](int power) { return power == INT_MAX ? kNoLimit : std::ldexp(1, power); };
        fitted->narrowest =
            AddMembers(fitted->margins, group, {}, {demand.growth, limit(widest), limit(widestOfMerge)});
    }
    return *fitted;
}

double SceneMargins::Resize(MemberMargins& margins, const Object& member, const Matrix4& placement,
                            const Demand& demand)
{
    if (demand.growth == 0)
        return kNoLimit;
    // Beyond what can be measured, a member stays as it is.
    const auto note = [&](std::string text) {
        if (!HoldsNumberOutOfRange(text))
            margins.m_transforms[&member] = std::move(text);
    };
    if (const auto plane = FindPlane(member, member.GetLocalMatrix()); plane && demand.widest < kNoLimit) {
        const Vector3 up = plane->Row(2).Normalized();
        Vector3 placed = up;
        TransformDirection(placed, placement);
        const double step = demand.growth * kShareOfPlane * demand.widest / placed.Length();
        note(fmt::format("translate <{}>", ExactText(up * step)));
        return kNoLimit;
    }
    const auto box = m_boxes.Find(member, member.GetLocalMatrix());
    if (!box)
        return kNoLimit;
    const std::array<double, 3> sorted = SortedLengths(*box, placement);
    const double margin = std::min({MarginFor(sorted), kMostOfThickness * sorted.front(), demand.widest});
    if (!(margin > 0))
        return kNoLimit;
    // No two shall be alike, and the golden ratio keeps neighbours apart.
    const double share = std::fmod(kGoldenRatio * static_cast<double>(++margins.m_count), 1.0);
    const double least = std::max(margin, std::min(kMostOfThicknessInGlass * sorted.front(), demand.inGlass));
    const std::array<double, 3> lengths = box->GetLengths(placement);
    const Vector3 shares =
        Vector3(1 / lengths[0], 1 / lengths[1], 1 / lengths[2]) * (demand.growth * (least + share * margin));
    note(StretchText(*box, shares));
    return margin;
}

} // namespace zelto
