#include "model/csg/TurnOntoAxes.h"

#include "foundation/mesh/PointList.h"
#include "model/Object.h"
#include "model/walks/WalkTree.h"

#include <algorithm>
#include <array>

namespace zelto {

namespace {

constexpr Vector3 kAxes[] = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};

/// The same for a direction and its opposite.
Vector3 WithoutSign(const Vector3& direction)
{
    for (int axis = 2; axis >= 0; --axis) {
        if (!NearlyEqual(direction[axis], 0))
            return direction * Sign(direction[axis]);
    }
    return direction;
}

/// Across which of its own axes the shape has flat sides.
std::array<bool, 3> FindFlatSides(const MeshData& shape)
{
    std::array<bool, 3> isFlat{};
    for (const WireFace& face : shape.faces) {
        const Vector3 normal = shape.GetFaceNormal(face);
        for (int axis = 0; axis < 3; ++axis)
            isFlat[axis] |= CrossProduct(normal, kAxes[axis]).NearlyEquals({});
        if (isFlat[0] && isFlat[1] && isFlat[2])
            break;
    }
    return isFlat;
}

/// Directions across which solids have flat sides. The first three are the axes.
class SideDirections {
public:
    SideDirections()
    {
        for (const Vector3& axis : kAxes)
            m_directions.Add(axis);
    }

    void AddSolid(const MeshData& shape, const Matrix4& placement)
    {
        const std::array<bool, 3> isFlat = FindFlatSides(shape);
        const NormalMatrix normals(placement);
        std::vector<int>& sides = m_solids.emplace_back();
        for (int axis = 0; axis < 3; ++axis) {
            const Vector3 direction = WithoutSign(normals(kAxes[axis]));
            if (isFlat[axis] && NearlyEqual(direction.Length(), 1))
                sides.push_back(m_directions.Add(direction));
        }
    }

    /// Of directions that equally many share, the one that was added first counts: a small change of a member leaves
    /// the turn as it is.
    Matrix4 FindTurn() const
    {
        const std::vector<int> all = CountSolids();
        const int first = FindMost(all);
        const Vector3& up = m_directions.GetAt(first);

        std::vector<int> rest = CountSolids(first);
        std::copy_n(all.begin(), 3, rest.begin()); // what lies along the axes shall stay there
        for (int index = 0; index < std::ssize(rest); ++index) {
            if (!NearlyEqual(DotProduct(m_directions.GetAt(index), up), 0))
                rest[index] = 0;
        }
        const int second = FindMost(rest);
        const bool isShared = rest[second] > 0;
        if (first < 3 && (second < 3 || !isShared))
            return {};

        // Where it doesn't matter it hangs on the first alone, so that CSG objects inside each other round alike.
        Vector3 side = isShared ? m_directions.GetAt(second) : CrossProduct(up, kAxes[2]);
        side.SetLength(1);
        const Vector3 third = CrossProduct(up, side);
        Matrix4 turn;
        for (int row = 0; row < 3; ++row) {
            turn[row][0] = side[row];
            turn[row][1] = third[row];
            turn[row][2] = up[row];
        }
        return turn;
    }

private:
    /// How many share each direction, without those that have a side across `except`. One alone is flush with nothing.
    std::vector<int> CountSolids(int except = -1) const
    {
        std::vector<int> counts(m_directions.GetCount());
        for (const std::vector<int>& sides : m_solids) {
            if (std::ranges::find(sides, except) == sides.end()) {
                for (const int side : sides)
                    ++counts[side];
            }
        }
        std::ranges::replace(counts, 1, 0);
        return counts;
    }

    static int FindMost(const std::vector<int>& counts)
    {
        return static_cast<int>(std::ranges::max_element(counts) - counts.begin());
    }

    PointList m_directions;
    std::vector<std::vector<int>> m_solids;
};

} // namespace

Matrix4 FindTurnOntoAxes(std::span<const Object* const> members)
{
    SideDirections sides;
    for (const Object* member : members) {
        WalkPlacedParts(*member, member->GetLocalMatrix(), [&](const Object& part, const Matrix4& placement) {
            sides.AddSolid(part.GetCurrentWire().GetMesh(), placement);
        });
    }
    return sides.FindTurn();
}

} // namespace zelto
