/*
 * Collects loose triangles as index triples over a table that keeps equal corners once. Adding by
 * position first enters the corners, then refuses triangles that are already there or have no
 * area, and counts both. Known triangles are found by a hash of their sorted corners, which is
 * brought up to date only when it is asked. Removing unused vertices renumbers the triangles and
 * so ends the use of both lookups' old contents.
 */
#include "model/polygons/TriangleTable.h"

#include "foundation/mesh/TriangleArea.h"

#include <algorithm>
#include <numeric>

namespace zelto {

namespace {

/// Twice the area from which on a triangle is taken, however thin it is.
constexpr double kAlwaysTaken = 0.0001;

// Makes triangles comparable whatever corner they start at and whichever way they run: {5, 2, 9}
// and {9, 2, 5} both become {2, 5, 9}.
IndexTriangle Sorted(IndexTriangle corners)
{
    std::ranges::sort(corners);
    return corners;
}

uint64_t HashOf(const IndexTriangle& sorted)
{
    return MixHash(MixHash(MixHash(0, sorted[0]), sorted[1]), sorted[2]);
}

} // namespace

bool TriVertexTable::Allocate(int capacity)
{
    *this = {};
    if (capacity > 0)
        m_lookup.emplace();
    return capacity > 0;
}

int TriVertexTable::AddVertex(const Vector3& position)
{
    if (!m_lookup)
        return -1;
    const int index = m_lookup->Add(position);
    // Makes room when the lookup has taken a new point; for a known one the size stays.
    m_positions.resize(m_lookup->GetCount());
    m_positions[index] = position;
    return index;
}

void TriVertexTable::RemoveUnused(std::span<IndexTriangle> triangles)
{
    // The lookup's indices would be wrong once vertices have moved.
    DropLookup();
    std::vector<bool> used(m_positions.size());
    for (const IndexTriangle& triangle : triangles) {
        for (const int vertex : triangle)
            used[vertex] = true;
    }

    std::vector<int> newIndices(m_positions.size());
    std::iota(newIndices.begin(), newIndices.end(), 0);
    for (int hole = 0; hole < GetCount(); ++hole) {
        // Repeats because the vertex moved in may be unused as well. With 1 and 3 of four vertices
        // unused, place 1 first takes vertex 3 and then vertex 2; two are left, and index 2
        // becomes 1. A used vertex moves at most once, so one renumbering is enough.
        while (hole < GetCount() && !used[hole]) {
            const int last = GetCount() - 1;
            m_positions[hole] = m_positions[last];
            used[hole] = used[last];
            newIndices[last] = hole;
            m_positions.pop_back();
        }
    }
    for (IndexTriangle& triangle : triangles) {
        for (int& vertex : triangle)
            vertex = newIndices[vertex];
    }
}

bool TriangleTable::Allocate(int capacity)
{
    // Saved across the reset, as the vertices are allocated and filled separately.
    TriVertexTable vertices = std::move(m_vertices);
    *this = {};
    m_vertices = std::move(vertices);
    m_capacity = capacity;
    return capacity > 0;
}

int TriangleTable::Add(int a, int b, int c)
{
    // Also catches the -1 that `AddVertex` gives without its lookup.
    if (GetCount() >= m_capacity || std::min({a, b, c}) < 0 || std::max({a, b, c}) >= m_vertices.GetCount())
        return kNoRoom;
    const IndexTriangle triangle{a, b, c};
    if (Contains(triangle)) {
        ++m_refusals.duplicate;
        return kRefused;
    }
    const double area = NormalOf(triangle).Length();
    // `area` is twice the triangle's area. The closer test is made only for small triangles, and a
    // length that is not finite is refused outright.
    if (!std::isfinite(area) ||
        (area < kAlwaysTaken && HasNoArea(m_vertices.GetVertex(a), m_vertices.GetVertex(b), m_vertices.GetVertex(c)))) {
        ++m_refusals.degenerate;
        return kRefused;
    }
    m_triangles.push_back(triangle);
    return GetCount() - 1;
}

int TriangleTable::Add(const Vector3& a, const Vector3& b, const Vector3& c)
{
    // The vertices stay in the table even if the triangle is then refused, until
    // `RemoveUnusedVertices`.
    const int i = m_vertices.AddVertex(a), j = m_vertices.AddVertex(b), k = m_vertices.AddVertex(c);
    return Add(i, j, k);
}

void TriangleTable::RemoveUnusedVertices()
{
    m_vertices.RemoveUnused(m_triangles);
    // The hashes were made from the old indices. With the count at 0, the next `Contains` enters
    // all triangles anew.
    m_known = {};
    m_knownCount = 0;
}

Vector3 TriangleTable::NormalOf(const IndexTriangle& triangle) const
{
    const Vector3& first = m_vertices.GetVertex(triangle[0]);
    return CrossProduct(first - m_vertices.GetVertex(triangle[1]), first - m_vertices.GetVertex(triangle[2]));
}

bool TriangleTable::Contains(const IndexTriangle& triangle)
{
    // Catches up on the triangles added since the last call.
    for (; m_knownCount < GetCount(); ++m_knownCount)
        m_known.Insert(HashOf(Sorted(m_triangles[m_knownCount])), m_knownCount);
    const IndexTriangle sought = Sorted(triangle);
    // Different triangles can share a hash, so the corners are compared as well.
    return m_known.Find(HashOf(sought), [&](int index) { return Sorted(m_triangles[index]) == sought; }) >= 0;
}

} // namespace zelto
