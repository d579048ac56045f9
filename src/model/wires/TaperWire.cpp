/*
 * Builds the solid that a section makes when it is swept along the lines of a cone with its apex
 * at height 0. MakeStrips cuts the section's curve into strips, each between two rays.
 * TaperBuilder lays each strip between two heights, as a quad or, at the apex, as a triangle, and
 * then adds the caps. Faces are first wound as the section happens to run, and MakeTaper flips the
 * whole mesh at the end if that left it inside out.
 */
#include "foundation/mesh/EdgeList.h"
#include "foundation/mesh/PointList.h"
#include "model/curves/SweepWorkList.h"
#include "model/wires/SweepWires.h"
#include "model/wires/Wire.h"

namespace zelto {

namespace {

/// A line of the cone: through a point of the section.
struct Ray {
    Vector3 point;
    Vector3 normal;
    double u;
    bool hasEdge; ///< The wire shows it.
};

// The curve's tangent and the line from the apex through the point both lie in the wall, so their
// cross product is perpendicular to it. Which side it points to depends on how the section runs;
// AddStrip and the final flip settle that.
Ray RayAt(const CurvePiece& piece, double t, double u, bool hasEdge)
{
    const Vector3 point = piece.PointAt(t);
    return {point, CrossProduct(piece.TangentAt(t), OnCone(point, 1.0)).Normalized(), u, hasEdge};
}

/// The two sides of each strip of the wall.
std::vector<std::pair<Ray, Ray>> MakeStrips(const SweepSampling& section)
{
    const bool isGlyph = section.type == SplineType::Glyph, isLinear = section.type == SplineType::Linear;
    SectionCurve curve = section.curve;
    // Empty pieces must go first, because the last strip of a glyph's piece ends at the start of
    // the piece after it.
    if (isGlyph)
        std::erase_if(curve, [](const CurvePiece& piece) { return piece.IsEmpty(); });

    const int pieces = static_cast<int>(curve.size()), steps = section.steps;
    // Strips that are skipped below still count, so u follows the curve's parameter: with 4 pieces
    // of 2 steps, step 1 of piece 1 runs from 3/8 to 4/8.
    const double total = static_cast<double>(pieces) * steps;
    std::vector<std::pair<Ray, Ray>> strips;
    for (int i = 0; i < pieces; ++i) {
        for (int step = 0; step < steps; ++step) {
            const int place = i * steps + step;
            const bool isFirst = step == 0, isLast = step + 1 == steps;
            const Ray from = RayAt(curve[i], static_cast<double>(step) / steps, place / total, isFirst || !isLinear);
            // Taking the next piece's start, and the first piece's after the last, closes a
            // glyph's outline even where the pieces' own ends don't meet.
            const Ray to = isGlyph && isLast
                               ? RayAt(curve[(i + 1) % pieces], 0.0, (place + 1) / total, true)
                               : RayAt(curve[i], (step + 1.0) / steps, (place + 1) / total, isLast || !isLinear);
            if (!from.point.NearlyEquals(to.point))
                strips.emplace_back(from, to);
        }
    }
    return strips;
}

/// Lays a picture over a whole cap, undistorted and to be read from outside.
class CapMapping {
public:
    CapMapping(std::span<const Vector3> points, bool isSeenFromBelow) : m_side(isSeenFromBelow ? -1.0 : 1.0)
    {
        Vector3 min, max;
        ResetBounds(min, max);
        for (const Vector3& point : points) {
            min = ComponentMin(min, point);
            max = ComponentMax(max, point);
        }
        m_middle = (min + max) / 2.0;
        // One size for both axes keeps the proportions: on a section 4 wide and 2 high, x runs
        // from 0 to 1 but y only from 0.25 to 0.75.
        m_size = std::max(max.x - min.x, max.y - min.y);
    }

    Vector3 operator()(const Vector3& point) const
    {
        const Vector3 place = (point - m_middle) / m_size;
        return {0.5 + place.x * m_side, 0.5 + place.y, 0.0};
    }

private:
    Vector3 m_middle;
    double m_size = 1.0;
    double m_side;
};

/// Collects faces whose equal points, normals and texture coordinates share an index.
class TaperBuilder {
public:
    explicit TaperBuilder(bool smooth) : m_smooth(smooth) {}

    void AddStrip(const Ray& from, const Ray& to, double bottom, double top)
    {
        // Positive where the strip widens towards `top`, negative where it narrows: 1 from 0 to 2,
        // but -1 from -2 to 0. The winding of the corners below turns over in the same way, so
        // normals and faces stay in step.
        const double side = Sign(top * top - bottom * bottom);
        const auto corner = [&](const Ray& ray, double z) {
            // The rays meet at the apex, so its one corner takes the u midway between them: 0.25
            // and 0.5 give 0.375.
            const double u = z == 0.0 ? (from.u + to.u) / 2.0 : ray.u;
            return Corner{OnCone(ray.point, z), ray.normal * side, Vector3(u, z == top ? 1.0 : 0.0, 0.0), ray.hasEdge};
        };
        if (bottom == 0.0)
            AddFace({corner(to, bottom), corner(to, top), corner(from, top)}, true);
        else if (top == 0.0)
            AddFace({corner(from, top), corner(from, bottom), corner(to, bottom)}, true);
        else
            AddFace({corner(from, top), corner(from, bottom), corner(to, bottom), corner(to, top)}, true);
    }

    void AddCap(const OutlineFill& fill, double z, const Vector3& normal, bool isSeenFromBelow)
    {
        const CapMapping mapping(fill.points, isSeenFromBelow);
        const auto at = [&](int index) {
            return Corner{OnCone(fill.points[index], z), normal, mapping(fill.points[index])};
        };
        for (const auto& [a, b, c] : fill.triangles)
            AddFace({at(a), at(b), at(c)}, false);
    }

    MeshData Finish()
    {
        m_mesh.vertices = m_vertices.Detach();
        m_mesh.normals = m_normals.Detach();
        m_mesh.texCoords = m_texCoords.Detach();
        m_mesh.edges = m_edges.GetAll();
        return std::move(m_mesh);
    }

private:
    struct Corner {
        Vector3 point, normal, texCoord;
        bool hasEdge = true; ///< With the other corner on its ray.
    };

    void AddFace(std::initializer_list<Corner> list, bool isWall)
    {
        const std::span corners(list);
        const int count = static_cast<int>(corners.size());
        // Taken at corner 1 towards its two neighbours, so it follows the winding and serves
        // triangles and quads alike.
        const Vector3 flat =
            CrossProduct(corners[2].point - corners[1].point, corners[0].point - corners[1].point).Normalized();
        WireFace& face = m_mesh.faces.emplace_back();
        for (int i = 0; i < count; ++i) {
            face.vertices[i] = m_vertices.Add(corners[i].point);
            face.normals[i] = m_normals.Add(m_smooth || !isWall ? corners[i].normal : flat);
            face.texCoords[i] = m_texCoords.Add(corners[i].texCoord);
        }
        // Caps add no edges: the wall has already drawn their outline, and the lines between their
        // triangles would clutter the wire.
        for (int i = 0; isWall && i < count; ++i) {
            const int from = face.vertices[i], to = face.vertices[(i + 1) % count];
            const bool isOnRay = corners[i].texCoord.x == corners[(i + 1) % count].texCoord.x;
            // Neighbouring strips share a ray, whose edge would otherwise be added twice.
            if (from != to && (corners[i].hasEdge || !isOnRay) && !m_edges.Find(from, to))
                m_edges.Add(from, to);
        }
    }

    bool m_smooth;
    PointList m_vertices, m_normals, m_texCoords;
    EdgeList m_edges;
    MeshData m_mesh;
};

} // namespace

MeshData MakeTaper(const SweepSampling& section, double bottom, double top)
{
    const auto strips = MakeStrips(section);
    if (bottom == top || strips.size() < 3)
        return {};

    TaperBuilder builder(section.smoothing && section.type != SplineType::Linear);
    for (const auto& [low, high] : SplitAtApex(bottom, top)) {
        for (const auto& [from, to] : strips)
            builder.AddStrip(from, to, low, high);
    }

    // On a closed section each strip ends where the next begins, so the first points alone give
    // the outline.
    SweepWorkList outline;
    for (const auto& strip : strips)
        outline.AddPoint(strip.first.point);
    const Vector3 up(0.0, 0.0, outline.GetOrientation());
    OutlineFill cap = outline.MakeCap();
    if (top != 0.0)
        builder.AddCap(cap, top, up, top < bottom);
    // Both caps use the same triangles. Turning them over has to wait until the top cap is added.
    for (auto& [a, b, c] : cap.triangles)
        std::swap(b, c);
    if (bottom != 0.0)
        builder.AddCap(cap, bottom, -up, top > bottom);

    MeshData mesh = builder.Finish();
    // One reversal, a section that runs the other way or a top below the bottom, turns the mesh
    // inside out; two cancel each other.
    if (up.z * (top - bottom) < 0.0)
        mesh.Flip();
    return mesh;
}

} // namespace zelto
