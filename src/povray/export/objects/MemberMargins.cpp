#include "povray/export/objects/MemberMargins.h"

#include "foundation/text/Numbers.h"
#include "model/CZeltoDoc.h"
#include "povray/export/NumberRange.h"
#include "povray/export/PovText.h"
#include "povray/export/objects/SetOperation.h"
#include "povray/export/objects/SolidBox.h"

#include <algorithm>

namespace zelto {

namespace {

/// Of the longest side, at least; at most twice as much.
constexpr double kMargin = 1e-4;
/// Of each side, so that long and thin members keep their shape.
constexpr double kMostOfSide = 5e-3;
/// A hole must grow by more than what it goes through, and than what it is made of.
constexpr double kLimitInside = 0.25;
constexpr double kGoldenRatio = 0.6180339887;

double LongestOf(const std::array<double, 3>& lengths)
{
    return std::ranges::max(lengths);
}

/// Stretches by the given shares along the sides, about the centre of the box.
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
    // `PovNumber` would round some factors to 1.
    const auto number = [](double factor) { return FormatNumber(factor, 12); };
    const auto row = [&](int index) {
        const Vector3 factors = stretch.Row(index);
        return fmt::format("{}, {}, {}", number(factors.x), number(factors.y), number(factors.z));
    };
    const bool isTurned = std::abs(stretch[0][1]) + std::abs(stretch[0][2]) + std::abs(stretch[1][2]) > 1e-12;
    const std::string factors = isTurned ? fmt::format("matrix <{}, {}, {}, 0, 0, 0>", row(0), row(1), row(2))
                                         : fmt::format("scale <{}, {}, {}>", number(stretch[0][0]),
                                                       number(stretch[1][1]), number(stretch[2][2]));
    return fmt::format("translate -1*{0} {1} translate {0}", PovVector(box.centre), factors);
}

} // namespace

MemberMargins::MemberMargins(const CZeltoDoc& document)
{
    for (const auto& object : document.GetObjectList())
        Add(*object, {}, {});
}

const std::string& MemberMargins::TransformOf(const Object& member) const
{
    static const std::string none;
    const auto found = m_transforms.find(&member);
    return found == m_transforms.end() ? none : found->second;
}

double MemberMargins::Add(const Object& member, const Matrix4& placement, const Part& part)
{
    const Group* group = member.AsGroup();
    if (!group)
        return Resize(member, placement, part);
    const Matrix4 inside = member.GetLocalMatrix() * placement;
    const CsgOperation operation = OperationOf(*group);
    const bool handsOn = operation == CsgOperation::Union || operation == CsgOperation::Merge;
    if (handsOn || part.growth == 0)
        return AddMembers(*group, inside, part);
    const double longest = Resize(member, placement, part);
    AddMembers(*group, inside, {0, longest * kLimitInside});
    return longest;
}

double MemberMargins::AddMembers(const Group& group, const Matrix4& placement, const Part& part)
{
    const auto& members = group.GetChildList();
    const CsgOperation operation = OperationOf(group);
    double least = kNoLimit;
    const auto add = [&](const Object& member, const Part& itsPart) {
        least = std::min(least, Add(member, placement, itsPart));
    };
    // The members of a union may end flush with different things, so each needs a margin of its own.
    if (operation == CsgOperation::Union || part.growth != 0 || members.empty()) {
        for (const auto& member : members)
            add(*member, part);
        return least;
    }

    const Object& first = *members.front();
    Part later{operation == CsgOperation::Intersection ? -1 : 1, part.limit};
    if (operation == CsgOperation::Merge)
        later.limit = std::min(later.limit, part.mergeLimit);
    if (const auto box = FindBox(first, first.GetLocalMatrix() * placement))
        later.limit = std::min(later.limit, LongestOf(box->GetLengths({})));
    for (const auto& member : members) {
        if (member.get() != &first)
            add(*member, later);
    }
    const double hole = operation == CsgOperation::Difference ? least * kLimitInside : kNoLimit;
    add(first, {0, part.limit, std::min(part.mergeLimit, hole)});
    return least;
}

double MemberMargins::Resize(const Object& member, const Matrix4& placement, const Part& part)
{
    const auto box = part.growth ? FindBox(member, member.GetLocalMatrix()) : std::nullopt;
    if (!box)
        return kNoLimit;
    const std::array<double, 3> lengths = box->GetLengths(placement);
    const double longest = std::min(LongestOf(lengths), part.limit);
    // No two shall be alike, and the golden ratio keeps them apart.
    const double share = 1.0 + std::fmod(kGoldenRatio * (m_transforms.size() + 1.0), 1.0);
    Vector3 shares;
    for (int axis = 0; axis < 3; ++axis) {
        if (lengths[axis] > 0)
            shares[axis] = part.growth * share * std::min(kMargin * longest / lengths[axis], kMostOfSide);
    }
    // Beyond what can be measured, a member stays as it is.
    if (std::string text = StretchText(*box, shares); !HoldsNumberOutOfRange(text))
        m_transforms[&member] = std::move(text);
    return longest;
}

} // namespace zelto
