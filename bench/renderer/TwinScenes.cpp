#include "renderer/TwinScenes.h"

#include "renderer/SphereField.h"
#include "renderer/Surfaces.h"

#include <fstream>
#include <span>

namespace vextral::bench {
namespace {

std::ostream& operator<<(std::ostream& out, const RtVector& v)
{
    return out << '<' << v.x << ", " << v.y << ", " << v.z << '>';
}

/// What a shape is made with: the scene, POV-Ray's file for its twin, and chance.
struct Workshop {
    VxHandle scene;
    std::ostream& pov;
    Random random{4711};

    double Between(double low, double high) { return low + (high - low) * random.Next() / Random::kMax; }
    RtVector Within(double reach) { return {Between(-reach, reach), Between(-reach, reach), Between(-reach, reach)}; }
};

using MakeShape = std::function<VxHandle(Workshop& shop, int number)>;

/// A floor at y = 0 under two lights, seen from above and in front. All surfaces mirror.
VxHandle SetStage(VxHandle scene, std::ostream& pov)
{
    VxHandle texture = CreateMatteTexture(scene, 0.8, 0.7, 0.6);
    SetTextureEmissive(scene, texture, 0.05);
    SetTextureDiffuse(scene, texture, 0.7);
    SetTextureReflection(scene, texture, 0.2);
    SetDefaultTexture(scene, texture);
    CreateDisc(scene, 0, 0, 0, 0, 1, 0, 0, 40);
    pov.precision(12);
    pov << "#version 3.7;\n"
           "global_settings { assumed_gamma 1 max_trace_level 5 adc_bailout 0.001 ambient_light 0 }\n"
           "camera { location <0, 14, -22> right x * 4 / 3 up y angle 53.130102354 look_at 2 * y }\n"
           "#default { pigment { rgb <0.8, 0.7, 0.6> } finish { ambient 0 emission 0.05 diffuse 0.7 reflection 0.2 } "
           "}\n"
           "disc { 0, y, 40 }\n";
    for (const RtVector& place : {RtVector{20, 30, -40}, {-30, 25, -10}}) {
        VxHandle light = CreateLight(scene);
        SetLightLocation(scene, light, place.x, place.y, place.z);
        SetLightColor(scene, light, 0.6, 0.6, 0.6);
        pov << "light_source { " << place << " rgb 0.6 }\n";
    }
    VxHandle view = CreateView(scene);
    SetViewLocation(scene, view, 0, 14, -22);
    SetViewInterest(scene, view, 0, 2, 0);
    SetViewAngle(scene, view, 41.11209044);
    SetViewAspect(scene, view, 4.0 / 3);
    return view;
}

/// `count` shapes of about unit radius, scaled by `size`, turned and strewn above the stage.
TwinScene Strewn(std::string name, double goal, int count, double size, MakeShape make)
{
    const auto build = [=](VxHandle scene, std::ostream& pov) {
        VxHandle view = SetStage(scene, pov);
        Workshop shop{scene, pov};
        for (int i = 0; i < count; ++i) {
            pov << "object { ";
            VxHandle prim = make(shop, i);
            const RtVector angles = shop.Within(180);
            const RtVector place{shop.Between(-10, 10), shop.Between(1, 6), shop.Between(-8, 10)};
            ScalePrim(scene, prim, size, size, size);
            RotatePrim(scene, prim, angles.x, angles.y, angles.z);
            TranslatePrim(scene, prim, place.x, place.y, place.z);
            pov << " scale " << size << " rotate " << angles << " translate " << place << " }\n";
        }
        return view;
    };
    return {std::move(name), goal, build};
}

VxHandle Torus(Workshop& shop, int)
{
    const double minor = shop.Between(0.15, 0.35);
    shop.pov << "torus { 0.8, " << minor << " }";
    return CreateTorus(shop.scene, 0, 0, 0, 0, 1, 0, 0.8, minor);
}

VxHandle DrilledDie(Workshop& shop, int)
{
    VxHandle s = shop.scene;
    VxHandle die = CreateCSG(s, CSG_INTERSECTION, CreateBox(s, -1, -1, -1, 1, 1, 1), CreateSphere(s, 0, 0, 0, 1.35));
    shop.pov << "difference { intersection { box { -1, 1 } sphere { 0, 1.35 } }";
    for (const RtVector& end : {RtVector{1.5, 0, 0}, {0, 1.5, 0}, {0, 0, 1.5}}) {
        die = CreateCSG(s, CSG_DIFFERENCE, die, CreateCylinder(s, -end.x, -end.y, -end.z, end.x, end.y, end.z, 0.55));
        shop.pov << " cylinder { " << -end << ", " << end << ", 0.55 }";
    }
    shop.pov << " }";
    return die;
}

VxHandle Blob(Workshop& shop, int)
{
    VxHandle blob = CreateBlob(shop.scene);
    SetBlobThreshold(shop.scene, blob, 0.5);
    shop.pov << "blob { threshold 0.5";
    for (int i = 0; i < 25; ++i) {
        const RtVector center = shop.Within(0.75);
        const double radius = shop.Between(0.35, 0.55);
        AddBlobSphereComponent(shop.scene, blob, center.x, center.y, center.z, radius, 1);
        shop.pov << " sphere { " << center << ", " << radius << ", 1 }";
    }
    shop.pov << " }";
    return blob;
}

VxHandle SuperQuadric(Workshop& shop, int)
{
    const double first = shop.Between(0.2, 2.2), second = shop.Between(0.2, 2.2);
    shop.pov << "superellipsoid { <" << second << ", " << first << "> }";
    return CreateSuperQ(shop.scene, first, second);
}

VxHandle Lathe(Workshop& shop, int number)
{
    constexpr int kInner = 7;
    std::vector<RtVector> profile{{0, -1, 0}};
    for (int i = 0; i < kInner; ++i)
        profile.push_back({shop.Between(0.25, 0.8), -0.95 + 1.9 * i / (kInner - 1), 0});
    profile.push_back({0, 1, 0});

    // POV-Ray gets each quadratic curve as the cubic one of the same course.
    const bool curved = number % 2;
    std::vector<RtVector> theirs = curved ? std::vector<RtVector>() : profile;
    for (int i = 1; curved && i <= kInner; ++i) {
        const RtVector& control = profile[i];
        const RtVector start = i == 1 ? profile[0] : (profile[i - 1] + control) * 0.5;
        const RtVector end = i == kInner ? profile.back() : (control + profile[i + 1]) * 0.5;
        theirs.insert(theirs.end(), {start, (start + control * 2) * (1.0 / 3), (end + control * 2) * (1.0 / 3), end});
    }
    shop.pov << "lathe { " << (curved ? "bezier_spline " : "") << theirs.size();
    for (const RtVector& point : theirs)
        shop.pov << ", <" << point.x << ", " << point.y << '>';
    shop.pov << " rotate 90 * x }";
    return CreateLathe(shop.scene, curved ? CURVE_QUADRATIC : CURVE_STRAIGHT, kInner + 2, &profile[0].x);
}

VxHandle Mesh(VxHandle scene, std::ostream& pov)
{
    VxHandle view = SetStage(scene, pov);
    BumpyRing ring(200'000);
    ring.Create(scene);
    const auto list = [&](const char* name, const std::vector<RtVector>& vectors) {
        pov << name << " { " << vectors.size();
        for (const RtVector& vector : vectors)
            pov << ",\n" << vector;
        pov << " }\n";
    };
    list("mesh2 { vertex_vectors", ring.vertices);
    list("normal_vectors", ring.normals);
    pov << "face_indices { " << ring.Triangles();
    for (size_t i = 0; i < ring.faces.size(); i += 3)
        pov << ",\n<" << ring.faces[i] << ", " << ring.faces[i + 1] << ", " << ring.faces[i + 2] << '>';
    pov << " } }\n";
    return view;
}

VxHandle Terrain(VxHandle scene, std::ostream& pov)
{
    constexpr int kSide = 1025;
    static Hills hills(kSide); // the field uses the rows in place
    VxHandle view = SetStage(scene, pov), field = hills.Create(scene);
    TranslatePrim(scene, field, 0, 128, 0);
    ScalePrim(scene, field, 28.0 / (kSide - 1), 6.0 / 256, 28.0 / (kSide - 1));
    TranslatePrim(scene, field, -14, 0, -12);

    std::ofstream image("hills.pgm", std::ios::binary);
    image << "P5\n" << kSide << ' ' << kSide << "\n65535\n";
    for (int row = kSide - 1; row >= 0; --row)
        for (const unsigned short sample : std::span(hills.rows[row], kSide))
            image << char(sample >> 8) << char(sample);
    pov << "height_field { pgm \"hills.pgm\" scale <28, 6, 28> translate <-14, 0, -12> }\n";
    return view;
}

VxHandle Spheres(VxHandle scene, std::ostream& pov)
{
    const SphereField field;
    field.WritePov(pov);
    return field.Build(scene, 1280);
}

} // namespace

std::vector<TwinScene> TwinScenes()
{
    return {
        {"20,000 spheres", 0.25, Spheres},
        {"200,000 triangles", 0.25, Mesh},
        {"1025 x 1025 heights", 0.5, Terrain},
        Strewn("300 tori", 0.5, 300, 1, Torus),
        Strewn("150 CSG solids", 0.5, 150, 0.8, DrilledDie),
        Strewn("40 blobs", 0.5, 40, 2, Blob),
        Strewn("200 superquadrics", 0.4, 200, 0.8, SuperQuadric),
        Strewn("120 lathes", 0.5, 120, 1.4, Lathe),
    };
}

} // namespace vextral::bench
