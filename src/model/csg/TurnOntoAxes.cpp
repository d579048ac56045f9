#include "model/csg/TurnOntoAxes.h"

#include "foundation/mesh/PointList.h"
#include "model/Object.h"
#include "model/walks/WalkTree.h"

#include <algorithm>
#include <array>
#include <set>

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

/// Where the shape has flat sides, along each of its own axes.
std::array<std::set<double>, 3> FindFlatSides(const MeshData& shape)
{
    std::array<std::set<double>, 3> places;
    for (const WireFace& face : shape.faces) {
        for (int axis = 0; axis < 3; ++axis) {
            const double place = shape.vertices[face.vertices[0]][axis];
            const auto corners = std::span(face.vertices).first(face.CornerCount());
            if (std::ranges::all_of(corners, [&](int corner) { return shape.vertices[corner][axis] == place; }))
                places[axis].insert(place);
        }
    }
    return places;
}

/// The planes in which solids have flat sides, and the directions that these face. The first three are the axes.
class SidePlanes {
public:
    SidePlanes()
    {
        for (const Vector3& axis : kAxes)
            m_directions.Add(axis);
    }

    void AddSolid(const MeshData& shape, const Matrix4& placement)
    {
        const std::array<std::set<double>, 3> places = FindFlatSides(shape);
        const NormalMatrix normals(placement);
        for (int axis = 0; axis < 3; ++axis) {
            const Vector3 direction = WithoutSign(normals(kAxes[axis]));
            if (places[axis].empty() || !NearlyEqual(direction.Length(), 1))
                continue;
            const int index = m_directions.Add(direction);
            m_flushSides.resize(m_directions.GetCount());
            for (const double place : places[axis]) {
                const double distance = DotProduct(kAxes[axis] * place * placement, direction);
                const int known = m_planes.GetCount();
                if (m_planes.Add({distance, static_cast<double>(index), 0}) < known)
                    ++m_flushSides[index];
            }
        }
    }

    /// Of directions with equally many flush sides the one that was added first counts: a small change of a member
    /// leaves the turn as it is.
    Matrix4 FindTurn() const
    {
        const int first = FindMost(m_flushSides);
        const Vector3& up = m_directions.GetAt(first);
        std::vector<int> across = m_flushSides;
        for (int index = 0; index < std::ssize(across); ++index) {
            if (!NearlyEqual(DotProduct(m_directions.GetAt(index), up), 0))
                across[index] = 0;
        }
        const int second = FindMost(across);
        if (first < 3 && second < 3)
            return {};

        // Where it doesn't matter it hangs on the first alone, so that CSG objects inside each other round alike.
        Vector3 side = across[second] > 0 ? m_directions.GetAt(second) : CrossProduct(up, kAxes[2]);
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
    static int FindMost(const std::vector<int>& counts)
    {
        return static_cast<int>(std::ranges::max_element(counts) - counts.begin());
    }

    PointList m_directions;
    PointList m_planes;                        ///< Each by its distance from the origin and the index of its direction.
    std::vector<int> m_flushSides = {0, 0, 0}; ///< By direction.
};

} // namespace

Matrix4 FindTurnOntoAxes(std::span<const Object* const> members)
{
    SidePlanes sides;
    for (const Object* member : members) {
        WalkPlacedParts(*member, member->GetLocalMatrix(), [&](const Object& part, const Matrix4& placement) {
            sides.AddSolid(part.GetCurrentWire().GetMesh(), placement);
        });
    }
    return sides.FindTurn();
}

} // namespace zelto
