/*
 * Turns the face list of a mesh into half-edges that know their neighbours, and grades each vertex
 * by the sharp edges that meet there. Build makes the half-edges, pairs them and then spreads the
 * tags, in this order, because a half-edge left without a twin counts as a sharp border.
 * CollectRing walks over the finished links from face to face around a vertex. The edge list is a
 * by-product of the pairing and can be taken once after each Build.
 */
#include "model/subdivision/SubdTopology.h"

#include "foundation/log/TraceScope.h"
#include "foundation/mesh/EdgeList.h"
#include "model/subdivision/SubdivisionProgress.h"

#include <algorithm>

namespace zelto {

int SubdTopology::Build(const MeshData& mesh, Progress& progress)
{
    TraceScope trace(1, "AllocMemory VerticesInfo & EdgeInfo");
    m_vertices.assign(mesh.vertices.size(), {});
    m_halfEdges.clear();
    m_halfEdges.reserve(4 * mesh.faces.size());
    trace.Start("Analyze");
    MakeHalfEdges(mesh);
    const int irregular = LinkTwins(progress);
    trace.Start("UpdateTags");
    UpdateTags(mesh);
    return irregular;
}

void SubdTopology::MakeHalfEdges(const MeshData& mesh)
{
    for (const WireFace& face : mesh.faces) {
        const auto corners = static_cast<uint8_t>(face.CornerCount());
        for (int side = 0; side < corners; ++side) {
            SubdVertexInfo& start = m_vertices[face.vertices[side]];
            if (start.valence++ == 0)
                start.firstOutgoing = GetHalfEdgeCount();
            m_halfEdges.emplace_back(face.vertices[side], face.vertices[side + 1 == corners ? 0 : side + 1], kNoIndex,
                                     corners);
        }
        // The empty fourth slot keeps index / 4 the face and index % 4 the side, on which the
        // lookups here and in the subdivision step rely.
        if (corners == 3)
            m_halfEdges.emplace_back();
    }
}

/// A half-edge pairs with the first one that ran the other way, if that is still free.
int SubdTopology::LinkTwins(Progress& progress)
{
    const size_t edgeCount = m_vertices.size() + m_halfEdges.size() / 4; // by Euler; a few more with handles
    EdgeList edges;
    edges.Reserve(m_vertices.size(), edgeCount);
    std::vector<std::array<int, 2>> firstByDirection;
    firstByDirection.reserve(edgeCount);

    int irregular = 0;
    for (int index = 0; index < GetHalfEdgeCount(); ++index) {
        StepAt(index, progress);
        SubdHalfEdge& half = m_halfEdges[index];
        if (!half.corners)
            continue;
        const int edge = edges.FindOrAdd(half.from, half.to);
        // Edges are numbered in the order in which they are first named, so a number equal to the
        // size means a new edge.
        if (edge == std::ssize(firstByDirection))
            firstByDirection.push_back({kNoIndex, kNoIndex});

        // Slot 1 holds the first half-edge that runs to the higher vertex, slot 0 the first that
        // runs to the lower. For 2 to 5 this looks into slot 0, and below it is entered in slot 1.
        // Two faces wound against each other share a slot, so they don't pair with one another.
        const int opposite = firstByDirection[edge][half.to < half.from];
        if (opposite != kNoIndex && (m_halfEdges[opposite].twin != kNoIndex || opposite / 4 == index / 4)) {
            ++irregular;
        } else if (opposite != kNoIndex) {
            half.twin = opposite;
            m_halfEdges[opposite].twin = index;
        }
        if (int& first = firstByDirection[edge][half.from < half.to]; first == kNoIndex)
            first = index;
    }
    m_edges = edges.Detach();
    return irregular;
}

std::vector<WireEdge> SubdTopology::TakeEdges()
{
    // A side whose two ends are the same vertex got an entry during the pairing, but is no edge to
    // hand out.
    std::erase_if(m_edges, [](const WireEdge& edge) { return edge.from == edge.to; });
    return std::exchange(m_edges, {});
}

void SubdTopology::UpdateTags(const MeshData& mesh)
{
    for (int index = 0; index < GetHalfEdgeCount(); ++index) {
        SubdHalfEdge& half = m_halfEdges[index];
        if (!half.corners)
            continue;
        const WireFace& face = mesh.faces[index / 4];
        if (face.cornerTags[index % 4] == WireFace::kSharpCorner)
            m_vertices[half.from].kind = VertexClass::Corner;
        // A half-edge that is already sharp was counted through its twin. So an edge adds one to
        // each of its ends, even if both faces tag it.
        if (half.sharp || (half.twin != kNoIndex && face.sideTags[index % 4] != WireFace::kSharpSide))
            continue;
        half.sharp = true;
        if (half.twin != kNoIndex)
            m_halfEdges[half.twin].sharp = true;
        ++m_vertices[half.from].sharpCount;
        ++m_vertices[half.to].sharpCount;
    }

    constexpr VertexClass kBySharpCount[] = {VertexClass::Smooth, VertexClass::Dart, VertexClass::Crease,
                                             VertexClass::Corner};
    // A plain border vertex has two sharp edges and becomes a crease. A tagged corner keeps its
    // kind whatever its count.
    for (SubdVertexInfo& vertex : m_vertices) {
        if (vertex.kind != VertexClass::Corner)
            vertex.kind = kBySharpCount[std::min(vertex.sharpCount, 3)];
    }
}

void SubdTopology::CollectRing(int start, bool withinSector, SubdRing& ring) const
{
    const auto cross = [&](int index) {
        return withinSector && m_halfEdges[index].sharp ? kNoIndex : m_halfEdges[index].twin;
    };

    ring.entries.clear();
    int entry = start;
    do {
        ring.entries.push_back(entry);
        // The side before an entry ends at the vertex, so its twin leaves the vertex in the next
        // face.
        entry = cross(Prev(entry));
    } while (entry != kNoIndex && entry != start);
    ring.closed = entry == start;
    if (ring.closed)
        return;

    // An open ring still lacks the faces on the other side of start. If the walk gave s a b, it is
    // turned to b a s, the others are added as b a s c d, and the last reversal gives d c s a b,
    // one unbroken run from end to end.
    std::ranges::reverse(ring.entries);
    for (int twin = cross(start); twin != kNoIndex; twin = cross(Next(twin)))
        ring.entries.push_back(Next(twin));
    std::ranges::reverse(ring.entries);
}

} // namespace zelto
