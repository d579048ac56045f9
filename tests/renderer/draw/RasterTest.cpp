#include "renderer/draw/Easel.h"
#include "renderer/math/Constants.h"

#include <limits>

using namespace vextral;
using namespace vextral::test;
using testing::AllOf;
using testing::Each;
using testing::Field;
using testing::Ge;
using testing::Le;

namespace {

using Raster = Easel;

auto IsWithin(int first, int last)
{
    return AllOf(Field(&Pixel::x, AllOf(Ge(first), Le(last))), Field(&Pixel::y, AllOf(Ge(first), Le(last))));
}

int CountSegment(int, int, int, int, const float*, void* count)
{
    return ++*static_cast<int*>(count), 0;
}

constexpr float kYellow[] = {1, 1, 0, 1};

TEST_F(Raster, TheZBufferReportsEachDrawingOfAPixelAndCullsOnlyTransformedShapes)
{
    VxHandle box = Cube(0.96);
    const auto pixels = Picture(kGouraud, ZBuffer);
    EXPECT_EQ(pixels.size(), 1152u);
    EXPECT_THAT(pixels, Each(IsWithin(38, 61)));
    EXPECT_FLOAT_EQ(GetZBufferEntry(scene, view, 50, 50), 4.04f);
    EXPECT_EQ(Picture(kGouraud | RENDER_CULL, ZBuffer).size(), 1152u);
    TranslatePrim(scene, box, 0, 0, 0);
    EXPECT_EQ(Picture(kGouraud | RENDER_CULL, ZBuffer).size(), 576u);
    RemovePrimTransform(scene, box);
    EXPECT_EQ(Picture(kGouraud | RENDER_CULL, ZBuffer).size(), 576u);
}

TEST_F(Raster, CullingKeepsTheSideThatFacesTheEye)
{
    VxHandle box = Cube(0.96);
    const auto depth = [&] { return Painted(RENDER_CULL).at({50, 50}).distance; };
    ScalePrim(scene, box, -1, 1, 1);
    EXPECT_FLOAT_EQ(depth(), 4.04f) << "mirrored";
    SetViewAspect(scene, view, -1);
    EXPECT_FLOAT_EQ(depth(), 4.04f) << "in a mirrored view";
    InvertPrim(scene, box);
    EXPECT_FLOAT_EQ(depth(), 5.96f) << "inverted";
}

TEST_F(Raster, EqualDepthsDrawAgain)
{
    Wall(0.3, nullptr);
    Wall(0.3, nullptr);
    EXPECT_GE(Picture(0, ZBuffer).size(), 20000u);
}

TEST_F(Raster, EachShadingTakesItsOwnColors)
{
    VxHandle box = Wearing(CreateMatteTexture(scene, 1, 0.5, 0), Cube(1));
    SetPrimColor(scene, box, 0, 0.5, 1);
    SetDirectionalLight(scene, CreateDirectionalLight(scene), 0, 0, -1);
    for (const TracerFunction renderer : {ZBuffer, Scanner}) {
        for (const int flags : {0, int(RENDER_PHONG), kPhong})
            EXPECT_THAT(Painted(flags, renderer).at({50, 50}).Rgb(), Is(1, 0.5, 0)) << flags;
        const Pixel pixel = Painted(kGouraud, renderer).at({45, 50});
        EXPECT_THAT(pixel.Rgb(), Is(0, 0.45, 0.9));
        EXPECT_THAT(pixel.Local(), Is(-0.36, -0.04, -1));
        EXPECT_EQ(pixel.prim, box);
        EXPECT_EQ(pixel.texture, GetPrimTexture(scene, box));
    }
    EXPECT_TRUE(Picture(RENDER_DEPTH_ONLY, ZBuffer).empty());
    EXPECT_EQ(GetZBufferEntry(scene, view, 50, 50), 4);
}

TEST_F(Raster, NormalsAreOfUnitLength)
{
    ScalePrim(scene, CreateSphere(scene, 0, 0, 0, 1), 3, 1, 2);
    for (const TracerFunction renderer : {Tracer, TracerFunction(ZBuffer), Scanner}) {
        for (const int flags : {0, kGouraud, kPhong}) {
            for (const Pixel& pixel : Picture(flags, renderer)) {
                if (pixel.kind == PIXEL_HIT) {
                    ASSERT_NEAR(pixel.Normal().Length(), 1, 1e-6) << flags;
                }
            }
        }
    }
}

TEST_F(Raster, AnImageIsLookedUpWhereATextureFunctionHasMovedThePointButNotByScanLines)
{
    std::vector<uint8_t> redThenGreen = {255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255};
    VxHandle box = Wearing(Chalk(), Cube(1));
    SetPrimImage(scene, box,
                 CreateImageMap2(scene, 3, 1, 4, redThenGreen.data(), -2, 2, -9, 9, 0, MAPPING_WORLD_XZ, 0));
    SetDirectionalLight(scene, CreateDirectionalLight(scene), 0, 0, -1);
    const auto leftHalf = [&](TracerFunction renderer) { return Painted(kGouraud, renderer).at({45, 50}).Rgb(); };
    EXPECT_THAT((std::array{leftHalf(ZBuffer), leftHalf(Scanner)}), Each(Is(1, 0, 0)));

    const TextureCallback move = [](TextureRecord* record, Surface* surface, void*) {
        record->world_point[0] += 1;
        surface->diffuse = 1;
        return 0;
    };
    SetPrimTexture(scene, box, CreateUserTexture(scene, move, nullptr, nullptr));
    EXPECT_THAT(leftHalf(ZBuffer), Is(0, 1, 0));
    EXPECT_THAT(leftHalf(Scanner), Is(1, 0, 0));
}

TEST_F(Raster, ValuesAreMixedInPerspective)
{
    UsePerspective();
    LookAtOrigin({0, 1, -3}, 90, 100);
    CreateBox(scene, -4, -1, -2, 4, 0, 30);
    for (const TracerFunction renderer : {ZBuffer, Scanner}) {
        const Pixel pixel = Painted(kPhong, renderer).at({50, 49});
        EXPECT_NEAR(pixel.local[2], 0.1, 0.01);
        EXPECT_NEAR(pixel.distance, std::hypot(1, 3.1), 0.01);
    }
}

TEST_F(Raster, AParallelViewSeesEverythingFromOneDirectionAndAtItsDepth)
{
    // Seen from the eye's point, its left side would be lit from behind.
    VxHandle box = Wearing(Chalk(), CreateBox(scene, -0.5, -0.5, -0.5, 0.5, 0.5, 0.5));
    RotatePrim(scene, box, 0, 20, 0);
    TranslatePrim(scene, box, -2, 0, 0);
    SetDirectionalLight(scene, CreateDirectionalLight(scene), -1, 0, -1);
    SetFogTotal(scene, 40);
    const Canvas traced = CanvasOf(Picture());
    for (const TracerFunction renderer : {ZBuffer, Scanner}) {
        for (const int flags : {kPhong, kGouraud}) {
            const Canvas drawn = Painted(flags, renderer);
            for (const int column : {18, 20, 24, 28}) {
                const Pixel &pixel = drawn.at({column, 50}), &expected = traced.at({column, 50});
                EXPECT_NEAR(pixel.distance, expected.distance, 0.05) << column;
                EXPECT_NEAR(pixel.rgba[0], expected.rgba[0], 0.01) << column;
            }
        }
    }
}

TEST_F(Raster, AParallelViewReachesAsFarAsTheTracers)
{
    Wall(20000, Glowing(0, 1, 0));
    for (const TracerFunction renderer : {ZBuffer, Scanner})
        EXPECT_THAT(Painted(kPhong, renderer).at({50, 50}).Rgb(), Is(0, 1, 0));
}

TEST_F(Raster, AFloorThatReachesBehindTheEyeFillsTheLowerHalf)
{
    UsePerspective();
    SetViewLocation(scene, view, 0, 0, 0);
    SetViewInterest(scene, view, 0, 0, 1);
    SetViewAngle(scene, view, 90);
    CreateDisc(scene, 0, -1, 0, 0, 1, 0, 0, 100);
    for (const TracerFunction renderer : {ZBuffer, Scanner}) {
        EXPECT_THAT(Picture(kGouraud, renderer), Each(IsWithin(0, 99)));
        const Canvas canvas = Painted(kGouraud, renderer);
        EXPECT_EQ(std::ranges::count_if(canvas, [](const auto& entry) { return entry.second.y > 50; }), 4900);
    }
}

TEST_F(Raster, ScanLinesReportEachPixelOnceAlsoWithEdgesOnPixelCentres)
{
    Cube(1);
    for (const int height : {100, 300}) {
        SetViewResolution(scene, view, 100, height);
        SetViewScanlineDepth(scene, view, height / 10);
        const auto pixels = Picture(kGouraud, Scanner);
        const Canvas canvas = CanvasOf(pixels);
        EXPECT_EQ(canvas.size(), pixels.size());
        for (int y = height * 38 / 100; y < height * 62 / 100; ++y)
            for (int x = 38; x < 62; ++x)
                ASSERT_TRUE(canvas.contains({x, y})) << x << ' ' << y;
    }
}

TEST_F(Raster, SurfacesThatShareAnEdgeDoNotShareItsPixels)
{
    VxHandle glass = Glowing(0.5, 0.5, 0.5);
    SetTextureTransmission(scene, glass, 0.5);
    const std::vector<std::function<void()>> panes = {
        [&] { // whose diagonal runs through the middle of pixels
            for (const double corner : {-2.0, 2.0}) {
                const double points[] = {-2, -2, 0, corner, -corner, 0, 2, 2, 0};
                Wearing(glass, CreateTri(scene, points, nullptr));
            }
        },
        [&] { SetPrimUV(scene, Wearing(glass, CreateDisc(scene, 0, 0, 0, 0, 0, -1, 0, 2)), 12, 4); }};
    for (const auto& place : panes) {
        DeleteAllPrims(scene);
        place();
        const Canvas canvas = Painted(kPhong, Scanner);
        EXPECT_GT(canvas.size(), 1800u);
        for (const auto& [where, pixel] : canvas)
            ASSERT_FLOAT_EQ(pixel.rgba[3], 0.5) << where.first << ' ' << where.second;
        EXPECT_EQ(Picture(kPhong, ZBuffer).size(), canvas.size()) << "reported once each";
    }
}

TEST_F(Raster, OfTwoShapesInOnePlaceAllRenderersShowTheOlder)
{
    for (const double red : {0.2, 0.8}) {
        VxHandle box = Wearing(Glowing(red, 0, 0), Cube(1.5));
        RotatePrim(scene, box, 20, 30, 40);
    }
    for (const TracerFunction renderer : {Tracer, ZBuffer, Scanner})
        for (const auto& [place, pixel] : Painted(kPhong, renderer))
            ASSERT_FLOAT_EQ(pixel.prim ? pixel.rgba[0] : 0.2f, 0.2f) << place.first << ' ' << place.second;
}

TEST_F(Raster, ScanLinesLayWhatShowsThroughOverEachOther)
{
    for (const auto& [z, texture] : {std::pair{1, Glowing(0, 0, 1)}, {0, Glowing(1, 0, 0)}}) {
        SetTextureTransmission(scene, texture, 0.5);
        Wall(z, texture);
    }
    const Pixel layered = Painted(kPhong, Scanner).at({55, 42});
    EXPECT_THAT(layered.Rgb(), Is(1, 0, 0.5));
    EXPECT_EQ(layered.rgba[3], 0.5f);
    SetViewScanlineDepth(scene, view, 1);
    EXPECT_THAT(Painted(kPhong, Scanner).at({55, 42}).Rgb(), Is(1, 0, 0));
}

TEST_F(Raster, ScanLinesAreTheSameOnAnyNumberOfThreads)
{
    VxHandle mirror = Chalk();
    SetTextureReflection(scene, mirror, 0.5);
    Wearing(mirror, CreateSphere(scene, 1, 0, -1, 1));
    Wall(1, mirror);
    SetAreaLight(scene, LightAt(2, 3, -6, CreateAreaLight), 2, 2, 1, 0.5);
    UseThreads(1);
    const auto serial = Picture(kPhong | kAllRays, Scanner);
    const Statistics work = Counters();
    UseThreads(8);
    const auto parallel = Picture(kPhong | kAllRays, Scanner);
    EXPECT_TRUE(std::ranges::equal(serial, parallel, [](const Pixel& a, const Pixel& b) {
        return a.x == b.x && a.y == b.y && a.Rgb() == b.Rgb() && a.distance == b.distance;
    }));
    EXPECT_EQ(Counters(), work);
}

TEST_F(Raster, WhatLiesBehindACSGMemberDoesNotShowThroughIt)
{
    // Far off the axis, the member's distance from the eye is greater than the other box's depth.
    UsePerspective();
    SetViewAngle(scene, view, 90);
    VxHandle behind = CreateBox(scene, 2, 2, 0.2, 3.5, 3.5, 1);
    VxHandle member = CreateBox(scene, 2, 2, 0, 3.5, 3.5, 0.1);
    CreateCSGPrim(scene, member);
    const Pixel pixel = Painted(kGouraud).at({77, 22});
    EXPECT_EQ(pixel.prim, member) << behind;
    EXPECT_NEAR(pixel.distance, std::hypot(2.75, 2.75, 5), 1e-4);
    EXPECT_NEAR(GetZBufferEntry(scene, view, 77, 22), 5, 0.01);
}

TEST_F(Raster, ThePicturesBorderIsNoEdge)
{
    const double points[] = {0, -50, 0, 0, 50, 0, 50, 50, 0, 50, -50, 0};
    CreatePolygon(scene, 4, points);
    int segments = 0;
    Outline(scene, view, 0, 0, nullptr, CountSegment, &segments);
    EXPECT_EQ(segments, 1);
    std::vector<Pixel> pixels;
    HiddenLine(scene, view, 0, 0, nullptr, CollectPixel, &pixels);
    EXPECT_EQ(pixels.size(), 100u);
    EXPECT_TRUE(std::ranges::all_of(pixels, [](const Pixel& pixel) { return pixel.x == 50; }));
}

TEST_F(Raster, HiddenEdgesAreRemoved)
{
    Cube(1);
    int segments = 0;
    EXPECT_EQ(Outline(scene, view, 0, 0, nullptr, CountSegment, &segments), 1);
    EXPECT_EQ(segments, 24);

    const Canvas alone = VisibleEdges();
    EXPECT_TRUE(alone.contains({37, 50}));
    EXPECT_FALSE(alone.contains({50, 50}));
    CreateBox(scene, -0.5, -0.5, 2, 0.5, 0.5, 3);
    EXPECT_EQ(VisibleEdges().size(), alone.size());
}

TEST_F(Raster, HiddenEdgesAreRemovedAtAnySizeAndPlace)
{
    // A cube with a small box close behind it, whose edges must not show.
    const auto countPixels = [&](int viewType, double size, double x, double eyeDistance) {
        DeleteAllPrims(scene);
        CreateBox(scene, x - size, -size, -size, x + size, size, size);
        CreateBox(scene, x - size / 2, -size / 2, 1.05 * size, x + size / 2, size / 2, 1.5 * size);
        const RtVector sight = RtVector{-0.4, -0.5, 1}.Normalized(), eye = RtVector{x, 0, 0} - sight * eyeDistance;
        SetViewType(scene, view, viewType);
        SetViewScale(scene, view, 3 * size);
        SetViewAngle(scene, view, 2 * std::atan(3 * size / eyeDistance) / kRadiansPerDegree);
        SetViewLocation(scene, view, eye.x, eye.y, eye.z);
        SetViewInterest(scene, view, eye.x + sight.x, eye.y + sight.y, eye.z + sight.z);
        return VisibleEdges().size();
    };
    struct Case {
        int view_type;
        double size, x, eye_distance;
    };
    for (const auto& [type, size, x, eyeDistance] : {Case{VIEW_PERSPECTIVE, 1, 1e4, 6},
                                                     {VIEW_PERSPECTIVE, 0.01, 0, 0.06},
                                                     {VIEW_PERSPECTIVE, 1e4, 0, 6e4},
                                                     {VIEW_PARALLEL, 1, 1e4, 6},
                                                     {VIEW_PARALLEL, 0.01, 0, 0.06},
                                                     {VIEW_PARALLEL, 1, 0, 1e4},
                                                     {VIEW_PARALLEL, 0.05, 0, 1e4}})
        EXPECT_EQ(countPixels(type, size, x, eyeDistance), countPixels(type, 1, 0, 6))
            << type << ": " << size << " at " << x << " from " << eyeDistance;
    EXPECT_EQ(countPixels(VIEW_PERSPECTIVE, 1, 0, 1e5), countPixels(VIEW_PARALLEL, 1, 0, 1e5)) << "by a long lens";
}

TEST_F(Raster, EdgesOnAFloorShow)
{
    UsePerspective();
    SetViewAngle(scene, view, 90);
    CreateBox(scene, -1000, -1, -100, 1000, 0, 995);
    CreateBox(scene, -1, 0, 5, 1, 1, 7);
    const double marking[] = {2, 0, 5, 90, 0, 5, 90, 0, 75, 2, 0, 75};
    CreatePolygon(scene, 4, marking);
    for (double height = 1.5; height < 1.7; height += 0.01) {
        SetViewLocation(scene, view, 0, height, -5);
        SetViewInterest(scene, view, 0, height, 0);
        const Canvas canvas = VisibleEdges();
        const auto hasEdge = [&](int column, double distance) {
            return canvas.contains({column, int(50 + 50 * height / distance)});
        };
        EXPECT_TRUE(hasEdge(50, 10)) << "a wall's, from " << height;
        EXPECT_TRUE(hasEdge(70, 80)) << "a marking's, from " << height;
        EXPECT_TRUE(hasEdge(20, 1000)) << "its own, from " << height;
    }
}

TEST_F(Raster, TheBackOfAPlateOnAWallStaysHidden)
{
    UsePerspective();
    Wall(0, nullptr);
    CreateBox(scene, -1.0125, -1.0125, -0.08, 1.0125, 1.0125, 0);
    std::vector<int> columns;
    for (const auto& [place, pixel] : VisibleEdges())
        if (place.second == 40)
            columns.push_back(place.first);
    EXPECT_THAT(columns, testing::ElementsAre(11, 88));
}

TEST_F(Raster, SidesSeenAlmostFromTheirEdgeStayHidden)
{
    CreateBox(scene, -50, -50, 0, 50, 50, 0.1);
    CreateBox(scene, -1.96, -1, 0.5, 1.96, 1, 1.5);
    SetViewLocation(scene, view, 5e-6, 0, -5);
    EXPECT_TRUE(VisibleEdges().empty());
}

/// A terrain of ridges, seen from above at a slant.
struct Ridges : Raster {
    std::vector<float> heights = std::vector<float>(21 * 21);

    Ridges()
    {
        std::vector<float*> rows(21);
        for (int row = 0; row < 21; ++row) {
            rows[row] = &heights[21 * row];
            for (int column = 0; column < 21; ++column)
                rows[row][column] = float(0.3 * std::sin(2.0 * column) * std::cos(1.5 * row));
        }
        VxHandle field = CreateHeight(scene, 21, 21, rows.data());
        SetHeightFieldThresholds(scene, field, 0, 0);
        ScalePrim(scene, field, 0.3, 0.3, 0.3);
        TranslatePrim(scene, field, -3, 0, -3);
    }
};

TEST_F(Ridges, VisibleEdgesAreDrawnWithoutGaps)
{
    for (const bool perspective : {false, true}) {
        SetViewType(scene, view, perspective ? VIEW_PERSPECTIVE : VIEW_PARALLEL);
        SetViewAngle(scene, view, 40);
        SetViewLocation(scene, view, 1, 7, -5);
        SetViewResolution(scene, view, 400, 400);

        std::vector<std::array<int, 4>> segments;
        Outline(
            scene, view, 0, 0, nullptr,
            [](int x0, int y0, int x1, int y1, const float*, void* user) -> int {
                static_cast<std::vector<std::array<int, 4>>*>(user)->push_back({x0, y0, x1, y1});
                return 0;
            },
            &segments);
        const Canvas drawn = VisibleEdges();
        int missing = 0;
        for (const auto& [x0, y0, x1, y1] : segments) {
            const int steps = std::max({std::abs(x1 - x0), std::abs(y1 - y0), 1});
            // Halfway between two pixels either will do.
            const auto hasPixelAt = [&](int step, double nudge) {
                return drawn.contains({int(std::lround(x0 + double(x1 - x0) * step / steps + nudge)),
                                       int(std::lround(y0 + double(y1 - y0) * step / steps + nudge))});
            };
            for (int step = 0; step <= steps; ++step)
                missing += !hasPixelAt(step, 1e-6) && !hasPixelAt(step, -1e-6);
        }
        EXPECT_GT(segments.size(), 1000u);
        EXPECT_EQ(missing, 0);
    }
}

TEST_F(Raster, ALineGoesBehindASurfaceWhereItPassesThrough)
{
    Wall(0, nullptr);
    for (const bool perspective : {false, true}) {
        if (perspective)
            UsePerspective();
        Picture(0, ZBuffer);
        std::vector<Pixel> pixels;
        EXPECT_EQ(DrawLine(scene, view, 0, CollectPixel, -8, 0, -4, 8, 0, 4, kYellow, &pixels), 0);
        ASSERT_NEAR(pixels.size(), 50, 2);
        EXPECT_EQ(pixels.front().x, 0);
        EXPECT_THAT(pixels.back().Rgb(), Is(1, 1, 0));
        EXPECT_EQ(DrawLine(scene, view, 0, CollectPixel, -8, 50, 0, 8, 50, 0, kYellow, &pixels), 1);
    }
}

TEST_F(Raster, ATriangleOfTheCallersIsDrawnIntoATracedPicture)
{
    CreateBox(scene, 0, -4, -1, 4, 4, -0.5);
    Picture(kGouraud);
    const double points[] = {-2, -2, 0, 0, 2, 0, 2, -2, 0}, uvs[] = {0, 0, 9, 0.5, 1, 9, 1, 0, 9};
    std::vector<Pixel> pixels;
    EXPECT_EQ(DrawTriangle(scene, view, DEVICE_OPENGL, CollectPixel, points, nullptr, uvs, &pixels), 0);
    const Canvas canvas = CanvasOf(pixels);
    EXPECT_FALSE(canvas.contains({55, 50}));
    const Pixel& pixel = canvas.at({45, 50});
    EXPECT_THAT(pixel.Rgb(), Is(1, 1, 1));
    EXPECT_THAT(pixel.Uv(), Is(0.41, 0.49, 0));
    EXPECT_EQ(pixel.prim, nullptr);
    EXPECT_EQ(GetZBufferEntry(scene, view, 45, 50), 5);
}

TEST_F(Raster, OverlaysGoBehindWhatHidesThemAlsoFarOffTheAxis)
{
    SetViewAngle(scene, view, 90);
    Wall(0, nullptr);
    for (const int type : {VIEW_PERSPECTIVE, VIEW_PARALLEL}) {
        SetViewType(scene, view, type);
        for (const TracerFunction renderer : {Tracer, ZBuffer, Scanner}) {
            for (const int flags : {0, kGouraud, kPhong}) {
                SCOPED_TRACE(testing::Message() << type << ' ' << flags << (renderer == Tracer ? " traced" : ""));
                for (const double z : {-0.2, 0.2}) {
                    Picture(flags, renderer);
                    std::vector<Pixel> points, lines, triangles;
                    const double corners[] = {3, 3, z, 3.5, 3.5, z, 3.5, 3, z};
                    DrawPoint(scene, view, 0, CollectPixel, 3, 3, z, kYellow, &points);
                    DrawLine(scene, view, 0, CollectPixel, 3, 3, z, 3.5, 3, z, kYellow, &lines);
                    DrawTriangle(scene, view, 0, CollectPixel, corners, nullptr, nullptr, &triangles);
                    const bool shows = z < 0;
                    EXPECT_EQ(std::tuple(!points.empty(), !lines.empty(), !triangles.empty()),
                              std::tuple(shows, shows, shows));
                }
            }
        }
    }
}

TEST_F(Raster, OverlaysShowOnSmallThings)
{
    UsePerspective();
    LookAtOrigin({0, 0, -0.03}, 30, 100);
    CreateBox(scene, -0.01, -0.01, 0, 0.01, 0.01, 0.01);
    for (const double z : {-0.0003, 0.0, 0.0003}) {
        Picture(kPhong);
        std::vector<Pixel> points, lines;
        DrawPoint(scene, view, 0, CollectPixel, 0, 0, z, kYellow, &points);
        DrawLine(scene, view, 0, CollectPixel, -0.005, 0, z, 0.005, 0, z, kYellow, &lines);
        EXPECT_EQ(std::tuple(points.size(), lines.size() > 50), std::tuple(z <= 0, z <= 0)) << z;
    }
}

TEST_F(Raster, ACallbackStopsEachRendererAtOnce)
{
    CreateSphere(scene, 0, 0, 0, 2);
    static constexpr auto fifth = [](auto... arguments) -> int {
        return ++*static_cast<int*>(std::get<sizeof...(arguments) - 1>(std::tuple(arguments...))) == 5;
    };
    static constexpr auto goOn = [](auto...) { return 0; };
    const std::function<void(int*)> renders[] = {
        [&](int* calls) { Render(scene, view, 0, kPhong, nullptr, fifth, calls); },
        [&](int* calls) { Render(scene, view, 0, kPhong, fifth, nullptr, calls); },
        [&](int* calls) { Scanner(scene, view, 0, kPhong, nullptr, fifth, calls); },
        [&](int* calls) { Scanner(scene, view, 0, kPhong, fifth, nullptr, calls); },
        [&](int* calls) { Outline(scene, view, 0, 0, nullptr, fifth, calls); },
        [&](int* calls) { Outline(scene, view, 0, 0, fifth, nullptr, calls); },
        [&](int* calls) { Render(scene, view, 0, kPhong, fifth, goOn, calls); },
        [&](int* calls) { Outline(scene, view, 0, 0, fifth, goOn, calls); },
        [&](int* calls) { HiddenLine(scene, view, 0, 0, fifth, goOn, calls); },
        [&](int* calls) { TesselateAll(scene, view, fifth, nullptr, calls); }};
    const size_t whole = Picture(kPhong, Scanner).size();
    for (const auto& render : renders) {
        int calls = 0;
        render(&calls);
        EXPECT_EQ(calls, 5) << &render - renders;
        EXPECT_EQ(Picture(kPhong, Scanner).size(), whole);
    }
}

TEST_F(Raster, ASetUpLastsUntilItsCleanUpOrTheNextOne)
{
    std::vector<Pixel> pixels;
    const auto drawn = [&] {
        pixels.clear();
        RenderScene(scene, view);
        OutlineScene(scene, view);
        return CanvasOf(pixels).size();
    };
    const double points[9] = {0, 0, 0, 0, 1, 0, 1, 0, 0};
    DrawTriangle(scene, view, 0, CollectPixel, points, nullptr, nullptr, &pixels);
    EXPECT_EQ(DrawLine(scene, view, 0, CollectPixel, 0, 0, 0, 1, 1, 1, kYellow, &pixels), 0);
    EXPECT_TRUE(pixels.empty()) << "before any set-up";

    VxHandle gone = Cube(3);
    ASSERT_EQ(RenderSetup(scene, view, 2, RENDER_SHADOWS, nullptr, CollectPixel, &pixels), 1);
    SetViewResolution(scene, view, 400, 400);
    DeletePrim(scene, gone);
    Cube(0.96);
    EXPECT_EQ(drawn(), 576u);
    RenderCleanup(scene, view);
    EXPECT_EQ(drawn(), 0u);
    RenderSetup(scene, view, 0, 0, nullptr, CollectPixel, &pixels);
    SetupTracer(scene, view, 0);
    EXPECT_EQ(drawn(), 0u);
}

TEST_F(Raster, CollectingLeavesThePictureAlone)
{
    VxHandle hidden = CreateSphere(scene, 0, 0, 0, 1);
    HidePrim(scene, hidden);
    CreateCSG(scene, CSG_DIFFERENCE, Cube(1), CreateBox(scene, 50, 50, 50, 51, 51, 51));
    Picture(kGouraud);
    std::vector<Polygon> all;
    TesselateAll(scene, view, nullptr, CollectPolygon, &all);
    EXPECT_EQ(Counters(), Statistics{});
    Picture(kGouraud, ZBuffer);
    EXPECT_EQ(all.size(), 12u);
    EXPECT_EQ(PolygonsOf(hidden).size(), 128u);
    EXPECT_TRUE(PolygonsOf(CreateLight(scene)).empty());
    EXPECT_EQ(GetZBufferEntry(scene, view, 50, 50), 4);
}

TEST_F(Raster, NumbersOutOfRangeNeverLeaveTheRaster)
{
    constexpr double kOdd[] = {std::numeric_limits<double>::quiet_NaN(), HUGE_VAL, -1e308, 1e30, 1e-300, -5};
    UsePerspective();
    std::vector<Pixel> pixels;
    for (const double odd : kOdd)
        CreateBox(scene, -1, -std::fabs(odd), odd, 1, 1, 1);
    pixels = Picture(kPhong, Scanner);
    ASSERT_EQ(RenderSetup(scene, view, 0, kPhong, nullptr, CollectPixel, &pixels), 1);
    RenderScene(scene, view);
    for (const double odd : kOdd) {
        for (int i = 0; i < 9; ++i) {
            double p[] = {-0.1, -0.1, 0, 0, 0.1, 0, 0.1, -0.1, 0};
            p[i] = odd;
            DrawTriangle(scene, view, 0, CollectPixel, p, nullptr, nullptr, &pixels);
            DrawLine(scene, view, 0, CollectPixel, p[0], p[1], p[2], p[3], p[4], p[5], kYellow, &pixels);
        }
    }
    SetViewType(scene, view, VIEW_PARALLEL);
    const double farApart[] = {-1, 0, -1.7e308, 1, 0, 1.7e308, 0, 1, 1.7e308};
    CreateTri(scene, farApart, nullptr);
    HiddenLine(scene, view, 0, 0, nullptr, CollectPixel, &pixels);
    EXPECT_THAT(pixels, Each(IsWithin(0, 99)));
}

} // namespace
