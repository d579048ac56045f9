/*
 * Refines a triangle mesh in the parameter plane until the most urgent triangle falls below the
 * threshold or there are more than max_tris. TesselateMesh merges equal vertices, builds edges and
 * triangles on them and lets Refine split whatever the queue puts first. Records stay in their
 * arrays, so indices remain valid; a triangle belongs to the mesh as long as the queue holds it.
 * Subclasses can replace how edges, triangles and vertices are measured.
 */
#include "renderer/nurbs/Tesselator.h"

#include "renderer/support/DebugOutput.h"

#include <chrono>
#include <utility>

namespace vextral {
namespace {

// Priority is compared first, so -1 ranks a retired triangle behind each one of priority 0 or
// more. It stays in the queue and therefore in the result.
constexpr TessMetric kRetiredKey{1, 0, 0, 0, -1};

/// Stands still unless somebody listens to the diagnostics.
class DebugClock {
public:
    using Duration = std::chrono::steady_clock::duration;

    Duration Now() const { return m_runs ? std::chrono::steady_clock::now().time_since_epoch() : Duration{}; }

private:
    bool m_runs = DebugOutputIsActive();
};

long Milliseconds(DebugClock::Duration time)
{
    return long(std::chrono::duration_cast<std::chrono::milliseconds>(time).count());
}

std::tuple<double, double, double> PlaceOf(const TessVertex& vertex)
{
    return {vertex.uvw.x, vertex.uvw.y, vertex.uvw.z};
}

std::pair<int, int> EndsOf(const TessEdge& edge)
{
    return {edge.v0, edge.v1};
}

} // namespace

std::vector<IndexTriple> Tesselator::TesselateMesh(std::span<const TessVertex> vertices,
                                                   std::span<const IndexTriple> triangles)
{
    if (vertices.size() < 3 || triangles.empty())
        return {};
    const DebugClock clock;
    const auto start = clock.Now();
    TakeVertices(vertices);
    std::vector<IndexTriple> sorted;
    for (const IndexTriple& given : triangles) {
        const int a = FindVertex(vertices[given[0]]), b = FindVertex(vertices[given[1]]),
                  c = FindVertex(vertices[given[2]]);
        // Corners that merged into one vertex leave a triangle without area, with an edge from a
        // vertex to itself.
        if (a != b && b != c && c != a)
            sorted.push_back({a, b, c});
    }
    TakeTriangles(sorted);

    const auto refineStart = clock.Now();
    Refine();
    const auto refineEnd = clock.Now();

    std::vector<IndexTriple> result;
    result.reserve(m_splitQueue.GetCount());
    // Runs from the newest triangle to the oldest and turns the winding: corners 0, 1, 2 come out
    // as 0, 2, 1.
    for (int triangle = int(m_triangles.size()) - 1; triangle >= 0; --triangle) {
        if (m_splitQueue.Holds(triangle)) {
            const auto [a, b, c] = TriangleVertices(triangle);
            result.push_back({a, c, b});
        }
    }
    const auto end = clock.Now();
    DebugPrint("Total: %ld, Startup: %ld, Tesselate: %ld, Cleanup: %ld\n", Milliseconds(end - start),
               Milliseconds(refineStart - start), Milliseconds(refineEnd - refineStart), Milliseconds(end - refineEnd));
    return result;
}

TessMetric Tesselator::MeasureEdge(const TessVertex& a, const TessVertex&, const TessVertex& b) const
{
    // Flatness and length are equal for all edges here, so du + dv alone ranks them: an edge from
    // (0, 0) to (0.5, 0.25) counts as 0.75.
    return {0, 0, std::fabs(a.uvw.x - b.uvw.x), std::fabs(a.uvw.y - b.uvw.y), 0};
}

TessMetric Tesselator::TriangleKey(const IndexTriple&, const IndexTriple& edges) const
{
    // A triangle is as urgent as its most urgent edge, so the edges must have been measured
    // before.
    return m_edges[edges[PickSplitEdge(edges)]].metric;
}

void Tesselator::EvaluateVertex(TessVertex& vertex) const
{
    // The base class measures by uvw alone, so position and normal stay as they are.
    vertex.evaluated = true;
}

void Tesselator::EdgeMidpoint(TessEdge& edge) const
{
    edge.mid.uvw = (m_vertices[edge.v0].uvw + m_vertices[edge.v1].uvw) * 0.5;
    EvaluateVertex(edge.mid);
}

void Tesselator::TakeVertices(std::span<const TessVertex> vertices)
{
    m_vertices.assign(vertices.begin(), vertices.end());
    // Of equal ones an evaluated one stays: it may lie on the border with another surface.
    std::ranges::sort(m_vertices, {}, [](const TessVertex& v) { return std::pair(PlaceOf(v), !v.evaluated); });
    // Keeps the first of each run of exactly equal uvw. FindVertex searches in this order, which
    // holds only until AddMidpoint appends the first new vertex.
    m_vertices.erase(std::ranges::unique(m_vertices, {}, PlaceOf).begin(), m_vertices.end());
    for (TessVertex& vertex : m_vertices)
        if (!vertex.evaluated)
            EvaluateVertex(vertex);
}

void Tesselator::TakeTriangles(std::span<const IndexTriple> triangles)
{
    std::vector<std::pair<int, int>> ends;
    for (const IndexTriple& corners : triangles)
        for (int side = 0; side < 3; ++side)
            ends.push_back(std::minmax(corners[side], corners[(side + 1) % 3]));
    // Adding the edges in sorted order lets FindEdge search m_edges by bisection, until splits
    // append more. Triangles 0, 1, 2 and 2, 1, 3 give the edges 0-1, 0-2, 1-2, 1-3 and 2-3, with
    // 1-2 shared.
    std::ranges::sort(ends);
    ends.erase(std::unique(ends.begin(), ends.end()), ends.end());
    for (const auto& [a, b] : ends)
        AddEdge(a, b);
    for (const auto& [a, b, c] : triangles)
        AddToItsEdges(AddTriangle({a, b, c}, {FindEdge(a, b), FindEdge(b, c), FindEdge(c, a)}));
}

int Tesselator::FindVertex(const TessVertex& vertex) const
{
    // The vertex must have been among those given to TakeVertices; otherwise this is merely the
    // place where it would be inserted.
    return int(std::ranges::lower_bound(m_vertices, PlaceOf(vertex), {}, PlaceOf) - m_vertices.begin());
}

int Tesselator::FindEdge(int a, int b) const
{
    const std::pair<int, int> ends = std::minmax(a, b);
    return int(std::ranges::lower_bound(m_edges, ends, {}, EndsOf) - m_edges.begin());
}

void Tesselator::Refine()
{
    const DebugClock clock;
    const auto start = clock.Now();
    DebugClock::Duration splitting{};
    // The count is checked before a split, so the result can exceed the limit: with max_tris at
    // 100, a quadrisection at 100 triangles leaves 103.
    while (m_splitQueue.GetCount() > 0 && m_splitQueue.GetCount() <= max_tris) {
        const int triangle = m_splitQueue.FindFirst();
        // The first triangle is the most urgent, so once it is below the threshold all others are
        // too.
        if (m_triangles[triangle].key < threshold)
            break;
        const auto before = clock.Now();
        // A step that cannot split has to change the queue, or the same triangle would come first
        // again. Quadrisect either retires it or puts its coarser neighbours ahead with a higher
        // priority.
        if (strategy == kQuadrisection)
            Quadrisect(triangle);
        else
            BisectLongest(triangle);
        splitting += clock.Now() - before;
    }
    DebugPrint("Tris: %d, Stack time: %d, Split time: %d, Merge: %d\n", m_splitQueue.GetCount(),
               int(Milliseconds(clock.Now() - start - splitting)), int(Milliseconds(splitting)), 0);
}

/// Halves the longest side, since halving the most bent one leaves fans of ever thinner triangles. Where the triangle
/// beyond has a longer one, that comes first.
void Tesselator::BisectLongest(int triangle)
{
    const IndexTriple& edges = m_triangles[triangle].edge;
    const auto asks = [&](int edge) { return !(m_edges[edge].metric < threshold); };
    // When no side asks by itself, the triangle's own key made it urgent, and then halving any
    // permitted side may help.
    const bool isBentWithin = std::ranges::none_of(edges, asks);
    const auto mayHelp = [&](int edge) { return MaySplit(edge, triangle) && (isBentWithin || asks(edge)); };
    if (std::ranges::none_of(edges, mayHelp))
        return Retire(triangle);

    int side = LongestSide(triangle);
    // Walks on only to a strictly longer side, so it cannot go round in circles. The triangle that
    // started the walk may stay whole this time; it is then still queued and comes up again.
    for (;;) {
        const int edge = m_triangles[triangle].edge[side], beyond = NeighborAcross(edge, triangle);
        const int theirs = beyond == kNoRecord ? side : LongestSide(beyond);
        if (beyond == kNoRecord || !(LengthOf(edge) < LengthOf(m_triangles[beyond].edge[theirs])))
            return SplitEdge(triangle, side);
        triangle = beyond;
        side = theirs;
    }
}

int Tesselator::LongestSide(int triangle) const
{
    const IndexTriple& edges = m_triangles[triangle].edge;
    // Permission is compared before length, so a side that may not be split is picked only if none
    // may.
    const auto rank = [&](int edge) { return std::pair(MaySplit(edge, triangle), LengthOf(edge)); };
    return int(std::ranges::max_element(edges, {}, rank) - edges.begin());
}

double Tesselator::LengthOf(int edge) const
{
    const RtVector step = m_vertices[m_edges[edge].v1].uvw - m_vertices[m_edges[edge].v0].uvw;
    // Scaled lengths serve for comparison only: with a scale of (2, 1, 1), a step of 0.3 in x
    // counts as longer than one of 0.5 in y.
    return RtVector{step.x * scale.x, step.y * scale.y, step.z * scale.z}.Length();
}

int Tesselator::NeighborAcross(int edge, int triangle) const
{
    // A recorded neighbour is gone only where outlines that cross gave the edge more than two triangles.
    const int neighbor = m_edges[edge].OtherTriangle(triangle);
    return neighbor != kNoRecord && m_splitQueue.Holds(neighbor) ? neighbor : kNoRecord;
}

int Tesselator::PickSplitEdge(const IndexTriple& edges) const
{
    const TessMetric &first = m_edges[edges[0]].metric, &second = m_edges[edges[1]].metric,
                     &third = m_edges[edges[2]].metric;
    // Among equals the later edge wins: the first must beat both others, and the second must beat
    // the third.
    return second < first && third < first ? 0 : third < second ? 1 : 2;
}

IndexTriple Tesselator::TriangleVertices(int triangle) const
{
    const TessTriangle& t = m_triangles[triangle];
    // An edge stores its smaller vertex first, so the flip tells which end is the corner. Corners
    // 4, 7, 2 use edge 2-7 backwards, and its v1 gives back 7.
    const auto start = [&](int side) { return t.flip[side] ? m_edges[t.edge[side]].v1 : m_edges[t.edge[side]].v0; };
    return {start(0), start(1), start(2)};
}

int Tesselator::AddMidpoint(int edge)
{
    // The midpoint was evaluated when the edge was made, so it is only copied here.
    m_vertices.push_back(m_edges[edge].mid);
    return int(m_vertices.size()) - 1;
}

int Tesselator::AddEdge(int a, int b, int parent)
{
    TessEdge& edge = m_edges.emplace_back(a, b, parent);
    // The midpoint comes first because MeasureEdge receives it.
    EdgeMidpoint(edge);
    edge.metric = MeasureEdge(m_vertices[a], edge.mid, m_vertices[b]);
    return int(m_edges.size()) - 1;
}

int Tesselator::AddTriangle(const IndexTriple& vertices, const IndexTriple& edges)
{
    const int triangle = int(m_triangles.size());
    const auto [a, b, c] = vertices;
    m_triangles.push_back({edges, {b < a, c < b, a < c}, TriangleKey(vertices, edges)});
    m_splitQueue.Enter(triangle, m_triangles.back().key);
    return triangle;
}

void Tesselator::AddToItsEdges(int triangle)
{
    // Kept apart from AddTriangle so that the caller decides when the edges learn of the triangle;
    // NeighborAcross relies on these entries.
    for (const int edge : m_triangles[triangle].edge)
        m_edges[edge].AddTriangle(triangle);
}

void Tesselator::Rekey(int triangle, const TessMetric& key)
{
    m_triangles[triangle].key = key;
    // Entering again outdates the earlier entry, which FindFirst discards when it reaches the top.
    m_splitQueue.Enter(triangle, key);
}

void Tesselator::Retire(int triangle)
{
    Rekey(triangle, kRetiredKey);
}

void Tesselator::Remove(int triangle)
{
    m_splitQueue.Remove(triangle);
}

} // namespace vextral
