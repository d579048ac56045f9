/*
 * Makes the meshes of the basic solids and the helpers they share for circles, rings and bounds.
 * Round closed shapes go through MakeGlobe, which asks a callback for each point and joins the
 * rows; cones and discs are put together from ConeEnd rings, which shrink to a single vertex when
 * the radius vanishes. In both cases BandCorners turns a quad that touches such a point into a
 * triangle, marked by -1 as its fourth corner. Faces wind counter-clockwise seen from outside, and
 * normals are indexed apart from the vertices, so flat faces can share one.
 */
#include "model/wires/Shapes.h"

#include <algorithm>
#include <functional>

namespace zelto {

namespace {

// Radii and lengths below this count as zero, which avoids faces without area and directions
// without length.
constexpr double kSmallest = 1e-6;
constexpr Vector3 kUp{0.0, 0.0, 1.0};

using Corners = std::array<int32_t, 4>;

struct SurfacePoint {
    Vector3 position;
    Vector3 normal;
};

void AddFace(MeshData& mesh, const Corners& vertices, const Corners& normals)
{
    mesh.AddFace(vertices[0], vertices[1], vertices[2], vertices[3]).normals = normals;
}

void AddFlatFace(MeshData& mesh, const Corners& vertices, int normal)
{
    // A triangle must have -1 as its fourth normal too.
    AddFace(mesh, vertices, {normal, normal, normal, vertices[3] < 0 ? -1 : normal});
}

/// The quad (lower, lower next, upper next, upper) without the corner that falls together with its neighbour.
Corners BandCorners(const Corners& quad, bool lowerIsPoint, bool upperIsPoint)
{
    // With a point below, corners 0 and 1 are the same and 1 is dropped; with a point above, 2 and
    // 3 are the same and 3 is dropped.
    if (lowerIsPoint)
        return {quad[0], quad[2], quad[3], -1};
    return upperIsPoint ? Corners{quad[0], quad[1], quad[2], -1} : quad;
}

/// Cosine (x) and sine (y) of the latitude of a row, from 0 at the south pole to `rows` at the north pole.
Vector3 Latitude(int row, int rows)
{
    // Half a circle in `rows` steps: row 0 gives (0, -1), the middle row (1, 0) and the last (0,
    // 1).
    const Vector3 fromSouth = CirclePoint(row, 2 * rows);
    return {fromSouth.y, -fromSouth.x, 0.0};
}

Vector3 SpherePoint(int row, int rows, int column, int columns)
{
    const Vector3 latitude = Latitude(row, rows);
    return CirclePoint(column, columns) * latitude.x + kUp * latitude.y;
}

/// A closed surface of two poles, in the rows 0 and `rows`, and parallels of `columns` points between them.
/// The faces come row by row.
MeshData MakeGlobe(int rows, int columns, const std::function<SurfacePoint(int row, int column)>& surface)
{
    MeshData mesh;
    for (int row = 0; row <= rows; ++row) {
        // A pole is one vertex, whatever the number of columns.
        for (int column = 0; column < (row == 0 || row == rows ? 1 : columns); ++column) {
            const SurfacePoint point = surface(row, column);
            mesh.vertices.push_back(point.position);
            mesh.normals.push_back(point.normal);
        }
    }

    // With 4 rows and 8 columns the south pole is 0, the parallels start at 1, 9 and 17, and the
    // north pole is 25. The remainder leads the last column back to the first.
    const auto vertex = [&](int row, int column) {
        return row == 0 ? 0 : 1 + (row - 1) * columns + (row == rows ? 0 : column % columns);
    };
    for (int row = 0; row < rows; ++row) {
        for (int column = 0; column < columns; ++column) {
            const Corners quad{vertex(row, column), vertex(row, column + 1), vertex(row + 1, column + 1),
                               vertex(row + 1, column)};
            const Corners corners = BandCorners(quad, row == 0, row + 1 == rows);
            // Each vertex has one normal of the same number, so the corners serve for both.
            AddFace(mesh, corners, corners);
            mesh.edges.push_back({quad[0], quad[3]});
        }
        if (row > 0)
            AddRingEdges(mesh, vertex(row, 0), columns);
    }
    return mesh;
}

// The power is taken of the absolute value, since `std::pow` gives no number for a negative base
// with a fractional exponent.
double SignedPower(double value, double exponent)
{
    return Sign(value) * std::pow(std::abs(value), exponent);
}

/// A factor of a superquadric's normal. On a plane of symmetry the normal lies in that plane, also along a ridge.
double NormalPower(double value, double exponent)
{
    // CirclePoint makes tiny values exactly 0, so this test finds them. Otherwise an exponent
    // above 2 would raise them to a negative power, and this component would outweigh the others.
    if (value == 0.0)
        return 0.0;
    return SignedPower(value, 2.0 - exponent);
}

/// One end of a cone: a ring with its centre, or an apex.
struct ConeEnd {
    int first = 0;
    int count = 1;

    bool IsApex() const { return count == 1; }
    // An apex returns its only vertex for every index, so callers can build the same quads for
    // both kinds of end.
    int At(int index) const { return first + index % count; }
};

ConeEnd AddConeEnd(MeshData& mesh, int n, double radius, double z)
{
    // The size has to be read before the vertices are added; it is the number of the first one.
    const ConeEnd end{static_cast<int>(mesh.vertices.size()), radius < kSmallest ? 1 : n};
    for (int index = 0; index < end.count; ++index)
        mesh.vertices.push_back((end.IsApex() ? Vector3() : CirclePoint(index, n) * radius) + kUp * z);
    if (!end.IsApex())
        AddRingEdges(mesh, end.first, n);
    return end;
}

void AddCap(MeshData& mesh, const ConeEnd& end, int normal)
{
    if (end.IsApex())
        return;
    const int centre = static_cast<int>(mesh.vertices.size());
    mesh.vertices.push_back(kUp * mesh.vertices[end.first].z);
    for (int index = 0; index < end.count; ++index) {
        // From the centre round the ring is counter-clockwise seen from above, so a cap whose
        // normal points down is flipped.
        AddFlatFace(mesh, {centre, end.At(index), end.At(index + 1), -1}, normal);
        if (mesh.normals[normal].z < 0)
            FlipFace(mesh.faces.back());
    }
}

} // namespace

Vector3 CirclePoint(int index, int count)
{
    // The cosine of a right angle comes out near 6e-17. Exact zeros keep points on the axes and
    // let NormalPower recognise planes of symmetry.
    const auto snapped = [](double value) { return std::abs(value) < 1e-12 ? 0.0 : value; };
    const double angle = 2.0 * kPi * index / count;
    return {snapped(std::cos(angle)), snapped(std::sin(angle)), 0.0};
}

// Grows the box by a ring in the plane z = `height`, moved by `placement`, with a tube of the
// given thickness round it. Each axis is solved directly, without sampling the ring: unplaced,
// radius 2 and thickness 0.5 reach 2.5 along x and y, but 0.5 along z.
void WidenByRing(Vector3& min, Vector3& max, const Matrix4& placement, double height, double radius, double thickness)
{
    const Vector3 x = placement.Row(0), y = placement.Row(1), z = placement.Row(2);
    Vector3 reach;
    for (int axis = 0; axis < 3; ++axis)
        reach[axis] = std::abs(radius) * std::hypot(x[axis], y[axis]) +
                      std::abs(thickness) * std::hypot(x[axis], y[axis], z[axis]);
    const Vector3 centre = Vector3(0, 0, height) * placement;
    min = ComponentMin(min, centre - reach);
    max = ComponentMax(max, centre + reach);
}

void AddLine(MeshData& mesh, const Vector3& from, const Vector3& to)
{
    const int first = static_cast<int>(mesh.vertices.size());
    mesh.vertices.insert(mesh.vertices.end(), {from, to});
    mesh.edges.push_back({first, first + 1});
}

void AddRingEdges(MeshData& mesh, int first, int count)
{
    for (int index = 0; index < count; ++index)
        mesh.edges.push_back({first + index, first + (index + 1) % count});
}

MeshData MakeBoxOutline()
{
    MeshData mesh;
    // The bits of a corner's number choose its side on x, y and z. An edge is added only from the
    // end whose bit is clear, so each of the 12 comes once.
    for (int corner = 0; corner < 8; ++corner) {
        mesh.vertices.emplace_back(corner & 1 ? 1.0 : -1.0, corner & 2 ? 1.0 : -1.0, corner & 4 ? 1.0 : -1.0);
        for (int axisBit : {1, 2, 4}) {
            if (!(corner & axisBit))
                mesh.edges.push_back({corner, corner | axisBit});
        }
    }
    return mesh;
}

MeshData MakeCube()
{
    // In the order of the normals below, since a side's number is also that of its normal.
    constexpr Corners kSides[] = {{0, 2, 3, 1}, {4, 5, 7, 6}, {0, 1, 5, 4}, {2, 6, 7, 3}, {0, 4, 6, 2}, {1, 3, 7, 5}};
    MeshData mesh = MakeBoxOutline();
    mesh.normals = {{0, 0, -1}, {0, 0, 1}, {0, -1, 0}, {0, 1, 0}, {-1, 0, 0}, {1, 0, 0}};
    for (int side = 0; side < 6; ++side)
        AddFlatFace(mesh, kSides[side], side);
    return mesh;
}

// A capsule without length gives the sphere; the texture coordinates are added afterwards. They
// have a column more than the vertices, because the seam needs both u = 0 and u = 1, and a full
// row at each pole.
MeshData MakeSphere(int n)
{
    const int columns = 2 * n;
    MeshData mesh = MakeCapsule(n, {}, {}, 1.0);
    for (int row = 0; row <= n; ++row) {
        for (int column = 0; column <= columns; ++column)
            mesh.texCoords.emplace_back(static_cast<double>(column) / columns, static_cast<double>(row) / n, 0.0);
    }
    for (int row = 0; row < n; ++row) {
        for (int column = 0; column < columns; ++column) {
            const int lower = row * (columns + 1) + column;
            const int upper = lower + columns + 1;
            // Relies on MakeGlobe adding faces row by row, and drops the same corner as it does.
            // With n = 4, the face in row 1 and column 2 has `lower` 11 and `upper` 20.
            mesh.faces[row * columns + column].texCoords =
                BandCorners({lower, lower + 1, upper + 1, upper}, row == 0, row + 1 == n);
        }
    }
    return mesh;
}

// Position and normal have the same form and differ only in the power applied to the sines and
// cosines. With both exponents 1 either power returns its value unchanged, which gives the unit
// sphere.
MeshData MakeSuperQuad(int n, double northSouth, double eastWest)
{
    return MakeGlobe(n, 2 * n, [&](int row, int column) {
        const Vector3 latitude = Latitude(row, n);
        const Vector3 longitude = CirclePoint(column, 2 * n);
        const auto point = [&](double (*power)(double, double)) {
            const double across = power(latitude.x, northSouth);
            return Vector3(across * power(longitude.x, eastWest), across * power(longitude.y, eastWest),
                           power(latitude.y, northSouth));
        };
        return SurfacePoint{point(SignedPower), point(NormalPower).Normalized()};
    });
}

// A sphere cut at its equator, with one half round `start`, the other round `end`, and the band
// between them as the tube. If the ends coincide there is no direction to follow, and a plain
// sphere is made.
MeshData MakeCapsule(int n, const Vector3& start, const Vector3& end, double radius)
{
    if ((end - start).Length() < kSmallest) {
        return MakeGlobe(n, 2 * n, [&](int row, int column) {
            const Vector3 normal = SpherePoint(row, n, column, 2 * n);
            return SurfacePoint{start + normal * radius, normal};
        });
    }

    const Vector3 along = (end - start).Normalized();
    // Near the vertical the cross product with `kUp` would vanish, so the Y axis takes its place.
    const Vector3 across = CrossProduct(std::abs(along.z) < 0.9 ? kUp : Vector3(0, 1, 0), along).Normalized();
    const int half = n / 2; // the equator stands twice, once at each end
    return MakeGlobe(2 * half + 1, 2 * n, [&](int row, int column) {
        // With n = 8 there are rows 0 to 9, and rows 4 and 5 both lie on the equator, one at each
        // end.
        const Vector3 local = SpherePoint(row <= half ? row : row - 1, 2 * half, column, 2 * n);
        // These three directions form a right-handed frame, so the faces still wind outwards after
        // the turn.
        const Vector3 normal = across * local.x + CrossProduct(along, across) * local.y + along * local.z;
        return SurfacePoint{(row <= half ? start : end) + normal * radius, normal};
    });
}

MeshData MakeCone(int n, double lowerRadius, double upperRadius)
{
    MeshData mesh;
    const ConeEnd lower = AddConeEnd(mesh, n, lowerRadius, 0.0);
    const ConeEnd upper = AddConeEnd(mesh, n, upperRadius, 1.0);
    // With both radii zero only the line between the two points remains.
    if (lower.IsApex() && upper.IsApex()) {
        mesh.edges.push_back({lower.first, upper.first});
        return mesh;
    }

    for (int index = 0; index < n; ++index) {
        const int next = (index + 1) % n;
        // Rising by the difference of the radii puts the normal at a right angle to the slope:
        // radii 1 and 0 give equal parts outwards and upwards.
        mesh.normals.push_back((CirclePoint(index, n) + kUp * (lowerRadius - upperRadius)).Normalized());
        mesh.edges.push_back({lower.At(index), upper.At(index)});
        const Corners quad{lower.At(index), lower.At(next), upper.At(next), upper.At(index)};
        AddFace(mesh, BandCorners(quad, lower.IsApex(), upper.IsApex()),
                BandCorners({index, next, next, index}, lower.IsApex(), upper.IsApex()));
    }
    // They follow the `n` normals of the side, hence the numbers `n` and `n + 1` for the caps.
    mesh.normals.insert(mesh.normals.end(), {-kUp, kUp});
    AddCap(mesh, lower, n);
    AddCap(mesh, upper, n + 1);
    return mesh;
}

MeshData MakeTorus(int n, double majorRadius, double minorRadius)
{
    MeshData mesh;
    const int rings = 2 * n;
    // Both directions wrap round, so the last ring joins the first. The faces may name vertices
    // that later rounds add.
    const auto vertex = [&](int ring, int index) { return ring % rings * n + index % n; };
    for (int ring = 0; ring < rings; ++ring) {
        const Vector3 outwards = CirclePoint(ring, rings);
        for (int index = 0; index < n; ++index) {
            const Vector3 aroundTube = CirclePoint(index, n);
            const Vector3 normal = outwards * aroundTube.x + kUp * aroundTube.y;
            mesh.vertices.push_back(outwards * majorRadius + normal * minorRadius);
            mesh.normals.push_back(normal);

            const Corners quad{vertex(ring, index), vertex(ring + 1, index), vertex(ring + 1, index + 1),
                               vertex(ring, index + 1)};
            AddFace(mesh, quad, quad);
            mesh.edges.push_back({quad[0], quad[1]});
        }
        AddRingEdges(mesh, vertex(ring, 0), n);
    }
    return mesh;
}

MeshData MakePlane()
{
    MeshData mesh;
    mesh.vertices = {{-1, -1, 0}, {-1, 1, 0}, {1, 1, 0}, {1, -1, 0}};
    mesh.normals = {kUp};
    AddRingEdges(mesh, 0, 4);
    mesh.edges.insert(mesh.edges.end(), {{0, 2}, {1, 3}});
    // The vertices run clockwise seen from above, so the face takes them backwards to face up.
    AddFlatFace(mesh, {0, 3, 2, 1}, 0);
    return mesh;
}

MeshData MakeDisc(int n, double holeRadius)
{
    MeshData mesh;
    mesh.normals = {kUp, -kUp};
    const ConeEnd rim = AddConeEnd(mesh, n, 1.0, 0.0);
    // A hole of no size becomes the centre, and the quads below become triangles.
    const ConeEnd hole = AddConeEnd(mesh, n, holeRadius, 0.0);
    // Both sides use the same vertices. The spokes are added with the upper side only, so that
    // none comes twice, and the lower faces are flipped to match their normal.
    for (int normal : {0, 1}) {
        for (int index = 0; index < n; ++index) {
            const Corners quad{rim.At(index), rim.At(index + 1), hole.At(index + 1), hole.At(index)};
            AddFlatFace(mesh, BandCorners(quad, false, hole.IsApex()), normal);
            if (normal == 0)
                mesh.edges.push_back({rim.At(index), hole.At(index)});
            else
                FlipFace(mesh.faces.back());
        }
    }
    return mesh;
}

} // namespace zelto
