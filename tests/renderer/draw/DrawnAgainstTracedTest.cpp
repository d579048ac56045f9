#include "renderer/api/Handles.h"
#include "renderer/draw/Easel.h"
#include "renderer/shapes/ShapeCases.h"

using namespace vextral;
using namespace vextral::test;

namespace {

constexpr int kSide = 96;

struct DrawnAgainstTraced : Easel {
    DrawnAgainstTraced() { UsePerspective(); }

    void Stage(const std::function<VxHandle()>& create)
    {
        DeleteAllPrims(scene);
        SetDefaultTexture(scene, Chalk());
        LightAt(3, 4, -7);
        create();
        for (const Prim* shape : As<Scene>(scene)->ShownShapes())
            SetPrimUV(scene, ToHandle(shape), 64, 64);
    }

    /// The corners of the odd pixels at twice the resolution are the centres at which polygons are sampled.
    Canvas Traced(int flags)
    {
        LookAtOrigin({0, 0, -6}, 34, 2 * kSide);
        Canvas canvas;
        for (const Pixel& pixel : Picture(flags))
            if (pixel.kind == PIXEL_HIT && pixel.x % 2 && pixel.y % 2)
                canvas.insert({{pixel.x / 2, pixel.y / 2}, pixel});
        LookAtOrigin({0, 0, -6}, 34, kSide);
        return canvas;
    }

    void ExpectAlike(int flags, int polygonFlags = 0)
    {
        const Canvas traced = Traced(flags);
        ASSERT_GT(traced.size(), 200u);
        for (const TracerFunction renderer : {ZBuffer, Scanner}) {
            const Canvas drawn = Painted(flags | polygonFlags | kPhong, renderer);
            double otherPlace =
                std::ranges::count_if(drawn, [&](const auto& entry) { return !traced.contains(entry.first); });
            double otherLight = 0;
            for (const auto& [place, pixel] : traced) {
                const auto found = drawn.find(place);
                if (found == drawn.end() || std::fabs(found->second.distance - pixel.distance) > 0.03)
                    ++otherPlace;
                else if (std::fabs(found->second.rgba[0] - pixel.rgba[0]) > 0.05)
                    ++otherLight;
            }
            EXPECT_LT(otherPlace / traced.size(), 0.025) << "flags " << (flags | polygonFlags);
            EXPECT_LT(otherLight / traced.size(), 0.04) << "flags " << (flags | polygonFlags);
        }
    }
};

TEST_F(DrawnAgainstTraced, EveryShapeHasTheSameOutlineDepthAndLight)
{
    for (const ShapeCase& shape : ShapeCases()) {
        SCOPED_TRACE(shape.name);
        Stage([&] { return shape.Place(scene); });
        ExpectAlike(0);
        ExpectAlike(RENDER_TWO_SIDED | RENDER_BACK_LIT);
    }
}

TEST_F(DrawnAgainstTraced, ImagesLieInTheSamePlace)
{
    // Its red grows along u, and more slowly along v.
    VxHandle map = CreateInternalImageMap(scene, 64, 64);
    SetImageMapInterpolation(scene, map, INTERPOLATION_BILINEAR);
    SetImageMapExtents(scene, map, -2, 2, -2, 2);
    for (int i = 0; i < 64 * 64; ++i)
        SetImageMapPixel(scene, map, i % 64, i / 64, i % 64 * 3 + i / 64, 0, 0, 255);
    for (const ShapeCase& shape : ShapeCases()) {
        SCOPED_TRACE(shape.name);
        Stage([&] { return shape.Place(scene); });
        for (const Prim* part : As<Scene>(scene)->ShownShapes())
            SetPrimImage(scene, ToHandle(part), map);
        ExpectAlike(RENDER_TWO_SIDED | RENDER_BACK_LIT);
    }
}

TEST_F(DrawnAgainstTraced, SolidsLookTheSameWhenTheyAreMirroredAndCulled)
{
    for (const ShapeCase& shape : ShapeCases()) {
        if (shape.form != ShapeCase::Polygons)
            continue;
        SCOPED_TRACE(shape.name);
        Stage([&] {
            VxHandle prim = shape.Place(scene);
            ScalePrim(scene, prim, -1, 1, 1);
            return prim;
        });
        ExpectAlike(RENDER_TWO_SIDED | RENDER_BACK_LIT, RENDER_CULL);
    }
}

TEST_F(DrawnAgainstTraced, AnUprightSharpConeSurvivesCulling)
{
    Stage([&] { return CreateCone(scene, 0, -1, 0, 1, 0, 1, 0, 0); });
    ExpectAlike(0, RENDER_CULL);
}

TEST_F(DrawnAgainstTraced, CurvedShapesDoNotShadeOrMirrorTheirOwnPolygons)
{
    SetBackgroundColor(scene, 0.5, 0.5, 0.5);
    const std::function<VxHandle()> shapes[] = {[&] { return CreateSphere(scene, 0, 0, 0, 1.5); },
                                                [&] { return CreateTorus(scene, 0, 0, 0, 0, 1, -0.7, 1.1, 0.5); }};
    for (const auto& create : shapes) {
        Stage([&] {
            VxHandle prim = create();
            SetTextureReflection(scene, GetPrimTexture(scene, prim), 0.3);
            return prim;
        });
        ExpectAlike(RENDER_SHADOWS | RENDER_REFLECT);
    }
}

} // namespace
