#pragma once

#include "renderer/nurbs/SplitQueue.h"

#include <deque>
#include <span>
#include <vector>

namespace vextral {

/// Refines a triangulation of a surface's parameter plane: it splits the most urgent triangle until none reaches the
/// threshold or the budget is spent. A subclass knows the surface. One object serves one tesselation.
class Tesselator {
public:
    static constexpr int kQuadrisection = 1;

    virtual ~Tesselator() = default;

    /// The refined triangles, the newest first and wound the other way, as places in Vertices(). Vertices with equal
    /// `uvw`, which must be finite, become one; a triangle that collapses thereby is dropped.
    std::vector<IndexTriple> TesselateMesh(std::span<const TessVertex> vertices,
                                           std::span<const IndexTriple> triangles);
    const std::vector<TessVertex>& Vertices() const { return m_vertices; }

    TessMetric threshold{0.9396926207859084, 0.1, 1e10, 1e10, 0}; ///< 20 degrees
    int max_tris = 2048;                                          ///< the last step may exceed it by three
    int strategy = 0;                                             ///< any but kQuadrisection bisects edges
    bool split_boundary = false;
    bool straight_boundary = false; ///< quadrisection then splits it along its chords
    RtVector scale{1, 1, 1};        ///< bisection makes triangles that are round when `uvw` is scaled so

protected:
    virtual TessMetric MeasureEdge(const TessVertex& a, const TessVertex& mid, const TessVertex& b) const;
    /// Unless overridden, the metric of the most urgent edge.
    virtual TessMetric TriangleKey(const IndexTriple& vertices, const IndexTriple& edges) const;
    /// Fills position and normal from `uvw`, and sets `evaluated`.
    virtual void EvaluateVertex(TessVertex& vertex) const;
    virtual void EdgeMidpoint(TessEdge& edge) const;

private:
    void TakeVertices(std::span<const TessVertex> vertices);
    void TakeTriangles(std::span<const IndexTriple> triangles);
    int FindVertex(const TessVertex& vertex) const;
    int FindEdge(int a, int b) const;
    void Refine();
    void BisectLongest(int triangle);
    /// Among those that may be split.
    int LongestSide(int triangle) const;
    /// When scaled.
    double LengthOf(int edge) const;
    /// Of the triangle.
    bool MaySplit(int edge, int triangle) const
    {
        return split_boundary || NeighborAcross(edge, triangle) != kNoRecord;
    }
    int NeighborAcross(int edge, int triangle) const;
    int PickSplitEdge(const IndexTriple& edges) const;

    // Bisection.cpp
    void SplitEdge(int triangle, int side);
    void SplitAtVertex(int triangle, int side, int middle, int firstHalf, int secondHalf);

    // Quadrisection.cpp
    void Quadrisect(int triangle);
    bool CloseLevels(int triangle);
    int CoarserNeighbor(const TessEdge& edge) const;
    std::array<int, 2> Halves(int edge, int from, int to);

    IndexTriple TriangleVertices(int triangle) const;
    int AddMidpoint(int edge);
    int AddEdge(int a, int b, int parent = kNoRecord);
    /// Enters it into the queue. Its edges don't learn of it.
    int AddTriangle(const IndexTriple& vertices, const IndexTriple& edges);
    void AddToItsEdges(int triangle);
    void Rekey(int triangle, const TessMetric& key);
    /// The triangle stays in the mesh, but is never chosen again.
    void Retire(int triangle);
    /// The triangle has been split, and leaves the mesh.
    void Remove(int triangle);

    std::vector<TessVertex> m_vertices;   ///< those given, sorted; then the midpoints
    std::deque<TessEdge> m_edges;         ///< likewise
    std::deque<TessTriangle> m_triangles; ///< all that were ever made
    SplitQueue m_splitQueue;
};

} // namespace vextral
