#include "editing/mesh/operations/Welding.h"

#include "editing/mesh/operations/FaceIterator.h"
#include "geometry/IndexTable.h"

#include <algorithm>
#include <numeric>

namespace zelto {
namespace {

/// Finds clusters by their members' places. A cell is twice the reach wide, so a point looks into eight at most.
class ClusterGrid {
public:
    explicit ClusterGrid(double reach) : m_reach(reach) {}

    /// The first cluster within reach; `none` is above them all.
    int Find(const Vector3& point, int none) const
    {
        const Cell low = CellOf(point - Vector3(m_reach)), high = CellOf(point + Vector3(m_reach));
        int first = none;
        const auto search = [&](const Cell& cell) {
            for (int group = FindGroups(KeyOf(cell)); group >= 0; group = m_groups[group].next)
                if (m_groups[group].cluster < first && IsNear(m_groups[group], point))
                    first = m_groups[group].cluster;
        };
        search(CellOf(point)); // most often it tells, and spares the search of its cluster next door
        for (int64_t x = low[0]; x <= high[0]; ++x)
            for (int64_t y = low[1]; y <= high[1]; ++y)
                for (int64_t z = low[2]; z <= high[2]; ++z)
                    search({x, y, z});
        return first;
    }

    void Add(const Vector3& point, int cluster)
    {
        const uint64_t key = KeyOf(CellOf(point));
        const int first = FindGroups(key);
        int group = first;
        while (group >= 0 && m_groups[group].cluster != cluster)
            group = m_groups[group].next;
        if (group < 0) {
            group = int(m_groups.size());
            m_groups.emplace_back(cluster);
            if (first < 0)
                m_cells.Insert(key, group);
            else
                m_groups[group].next = std::exchange(m_groups[first].next, group);
        }
        m_members.emplace_back(point, std::exchange(m_groups[group].newest, int(m_members.size())));
    }

private:
    using Cell = std::array<int64_t, 3>;

    /// The members of a cluster that lie in one cell.
    struct Group {
        int cluster;
        int newest = -1;
        int next = -1; ///< Of the same cell.
    };

    struct Member {
        Vector3 point;
        int before; ///< The next older one of its group.
    };

    /// The first group of a cell, or -1.
    int FindGroups(uint64_t key) const
    {
        return m_cells.Find(key, [](int) { return true; });
    }

    bool IsNear(const Group& group, const Vector3& point) const
    {
        int member = group.newest;
        while (member >= 0 && !((m_members[member].point - point).LengthSquared() < Square(m_reach)))
            member = m_members[member].before;
        return member >= 0;
    }

    Cell CellOf(const Vector3& point) const
    {
        constexpr double kFarthest = 1e15;
        const auto along = [&](int axis) {
            return int64_t(std::fmin(std::fmax(std::floor(point[axis] / (2 * m_reach)), -kFarthest), kFarthest));
        };
        return {along(0), along(1), along(2)};
    }

    /// Two cells with one key only cost time.
    static uint64_t KeyOf(const Cell& cell) { return MixHash(MixHash(MixHash(0, cell[0]), cell[1]), cell[2]); }

    double m_reach;
    IndexTable m_cells; // each by its first group
    std::vector<Group> m_groups;
    std::vector<Member> m_members;
};

/// The corner that names a vertex for the second time; the last such. -1 when all differ.
int FindRepeatedCorner(const WireFace& face)
{
    const auto vertices = VerticesOf(face);
    for (int corner = int(vertices.size()) - 1; corner > 0; --corner)
        if (std::ranges::count(vertices.first(corner), vertices[corner]) > 0)
            return corner;
    return -1;
}

} // namespace

bool CanWeld(const MeshSelection& selection, WeldTarget target)
{
    return (target == WeldTarget::Points ? selection.CountMarked(SelectMode::Points) : selection.CountMarkedUVs()) > 1;
}

WeldClusterList BuildWeldClusters(const MeshData& mesh, const MeshSelection& selection, WeldTarget target,
                                  double radius, const WeldProgress& progress)
{
    constexpr int kProgressSteps = 32;
    if (!CanWeld(selection, target))
        return {};
    const bool ofPoints = target == WeldTarget::Points, reaches = radius > 0;
    const std::vector<Vector3>& points = ofPoints ? mesh.vertices : mesh.texCoords;
    ClusterGrid grid(std::min(2 * radius, 1e150));
    WeldClusterList clusters;
    const std::vector<int> marked = ofPoints ? selection.GetMarked() : selection.GetMarkedUVs();
    const int count = int(marked.size());
    const WeldProgress tell = progress ? progress : [](int) {};
    tell(-count);
    for (int done = 0; const int index : marked) {
        const int fresh = int(clusters.size()), cluster = reaches ? grid.Find(points[index], fresh) : fresh;
        if (cluster == fresh)
            clusters.emplace_back();
        clusters[cluster].members.push_back(index);
        clusters[cluster].sum += points[index];
        if (reaches)
            grid.Add(points[index], cluster);
        if (++done % (count / kProgressSteps + 1) == 0)
            tell(done);
    }
    tell(0);
    return clusters;
}

void WeldPoints(MeshData& mesh, MeshSelection& selection, const WeldClusterList& clusters)
{
    std::vector<int> newIndices(mesh.vertices.size());
    std::iota(newIndices.begin(), newIndices.end(), 0);
    mesh.vertices.reserve(mesh.vertices.size() + clusters.size());
    std::vector<bool> hasMoved(mesh.vertices.size());
    for (const WeldCluster& cluster : clusters) {
        const Vector3 centre = cluster.GetCentre();
        for (const int member : cluster.members)
            newIndices[member] = int(mesh.vertices.size());
        hasMoved.push_back(!AreAllAt(centre, mesh.vertices, cluster.members)); // Those of a seam stay.
        mesh.vertices.push_back(centre);
    }
    Renumber(mesh, kMeshVertices, newIndices);

    std::erase_if(mesh.faces, IsFolded);
    for (WireFace& face : mesh.faces)
        if (const int corner = FindRepeatedCorner(face); corner >= 0 && face.CornerCount() == 4)
            RemoveCorner(face, corner);
    std::erase_if(mesh.faces, [](const WireFace& face) { return FindRepeatedCorner(face) >= 0; });
    mesh.RenewNormals(hasMoved);
    RemoveOrphans(mesh, kMeshNormals);
    RemoveOrphanVertices(mesh);
    RebuildHalfEdges(mesh);
    selection.ResetMarks(mesh);
}

void WeldUVs(MeshData& mesh, MeshSelection& selection, const WeldClusterList& clusters)
{
    std::vector<int> newIndices(mesh.texCoords.size());
    std::iota(newIndices.begin(), newIndices.end(), 0);
    for (const WeldCluster& cluster : clusters) {
        mesh.texCoords[cluster.members.front()] = cluster.GetCentre();
        for (const int member : cluster.members)
            newIndices[member] = cluster.members.front();
    }
    for (const int index : MarkedFaces(mesh, selection)) {
        WireFace& face = mesh.faces[index];
        for (int32_t& uv : std::span(face.texCoords).first(face.CornerCount()))
            if (uv >= 0)
                uv = newIndices[uv];
    }
    RemoveOrphans(mesh, kMeshUVs);
    selection.RebuildUVSelection(mesh);
}

} // namespace zelto
