#include "renderer/shapes/ShapeCases.h"

#include <fmt/format.h>

namespace vextral::test {
namespace {

using Cases = std::vector<ShapeCase>;
using enum ShapeCase::Form;

/// For the shapes that have no size of their own.
VxHandle Scaled(VxHandle scene, VxHandle prim, double k)
{
    ScalePrim(scene, prim, k, k, k);
    return prim;
}

ShapeCase Cone(const char* name, double base, double apex, bool capped)
{
    const auto create = [=](VxHandle s, double k) {
        VxHandle cone = CreateCone(s, -k, -0.5 * k, 0, base * k, k, 0.5 * k, 0.3 * k, apex * k);
        SetConeEndcaps(s, cone, capped);
        return cone;
    };
    return {name, capped ? Polygons : Sheet, create,
            "cone { <-1, -0.5, 0>, " + fmt::to_string(base) + ", <1, 0.5, 0.3>, " + fmt::to_string(apex) +
                (capped ? " }" : " open }")};
}

ShapeCase Torus(const char* name, int solver, double minor)
{
    const auto create = [=](VxHandle s, double k) {
        VxHandle torus = CreateTorus(s, 0.1 * k, 0, 0, 0, 2, 0, 1.1 * k, minor * k);
        SetTorusSolver(s, torus, solver);
        return torus;
    };
    return {name, Polygons, create, "torus { 1.1, " + fmt::to_string(minor) + " sturm translate 0.1 * x }"};
}

ShapeCase SuperQ(const char* name, double first, double second)
{
    return {name, Polygons, [=](VxHandle s, double k) { return Scaled(s, CreateSuperQ(s, first, second), k); },
            "superellipsoid { <" + fmt::to_string(second) + ", " + fmt::to_string(first) + "> }"};
}

Cases AnalyticCases()
{
    return {
        {"sphere", Polygons, [](VxHandle s, double k) { return CreateSphere(s, 0.2 * k, 0, 0, 1.3 * k); },
         "sphere { 0.2 * x, 1.3 }"},
        {"box", Polygons, [](VxHandle s, double k) { return CreateBox(s, -k, -k, -k, k, k / 2, k); },
         "box { -1, <1, 0.5, 1> }"},
        {"disc", Sheet, [](VxHandle s, double k) { return CreateDisc(s, 0, 0, 0, 0, 1, -3, k / 2, 1.5 * k); },
         "disc { 0, <0, 1, -3>, 1.5, 0.5 }"},
        Cone("cylinder", 0.7, 0.7, true),
        Cone("sharp_cone", 1, 0, true),
        Cone("blunt_cone", 0.4, 0.9, true),
        Cone("open_cone", 0.9, 0.7, false),
        Torus("torus", SOLVER_STURM, 0.4),
        Torus("thin_torus", SOLVER_STURM, 0.12),
        Torus("torus_by_resolvent", SOLVER_RESOLVENT, 0.4),
        Torus("torus_by_depressed_quartic", SOLVER_DEPRESSED, 0.4),
        SuperQ("rounded_cube", 0.1, 0.1),
        SuperQ("convex_superquadric", 0.4, 1.7),
        SuperQ("pinched_superquadric", 1.2, 2.6),
        SuperQ("star", 2.4, 2.4),
    };
}

Cases SheetCases()
{
    return {
        {"polygon", Sheet,
         [](VxHandle s, double k) {
             return CreatePolygon(s, 6, Times(k, {-1, -1, 0, 0, -1, 0, 1, -1, 0, 1, 1, 0, 0, 0, 0, -1, 1, 0}).data());
         },
         "polygon { 6, <-1, -1>, <1, -1>, <1, 1>, <0, 0>, <-1, 1>, <-1, -1> }"},
        {"triangle", Sheet,
         [](VxHandle s, double k) {
             const double normals[] = {-0.6, 0, -0.8, 0, 0.6, -0.8, 0, 0, -1};
             return CreateTri(s, Times(k, {-1.3, -1, 0, 0, 1.5, 0, 1.3, -1, 0}).data(), normals);
         },
         "smooth_triangle { <-1.3, -1, 0>, <-0.6, 0, -0.8>, <0, 1.5, 0>, <0, 0.6, -0.8>, <1.3, -1, 0>, -z }"},
        {"bilinear_patch", Sheet,
         [](VxHandle s, double k) {
             return CreateBilinear(s, Times(k, {-1, -1, 0.9, 1, -1, -0.9, -1, 1, -0.9, 1, 1, 0.9}).data());
         },
         "quadric { 0, <0.9, 0, 0>, -z, 0 clipped_by { box { -1, 1 } } }"},
    };
}

VxHandle Lathe(VxHandle s, int kind, const std::vector<double>& points)
{
    return CreateLathe(s, kind, int(points.size() / 3), points.data());
}

/// A square with a hole that has one curved side. `reversed` lets both run clockwise.
VxHandle Letter(VxHandle s, double k, bool reversed)
{
    const double y = reversed ? -1 : 1;
    VxHandle glyph = CreateGlyph(s);
    AddContour(s, glyph, CURVE_FLAGGED, 4,
               Times(k, {-0.6, y * 0.6, 0, -0.6, y * -0.6, 0, 1.5, 0, 1, -0.6, y * 0.6, 0}).data());
    AddContour(s, glyph, CURVE_STRAIGHT, 5, Times(k, {-1, -y, 0, 1.6, -y, 0, 1, y, 0, -1, y, 0, -1, -y, 0}).data());
    SetGlyphExtrusion(s, glyph, -0.3 * k, 0.3 * k);
    return glyph;
}

Cases OutlineCases()
{
    // POV-Ray's lathes and prisms stand on y, and its curves are cubic.
    const auto letter = [](const std::string& y) {
        return "difference { prism { -0.3, 0.3, 5, <-1, -1>, <1.6, -1>, <1, 1>, <-1, 1>, <-1, -1> } "
               "prism { bezier_spline -1, 1, 8, <-0.6, 0.6>, <-0.6, 0.2>, <-0.6, -0.2>, <-0.6, -0.6>, "
               "<-0.6, -0.6>, <0.8, -0.2>, <0.8, 0.2>, <-0.6, 0.6> sturm } rotate -90 * x scale <1, " +
               y + ", 1> }";
    };
    return {
        {"straight_lathe", Polygons,
         [](VxHandle s, double k) {
             return Lathe(s, CURVE_STRAIGHT,
                          Times(k, {0, -1, 0, 1.2, -1, 0, 1.2, -0.5, 0, 0.4, 0, 0, 0.9, 1.2, 0, 0, 0.6, 0}));
         },
         "union { lathe { 5, <1.2, -1>, <1.2, -0.5>, <0.4, 0>, <0.9, 1.2>, <0, 0.6> } disc { -y, y, 1.2 } rotate 90 * "
         "x }"},
        {"curved_lathe", Polygons,
         [](VxHandle s, double k) {
             return Lathe(s, CURVE_QUADRATIC, Times(k, {0, -1.2, 0, 1.8, -1.2, 0, 0.3, 0.6, 0, 0, 1.5, 0}));
         },
         "lathe { bezier_spline 8, <0, -1.2>, <1.2, -1.2>, <1.55, -0.9>, <1.05, -0.3>, "
         "<1.05, -0.3>, <0.55, 0.3>, <0.2, 0.9>, <0, 1.5> sturm rotate 90 * x }"},
        {"letter", Solid, [](VxHandle s, double k) { return Letter(s, k, false); }, letter("1")},
        {"clockwise_letter", Solid, [](VxHandle s, double k) { return Letter(s, k, true); }, letter("-1")},
        {"pyramid_with_hole", Polygons,
         [](VxHandle s, double k) {
             const double outer[] = {-1, -1, 0, -1, 1, 0, 1, 1, 0, 1, -1, 0, -1, -1, 0};
             const double hole[] = {-0.5, -0.5, 0, 0.5, 0, 0, -0.5, 0.5, 0, -0.5, -0.5, 0};
             VxHandle sweep = AddContour(s, CreateSweep(s, CURVE_STRAIGHT, 5, outer), CURVE_STRAIGHT, 4, hole);
             SetGlyphExtrusion(s, sweep, 0.3 * k, 1.1 * k);
             return SetGlyphConeFlag(s, sweep, 1);
         },
         "prism { conic_sweep 0.3, 1.1, 9, <-1, -1>, <-1, 1>, <1, 1>, <1, -1>, <-1, -1>, "
         "<-0.5, -0.5>, <0.5, 0>, <-0.5, 0.5>, <-0.5, -0.5> rotate 90 * x }"},
    };
}

ShapeCase Blob(const char* name, int solver)
{
    const auto create = [=](VxHandle s, double k) {
        VxHandle blob = CreateBlob(s);
        AddBlobSphereComponent(s, blob, -0.6 * k, 0.3 * k, 0, 1.4 * k, 1);
        AddBlobSphereComponent(s, blob, -0.5 * k, 0.5 * k, -0.7 * k, 0.6 * k, -0.8);
        AddBlobCylinderComponent(s, blob, 0.7 * k, -0.9 * k, 0, 0.7 * k, 0.9 * k, 0, 0.7 * k, 1.5);
        SetBlobThreshold(s, blob, 0.4);
        SetBlobSolver(s, blob, solver);
        return blob;
    };
    return {name, Polygons, create,
            "blob { threshold 0.4 sphere { <-0.6, 0.3, 0>, 1.4, 1 } sphere { <-0.5, 0.5, -0.7>, 0.6, -0.8 } "
            "cylinder { <0.7, -0.9, 0>, <0.7, 0.9, 0>, 0.7, 1.5 } sturm }"};
}

Cases ComposedCases()
{
    return {
        Blob("blob", SOLVER_STURM),
        Blob("blob_by_resolvent", SOLVER_RESOLVENT),
        Blob("blob_by_depressed_quartic", SOLVER_DEPRESSED),
        {"drilled_die", Solid,
         [](VxHandle s, double k) {
             VxHandle die =
                 CreateCSG(s, CSG_INTERSECTION, CreateBox(s, -k, -k, -k, k, k, k), CreateSphere(s, 0, 0, 0, 1.3 * k));
             VxHandle rods = CreateCSG(s, CSG_MERGE, CreateCylinder(s, -2 * k, 0, 0, 2 * k, 0, 0, 0.5 * k),
                                       CreateCylinder(s, 0, 0, -2 * k, 0, 0, 2 * k, 0.6 * k));
             return CreateCSG(s, CSG_DIFFERENCE, die, rods);
         },
         "difference { intersection { box { -1, 1 } sphere { 0, 1.3 } } cylinder { -2 * x, 2 * x, 0.5 } "
         "cylinder { -2 * z, 2 * z, 0.6 } }"},
        {"twice_subtracted", Solid,
         [](VxHandle s, double k) {
             VxHandle cutter = CreateCSG(s, CSG_DIFFERENCE, CreateTorus(s, 0, 0, -0.6 * k, 0, 0, 1, 0.7 * k, 0.45 * k),
                                         CreateBox(s, 0, 0, -2 * k, 2 * k, 2 * k, 0));
             return CreateCSG(s, CSG_DIFFERENCE, Scaled(s, CreateSuperQ(s, 0.6, 0.6), k), cutter);
         },
         "difference { superellipsoid { 0.6 } difference { torus { 0.7, 0.45 sturm rotate 90 * x translate -0.6 * z } "
         "box { -2 * z, <2, 2, 0> } } }"},
    };
}

} // namespace

VxHandle ShapeCase::Place(VxHandle scene, double k) const
{
    VxHandle prim = create(scene, k);
    ScalePrim(scene, prim, 1 / k, 0.8 / k, 1.1 / k);
    RotatePrim(scene, prim, 25, 35, 10);
    return prim;
}

const std::vector<ShapeCase>& ShapeCases()
{
    static const Cases cases = [] {
        Cases all;
        for (const Cases& family : {AnalyticCases(), SheetCases(), OutlineCases(), ComposedCases(), SurfaceCases()})
            all.insert(all.end(), family.begin(), family.end());
        return all;
    }();
    return cases;
}

std::vector<double> Times(double k, std::vector<double> numbers)
{
    for (double& number : numbers)
        number *= k;
    return numbers;
}

} // namespace vextral::test
