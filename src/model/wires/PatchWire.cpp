/*
 * Samples each Bezier sub-patch on a square grid and covers it with quads that face both ways.
 * AddGrid writes the edges and faces of a sub-patch by index before AddSamples appends the
 * vertices they refer to. Front normals share the numbers of their vertices; the negated ones for
 * the backs follow only when all sub-patches are done.
 */
#include "model/wires/PatchWire.h"

#include "model/curves/BezierSurface.h"

#include <algorithm>

namespace zelto {

namespace {

void AddSamples(MeshData& mesh, const BezierSurface& surface, int steps)
{
    for (int a = 0; a <= steps; ++a) {
        const double u = static_cast<double>(a) / steps;
        const Cubic3 points = surface.PointsAt(u), slopes = surface.SlopesAt(u);
        for (int c = 0; c <= steps; ++c) {
            const double v = static_cast<double>(c) / steps;
            mesh.vertices.push_back(points.At(v));
            mesh.texCoords.emplace_back(u, v, 0.0);
            // The slope along u times the slope along v, which matches the winding of the front
            // faces in AddGrid.
            mesh.normals.push_back(CrossProduct(slopes.At(v), points.SlopeAt(v)).Normalized());
        }
    }
}

/// The normal of a vertex's back lies `backs` places behind that of its front.
void AddGrid(MeshData& mesh, int first, int steps, int backs)
{
    const int side = steps + 1;
    for (int a = 0; a <= steps; ++a) {
        for (int c = 0; c < steps; ++c) {
            // `here` steps through the grid along u and `across` along v, so one pair of loops
            // makes the edges of both directions. The last round, with `a == steps`, only adds the
            // border edges.
            const int here = first + a + c * side, across = first + c + a * side;
            mesh.edges.push_back({here, here + side});
            mesh.edges.push_back({across, across + 1});
            if (a == steps)
                continue;
            const std::array front{here, here + side, here + side + 1, here + 1};
            // The same quad the other way round: with 2 steps, front 1, 4, 5, 2 becomes back 5, 4,
            // 1, 2.
            const std::array back{front[2], front[1], front[0], front[3]};
            mesh.faces.push_back({.vertices = front, .normals = front, .texCoords = front});
            mesh.faces.push_back({.vertices = back,
                                  .normals = {back[0] + backs, back[1] + backs, back[2] + backs, back[3] + backs},
                                  .texCoords = back});
        }
    }
}

} // namespace

int64_t CountPatchFaces(const PatchNet& net, int steps)
{
    return std::ssize(net.subPatches) * 2 * steps * steps;
}

MeshData MakePatchMesh(const PatchNet& net, int steps, int64_t maxFaces)
{
    MeshData mesh;
    const int count = static_cast<int>(net.subPatches.size());
    if (count == 0 || net.points.empty())
        return mesh;

    // Solves `2 * count * steps * steps <= maxFaces` for the steps: 10 sub-patches and 2,000 faces
    // allow 10.
    steps = std::clamp(steps, 1, static_cast<int>(std::sqrt(maxFaces / (2.0 * count))));
    const int vertices = count * (steps + 1) * (steps + 1);
    mesh.vertices.reserve(vertices);
    mesh.texCoords.reserve(vertices);
    mesh.normals.reserve(2 * vertices);
    mesh.edges.reserve(2 * count * steps * (steps + 1));
    mesh.faces.reserve(2 * count * steps * steps);
    for (const SubPatch& subPatch : net.subPatches) {
        // The size is the number of this sub-patch's first vertex, so it has to be read before the
        // samples are added.
        AddGrid(mesh, static_cast<int>(mesh.vertices.size()), steps, vertices);
        AddSamples(mesh, BezierSurface(subPatch, net.points), steps);
    }
    for (int vertex = 0; vertex < vertices; ++vertex)
        mesh.normals.push_back(-mesh.normals[vertex]);
    return mesh;
}

} // namespace zelto
