/*
 * Turns a sampled profile round the Y axis into rings of points joined by quads. SampleProfile
 * gives each point a normal for the piece that arrives and one for the piece that leaves;
 * NormalLayout says where both are stored for each vertex, and LatheMapping gives the texture
 * coordinates, which need one more seam than the vertices. Points, normals and faces all rely on
 * the same numbering, ring by ring with `count` points in each. At the end a closed profile that
 * runs the wrong way has its mesh flipped.
 */
#include "model/curves/SweepWorkList.h"
#include "model/wires/SweepWires.h"

namespace zelto {

namespace {

std::vector<SweepPoint> SampleProfile(const SweepSampling& profile)
{
    const bool hasCorners = profile.type == SplineType::Linear || profile.type == SplineType::Glyph;
    std::vector<SweepPoint> points;
    bool afterStraight = false;
    for (const CurvePiece& piece : profile.curve) {
        // A later piece starts with step 1, since its start is the end of the piece before. The
        // profile so has `steps` points for each piece and one more.
        for (int step = points.empty() ? 0 : 1; step <= profile.steps; ++step) {
            const double t = static_cast<double>(step) / profile.steps;
            const Vector3 normal = RightNormal(piece.TangentAt(t));
            // At step 1 the last point is still the joint. If a straight piece meets it, its
            // outgoing normal becomes that of the new piece, which makes a crease.
            if (step == 1 && hasCorners && (piece.straight || afterStraight))
                points.back().normalOut = normal;
            points.push_back({piece.PointAt(t), normal, normal});
        }
        afterStraight = piece.straight;
    }
    return points;
}

/// Only a profile that ends on the axis, or where it began, encloses anything.
bool IsInsideOut(const std::vector<SweepPoint>& points)
{
    const Vector3 &first = points.front().point, &last = points.back().point;
    if (!first.NearlyEquals(last) && !(NearlyEqual(first.x, 0.0) && NearlyEqual(last.x, 0.0)))
        return false;
    double volume = 0.0;
    for (size_t i = 1; i < points.size(); ++i) {
        const Vector3 &a = points[i - 1].point, &b = points[i].point;
        // Three times the volume of the frustum below the segment, without the factor pi. A
        // cylinder of radius 1 and height 2, drawn upwards, gives (1 + 1 + 1) * 2 = 6; drawn
        // downwards it gives -6.
        volume += (a.x * a.x + a.x * b.x + b.x * b.x) * (b.y - a.y);
    }
    return volume < 0.0;
}

/// Where a vertex has its two normals: side by side, in two blocks, or as one.
struct NormalLayout {
    int stride;
    int outOffset;

    int In(int vertex) const { return vertex * stride; }
    int Out(int vertex) const { return vertex * stride + outOffset; }
};

// Vertex 5 has its normals at 10 and 11 for a linear profile, and at 5 and `vertexCount + 5` for a
// glyph. For the other types both are at 5, which works because SampleProfile leaves them equal.
NormalLayout ChooseLayout(SplineType type, int vertexCount)
{
    if (type == SplineType::Linear)
        return {2, 1};
    return {1, type == SplineType::Glyph ? vertexCount : 0};
}

/// Where POV-Ray's `lathe` has a picture: once round, clockwise seen from above, from the Y axis on.
class LatheMapping {
public:
    LatheMapping(int rings, int pointCount)
        : m_rings(rings), m_pointCount(pointCount), m_seam(static_cast<int>(std::round(rings / 4.0)))
    {
    }

    std::vector<Vector3> MakeTexCoords() const
    {
        std::vector<Vector3> texCoords;
        // One column more than the rings closes the circle, and another doubles the seam.
        texCoords.reserve(static_cast<size_t>(m_rings + 2) * m_pointCount);
        for (int column = 0; column < m_rings + 2; ++column) {
            // With 8 rings the seam is 2: columns 0 to 2 have u = 0.25, 0.125 and 0, column 3
            // starts again at 1, and column 9 is back at 0.25.
            const double u = column <= m_seam ? 0.25 - 1.0 * column / m_rings : 1.25 - (column - 1.0) / m_rings;
            for (int i = 0; i < m_pointCount; ++i)
                texCoords.emplace_back(u, i / (m_pointCount - 1.0), 0.0);
        }
        return texCoords;
    }

    /// For the face between a ring and the next one, from that point on.
    std::array<int32_t, 4> OfFace(int ring, int point) const
    {
        // Faces from the seam on skip the column that ends the picture, so no face spans the jump
        // from 0 to 1.
        const int here = (ring < m_seam ? ring : ring + 1) * m_pointCount + point, next = here + m_pointCount;
        return {here, next, next + 1, here + 1};
    }

private:
    int m_rings, m_pointCount;
    int m_seam; ///< The ring at which the picture begins anew; its points have both ends.
};

} // namespace

MeshData MakeLathe(const SweepSampling& profile)
{
    const std::vector<SweepPoint> points = SampleProfile(profile);
    MeshData mesh;
    if (points.empty())
        return mesh;

    const int count = static_cast<int>(points.size()), rings = profile.rings, total = count * rings;
    const NormalLayout layout = ChooseLayout(profile.type, total);
    const LatheMapping mapping(rings, count);
    mesh.texCoords = mapping.MakeTexCoords();
    mesh.vertices.reserve(total);
    // The highest index in use is the outgoing normal of the last vertex.
    mesh.normals.resize(layout.Out(total - 1) + 1);
    mesh.edges.reserve(2 * total);
    mesh.faces.reserve(total);
    for (int ring = 0; ring < rings; ++ring) {
        const double angle = 2.0 * kPi * ring / rings, cosine = std::cos(angle), sine = std::sin(angle);
        for (int i = 0; i < count; ++i) {
            // The remainder joins the last ring to the first.
            const int here = ring * count + i, next = (here + count) % total;
            mesh.vertices.push_back(OnLathe(points[i].point, cosine, sine));
            mesh.normals[layout.In(here)] = OnLathe(points[i].normalIn, cosine, sine);
            mesh.normals[layout.Out(here)] = OnLathe(points[i].normalOut, cosine, sine);
            mesh.edges.push_back({next, here});
            if (i + 1 == count)
                continue;
            mesh.edges.push_back({here, here + 1});
            WireFace& face = mesh.AddFace(here, next, next + 1, here + 1);
            // The segment leaves point `i` and arrives at `i + 1`, so it takes the outgoing normal
            // of the one and the incoming normal of the other.
            face.normals = {layout.Out(here), layout.Out(next), layout.In(next + 1), layout.In(here + 1)};
            face.texCoords = mapping.OfFace(ring, i);
        }
    }
    if (!profile.smoothing)
        mesh.ComputeNormals();
    if (IsInsideOut(points))
        mesh.Flip();
    return mesh;
}

} // namespace zelto
