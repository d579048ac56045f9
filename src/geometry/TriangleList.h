#pragma once

#include "geometry/CsgTriangle.h"

#include <optional>
#include <span>

namespace zelto {

/// The indices of a triangle's vertices.
using CornerIndices = std::array<int, 3>;

/// Triangles in order, over vertices that they share.
template <CsgVertexKind Vertex, class Tag>
class TriangleList {
public:
    using Triangle = CsgTriangle<Vertex, Tag>;

    /// Welds its vertices and appends it, unless two of them are the same.
    void AddTriangle(const Triangle& triangle)
    {
        const auto& [a, b, c] = triangle.vertices;
        AddTriangle({AddVertex(a), AddVertex(b), AddVertex(c)}, triangle.tag);
    }

    void AddTriangle(const CornerIndices& corners, const Tag& tag)
    {
        if (corners[0] == corners[1] || corners[1] == corners[2] || corners[2] == corners[0])
            return;
        m_corners.push_back(corners);
        m_tags.push_back(tag);
    }

    /// The index of an equal vertex that came this way, or of a new one.
    int AddVertex(const Vertex& vertex)
    {
        const uint64_t hash = vertex.Hash();
        const int known = m_welded.Find(hash, [&](int index) { return m_vertices[index] == vertex; });
        if (known != IndexTable::kNone)
            return known;
        m_welded.Insert(hash, static_cast<int>(m_vertices.size()));
        return AddUniqueVertex(vertex);
    }

    /// For a vertex that no other is to be welded with.
    int AddUniqueVertex(const Vertex& vertex)
    {
        m_vertices.push_back(vertex);
        return static_cast<int>(m_vertices.size() - 1);
    }

    /// Makes room for so many more.
    void Reserve(size_t vertices, size_t triangles)
    {
        m_vertices.reserve(m_vertices.size() + vertices);
        m_corners.reserve(m_corners.size() + triangles);
        m_tags.reserve(m_tags.size() + triangles);
    }

    void Clear() { *this = {}; }

    int Count() const { return static_cast<int>(m_corners.size()); }
    /// With copies of its vertices.
    Triangle GetTriangle(int index) const
    {
        const auto& [a, b, c] = m_corners[index];
        return {{m_vertices[a], m_vertices[b], m_vertices[c]}, m_tags[index]};
    }
    std::span<const Vertex> GetVertices() const { return m_vertices; }
    /// Only to change what plays no part in welding.
    std::span<Vertex> EditVertices() { return m_vertices; }
    std::span<const CornerIndices> GetCorners() const { return m_corners; }
    std::span<const Tag> GetTags() const { return m_tags; }

    // ---- Called by no program so far.

    /// Takes the first triangle out, with copies of its vertices. The others move up: to read all, use `GetTriangle`.
    std::optional<Triangle> PopFront()
    {
        if (m_corners.empty())
            return std::nullopt;
        const Triangle first = GetTriangle(0);
        m_corners.erase(m_corners.begin());
        m_tags.erase(m_tags.begin());
        return first;
    }

private:
    std::vector<Vertex> m_vertices;
    std::vector<CornerIndices> m_corners;
    std::vector<Tag> m_tags;
    IndexTable m_welded;
};

} // namespace zelto
