// The rows of the table of shapes that are made of triangles.

#include "renderer/math/Constants.h"
#include "renderer/math/RtVector.h"
#include "renderer/shapes/ShapeCases.h"

#include <sstream>

namespace vextral::test {
namespace {

using enum ShapeCase::Form;

struct Mesh {
    void Add(const RtVector& p) { points.insert(points.end(), {p.x, p.y, p.z}); }
    int Count() const { return int(points.size() / 3); }
    int Faces() const { return int(faces.size() / 3); }

    /// As a mesh2.
    std::string Pov() const
    {
        std::ostringstream out;
        const auto list = [&](const char* name, const auto& numbers) {
            out << name << " { " << numbers.size() / 3;
            for (size_t i = 0; i < numbers.size(); i += 3)
                out << ", <" << numbers[i] << ", " << numbers[i + 1] << ", " << numbers[i + 2] << '>';
            out << " }\n";
        };
        list("mesh2 { vertex_vectors", points);
        if (!normals.empty())
            list("normal_vectors", normals);
        list("face_indices", faces);
        return out.str() + "inside_vector <0.3, 1, 0.2> }";
    }

    std::vector<double> points{}, normals{};
    std::vector<int> faces{};
};

/// Cells that are split as a height field's are.
Mesh Grid(int width, int length, const std::function<RtVector(int column, int row)>& at)
{
    Mesh mesh;
    for (int i = 0; i < width * length; ++i) {
        mesh.Add(at(i % width, i / width));
        if (i % width < width - 1 && i / width < length - 1)
            mesh.faces.insert(mesh.faces.end(), {i, i + width, i + 1, i + 1, i + width, i + width + 1});
    }
    return mesh;
}

const Mesh kOctahedron{.points = {1.6, 0, 0, -1.6, 0, 0, 0, 1.6, 0, 0, -1.6, 0, 0, 0, 1.6, 0, 0, -1.6},
                       .faces = {0, 2, 4, 2, 1, 4, 1, 3, 4, 3, 0, 4, 2, 0, 5, 1, 2, 5, 3, 1, 5, 0, 3, 5}};

VxHandle CreateBag(VxHandle scene, Mesh mesh, double k)
{
    return CreateTriBag(scene, mesh.Count(), Times(k, mesh.points).data(),
                        mesh.normals.empty() ? nullptr : mesh.normals.data(), mesh.Faces(), mesh.faces.data(), 1);
}

ShapeCase Ring()
{
    const Mesh ring = Grid(13, 8, [](int column, int row) {
        const double u = column % 12 * kPi / 6, v = row % 7 * kPi / 3.5, reach = 1 + 0.5 * std::cos(v);
        return RtVector{reach * std::cos(u), reach * std::sin(u), -0.5 * std::sin(v)};
    });
    return {"bag", Polygons, [=](VxHandle s, double k) { return CreateBag(s, ring, k); }, ring.Pov(), true};
}

/// Smoothing must find the normals that POV-Ray is given.
ShapeCase SmoothedBag()
{
    const auto direction = [](int column, int row) {
        const double u = column % 24 * kPi / 12, v = row % 12 * kPi / 6;
        return RtVector{std::cos(v) * std::cos(u), std::cos(v) * std::sin(u), -std::sin(v)};
    };
    const Mesh ring =
        Grid(25, 13, [&](int column, int row) { return direction(column, 0) + direction(column, row) * 0.5; });
    Mesh given = ring;
    given.normals = Grid(25, 13, direction).points;
    return {"smoothed_bag", Sheet, [=](VxHandle s, double k) { return SmoothTriBag(s, CreateBag(s, ring, k), 60); },
            given.Pov()};
}

ShapeCase BoxMinusBag()
{
    const auto create = [](VxHandle s, double k) {
        return CreateCSG(s, CSG_DIFFERENCE, CreateBox(s, -k, -k, -k, k, k, k), CreateBag(s, kOctahedron, k));
    };
    return {"box_minus_bag", Solid, create, "difference { box { -1, 1 } " + kOctahedron.Pov() + " }", true};
}

ShapeCase LoopSurface()
{
    // On an octahedron the neighbours cancel: 5/8 of a corner stay, and 3/8 of each end of an edge.
    Mesh refined;
    for (int face = 0; face < 8; ++face) {
        const auto corner = [&](int i) {
            const double* p = &kOctahedron.points[3 * kOctahedron.faces[3 * face + i % 3]];
            return RtVector{p[0], p[1], p[2]};
        };
        const int first = refined.Count();
        for (int i = 0; i < 3; ++i) {
            refined.Add(corner(i) * 0.625);
            refined.Add((corner(i) + corner(i + 1)) * 0.375);
            refined.faces.insert(refined.faces.end(), {first + 2 * i, first + 2 * i + 1, first + (2 * i + 5) % 6});
        }
        refined.faces.insert(refined.faces.end(), {first + 1, first + 3, first + 5});
    }
    const auto create = [](VxHandle s, double k) {
        return CreateLoopSurface(s, 6, Times(k, kOctahedron.points).data(), 8, kOctahedron.faces.data());
    };
    return {"loop_surface", Polygons, create, refined.Pov(), true};
}

ShapeCase BezierPatch(bool asNURB)
{
    const Mesh net = Grid(4, 4, [](int c, int r) {
        return RtVector{0.75 * c - 1.1, 0.75 * r - 1.1, 0.7 * std::sin(2 * c + r * r)};
    });
    std::ostringstream pov;
    pov << "bicubic_patch { type 1 flatness 0 u_steps 5 v_steps 5";
    for (int i = 0; i < 48; i += 3)
        pov << " <" << net.points[i] << ", " << net.points[i + 1] << ", " << net.points[i + 2] << '>';
    const auto create = [=](VxHandle s, double k) {
        const int patch[] = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15};
        VxHandle prim = asNURB ? CreateNURB2(s, 4, 4, 4, 4, nullptr, nullptr, Times(k, net.points).data())
                               : CreateSplineMesh(s, PATCH_BEZIER, 16, Times(k, net.points).data(), 1, patch);
        SetPrimUV(s, prim, 32, 32);
        return prim;
    };
    return {asNURB ? "nurb" : "spline_mesh", Sheet, create, pov.str() + " }"};
}

/// A plane that two rational circles trim to a ring.
ShapeCase TrimmedNURB()
{
    const auto create = [](VxHandle s, double k) {
        VxHandle plane =
            CreateNURB2(s, 2, 2, 2, 2, nullptr, nullptr, Times(k, {-2, -2, 0, -2, 2, 0, 2, -2, 0, 2, 2, 0}).data());
        const double knots[] = {0, 0, 0, 1, 1, 2, 2, 3, 3, 4, 4, 4};
        for (const double radius : {0.375, 0.125}) {
            std::vector<double> circle;
            for (int i = 0; i < 9; ++i) {
                const double weight = i % 2 ? std::sqrt(0.5) : 1, reach = radius / weight;
                circle.insert(circle.end(),
                              {0.5 + reach * std::cos(i * kPi / 4), 0.5 + reach * std::sin(i * kPi / 4), 0, weight});
            }
            AddNURBTrimCurve(s, plane, CreateNURBSpline(s, 3, 9, knots, circle.data()));
        }
        SetNURBTesselationAngle(s, plane, 1);
        return plane;
    };
    return {"trimmed_nurb", Sheet, create, "disc { 0, z, 1.5, 0.5 }"};
}

float Relief(int column, int row)
{
    return float(std::sin(0.9 * column) * std::cos(0.3 * row * row));
}

VxHandle WithRelief(VxHandle scene, VxHandle field)
{
    for (int i = 0; i < 21 * 11; ++i)
        SetHeightFieldPoint(scene, field, i % 21, i / 21, Relief(i % 21, i / 21));
    SetHeightFieldThresholds(scene, field, 0, 0);
    return field;
}

ShapeCase Terrain()
{
    const auto create = [](VxHandle s, double k) {
        VxHandle field = WithRelief(s, CreateHeightField(s, 21, 11));
        TranslatePrim(s, field, -10, 0, -5);
        ScalePrim(s, field, 0.11, 0.2, 0.22);
        ScalePrim(s, field, k, k, k);
        RotatePrim(s, field, -90, 0, 0);
        return field;
    };
    const Mesh mesh = Grid(21, 11, [](int c, int r) {
        return RtVector{0.11 * (c - 10), 0.22 * (r - 5), -0.2 * Relief(c, r)};
    });
    return {"height_field", Sheet, create, mesh.Pov()};
}

ShapeCase Planet()
{
    const Mesh mesh = Grid(21, 11, [](int c, int r) {
        const double longitude = c * kPi / 10, latitude = (r - 5) * kPi / 10;
        return RtVector{std::cos(latitude) * std::cos(longitude), std::sin(latitude),
                        std::cos(latitude) * std::sin(longitude)} *
               (1.3 + 0.2 * Relief(c, r));
    });
    return {"spherical_height_field", Sheet,
            [](VxHandle s, double k) { return WithRelief(s, CreateSphericalHeightField(s, 21, 11, 1.3 * k, 0.2 * k)); },
            mesh.Pov()};
}

} // namespace

std::vector<ShapeCase> SurfaceCases()
{
    return {Ring(),        SmoothedBag(), BoxMinusBag(), LoopSurface(), BezierPatch(false), BezierPatch(true),
            TrimmedNURB(), Terrain(),     Planet()};
}

} // namespace vextral::test
