/*
 * Builds a prism from a sampled outline between two heights, with bevelled rims if asked for. The
 * wall comes first, with a fixed number of vertices for each outline point; AddRings then joins
 * the matching vertices of successive points, and AddCaps closes both ends on the wall's own
 * vertices. The order matters, since AddRings takes every vertex in the mesh for one of the wall,
 * while AddCaps may append others. MakeExtrusion turns the finished mesh round if the outline and
 * the heights call for it.
 */
#include "foundation/log/TraceScope.h"
#include "model/curves/SweepWorkList.h"
#include "model/wires/SweepWires.h"

namespace zelto {

namespace {

/// Here and below the normals go with the sense of their faces, so that the whole can be turned round at the end.
void AddPlainWall(MeshData& mesh, const SweepWorkList& outline, double bottom, double top)
{
    // With `top` below `bottom` the faces wind the other way, so the normals are reversed with
    // them.
    const double up = Sign(top - bottom);
    for (int i = 0; i < outline.GetCount(); ++i) {
        const auto& [point, in, out] = outline[i];
        mesh.vertices.insert(mesh.vertices.end(), {{point.x, point.y, bottom}, {point.x, point.y, top}});
        mesh.normals.insert(mesh.normals.end(), {in * up, out * up});

        const int here = 2 * i, next = 2 * ((i + 1) % outline.GetCount());
        mesh.edges.push_back({here, here + 1});
        // Even normals are a point's `in`, odd ones its `out`. The face leaves this point with
        // `out` and reaches the next with `in`, so that a corner between two faces can stay sharp.
        mesh.AddFace(here, next, next + 1, here + 1).normals = {here + 1, next, next, here + 1};
    }
}

void AddBevelledWall(MeshData& mesh, const SweepWorkList& outline, double bottom, double top, double width)
{
    const Vector3 z(0.0, 0.0, 1.0);
    for (int i = 0; i < outline.GetCount(); ++i) {
        const auto& [point, in, out] = outline[i];
        const Vector3 wall = outline.GetBevelPoint(i, width);
        mesh.vertices.insert(mesh.vertices.end(), {point + z * top, wall + z * (top - width), point + z * bottom,
                                                   wall + z * (bottom + width)});
        // Six normals for each point: upper bevel, wall and lower bevel for `in`, then the same
        // for `out`. Only the wall's takes the sign, since both bevels descend by `width`
        // whichever end is higher.
        for (const Vector3& normal : {in, out})
            mesh.normals.insert(mesh.normals.end(),
                                {(normal + z).Normalized(), normal * Sign(top - bottom), (normal - z).Normalized()});

        const int j = (i + 1) % outline.GetCount(), here = 4 * i, next = 4 * j;
        mesh.edges.insert(mesh.edges.end(), {{here, here + 1}, {here + 1, here + 3}, {here + 2, here + 3}});
        // A point's vertices from top to bottom: 0 and 1 bound the upper bevel, 1 and 3 the wall,
        // 3 and 2 the lower bevel.
        constexpr int kDownwards[] = {0, 1, 3, 2};
        for (int band = 0; band < 3; ++band) {
            const int upper = kDownwards[band], lower = kDownwards[band + 1];
            // From point 2 to point 3, the wall (band 1) has the normals 16, an `out`, and 19, an
            // `in`.
            const int start = 6 * i + 3 + band, end = 6 * j + band;
            mesh.AddFace(here + upper, here + lower, next + lower, next + upper).normals = {start, start, end, end};
        }
    }
}

/// Each point of the outline has `stride` vertices; each of them is joined to its fellow of the next point.
void AddRings(MeshData& mesh, int stride)
{
    const int count = static_cast<int>(mesh.vertices.size());
    for (int vertex = stride; vertex < count; ++vertex)
        mesh.edges.push_back({vertex - stride, vertex});
    // Closes each ring from the last point to the first.
    for (int vertex = 0; vertex < stride; ++vertex)
        mesh.edges.push_back({vertex, count - stride + vertex});
}

/// `bottomVertex` and `topVertex` say which of a point's `stride` vertices lie in the caps.
void AddCaps(MeshData& mesh, const SweepWorkList& outline, int stride, int bottomVertex, int topVertex)
{
    const OutlineFill cap = outline.MakeCap();
    const Vector3 bottom(0.0, 0.0, mesh.vertices[bottomVertex].z), top(0.0, 0.0, mesh.vertices[topVertex].z);
    std::vector<int> lower, upper;
    for (int i = 0; i < outline.GetCount(); ++i) {
        lower.push_back(i * stride + bottomVertex);
        upper.push_back(i * stride + topVertex);
    }
    // The fill's points begin with those of the outline, which have their vertices already. Those
    // after them get a new pair, so that an index of the fill works in both lists.
    for (const Vector3& point : std::span(cap.points).subspan(outline.GetCount())) {
        lower.push_back(static_cast<int>(mesh.vertices.size()));
        upper.push_back(lower.back() + 1);
        mesh.vertices.insert(mesh.vertices.end(), {point + bottom, point + top});
    }

    const int up = static_cast<int>(mesh.normals.size()), down = up + 1;
    const Vector3 normal(0.0, 0.0, outline.GetOrientation());
    mesh.normals.insert(mesh.normals.end(), {normal, -normal});
    for (const auto& [a, b, c] : cap.triangles) {
        // The lower cap faces the other way, hence the swapped corners.
        mesh.AddFace(lower[a], lower[c], lower[b]).normals = {down, down, down, -1};
        mesh.AddFace(upper[a], upper[b], upper[c]).normals = {up, up, up, -1};
    }
}

} // namespace

MeshData MakeExtrusion(const SweepSampling& section, double bottom, double top, double bevelWidth)
{
    TraceScope trace(1, "Collect nodes");
    const SweepWorkList outline(section.curve, section.type, section.steps);
    MeshData mesh;
    if (outline.GetCount() < 3)
        return mesh;

    trace.Start("Allocate memory");
    const bool bevelled = bevelWidth > 0.0;
    const int stride = bevelled ? 4 : 2;
    mesh.vertices.reserve(stride * outline.GetCount());
    // Each point has `stride - 1` upright edges and `stride` ring edges: 7 with a bevel, 3
    // without.
    mesh.edges.reserve((2 * stride - 1) * outline.GetCount());
    mesh.faces.reserve((stride + 1) * outline.GetCount());

    trace.Start("Make sides and bevel");
    if (bevelled)
        AddBevelledWall(mesh, outline, bottom, top, bevelWidth);
    else
        AddPlainWall(mesh, outline, bottom, top);
    AddRings(mesh, stride);

    trace.Start("Make top and bottom");
    AddCaps(mesh, outline, stride, bevelled ? 2 : 0, bevelled ? 0 : 1);
    if (!section.smoothing)
        mesh.ComputeNormals();
    // A negative orientation and a top below the bottom each reverse the mesh; together they
    // cancel out.
    if (outline.GetOrientation() * (top - bottom) < 0.0)
        mesh.Flip();
    return mesh;
}

} // namespace zelto
