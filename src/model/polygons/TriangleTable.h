#pragma once

#include "foundation/mesh/FeatureEdges.h"
#include "foundation/mesh/PointList.h"

#include <optional>

namespace zelto {

/// The corners of loose triangles, each once.
class TriVertexTable {
public:
    /// Empties the table and makes it ready for `AddVertex`; it grows beyond the capacity. False for one below 1.
    bool Allocate(int capacity);
    /// The index of an equal vertex, which takes these coordinates, or of a new one. -1 without the lookup.
    int AddVertex(const Vector3& position);
    /// Frees what only `AddVertex` needs.
    void DropLookup() { m_lookup.reset(); }
    /// Fills the place of each vertex that no triangle names with the last one, and renumbers the triangles.
    void RemoveUnused(std::span<IndexTriangle> triangles);

    int GetCount() const { return static_cast<int>(m_positions.size()); }
    const Vector3& GetVertex(int index) const { return m_positions[index]; }
    const std::vector<Vector3>& GetAll() const { return m_positions; }

private:
    std::vector<Vector3> m_positions;
    std::optional<PointList> m_lookup;
};

/// Triangles over their own table of vertices. None is there twice, and none is next to nothing.
class TriangleTable {
public:
    static constexpr int kNoRoom = -1;
    static constexpr int kRefused = -2;

    struct Refusals {
        int degenerate = 0;
        int duplicate = 0; ///< Wound either way.
    };

    /// Empties the table; it never grows beyond the capacity. False for one below 1.
    bool Allocate(int capacity);
    /// The new triangle's index, `kRefused`, or `kNoRoom`; that also for a vertex that is not there.
    int Add(int a, int b, int c);
    int Add(const Vector3& a, const Vector3& b, const Vector3& c);
    /// No vertex can be added afterwards.
    void RemoveUnusedVertices();

    int GetCount() const { return static_cast<int>(m_triangles.size()); }
    const IndexTriangle& GetTriangle(int index) const { return m_triangles[index]; }
    const std::vector<IndexTriangle>& GetAll() const { return m_triangles; }
    /// Twice as long as the triangle's area; the corners run counter-clockwise about it.
    Vector3 GetNormal(int index) const { return NormalOf(m_triangles[index]); }
    const Refusals& GetRefusals() const { return m_refusals; }

    TriVertexTable& GetVertices() { return m_vertices; }
    const TriVertexTable& GetVertices() const { return m_vertices; }

private:
    Vector3 NormalOf(const IndexTriangle& triangle) const;
    bool Contains(const IndexTriangle& triangle);

    TriVertexTable m_vertices;
    std::vector<IndexTriangle> m_triangles;
    int m_capacity = 0;
    IndexTable m_known; // of the first `m_knownCount` triangles
    int m_knownCount = 0;
    Refusals m_refusals;
};

} // namespace zelto
