/*
 * Traces small scenes of exactly known geometry and compares pixels, depths and ray counts with
 * fixed numbers. A test fills the scene, sets the view and calls Picture, Probe, TraceWith or Dot,
 * which hand back what the tracer reported. Scene, view and counters come from Studio and keep
 * their state within a test, so later expectations build on earlier changes. Points are tested
 * against the depths kept for the view, so the order of Picture, SetZBuffer and RenderSetup
 * matters.
 */
#include "renderer/Studio.h"

#include <algorithm>

namespace vextral::test {
namespace {

class TracerTest : public Studio {
protected:
    TracerTest() { SetDefaultTexture(scene, CreateMatteTexture(scene, 1, 0, 0)); }

    /// A unit sphere, lit from the eye, in 64 x 64 pixels.
    VxHandle RedBall()
    {
        LightAt(0, 0, -4);
        LookAtOrigin({0, 0, -4}, 60, 64);
        return CreateSphere(scene, 0, 0, 0, 1);
    }

    static int Hits(const std::vector<Pixel>& pixels)
    {
        return int(std::ranges::count(pixels, PIXEL_HIT, &Pixel::kind));
    }

    // Size 0 chooses the thin point, another size the fat one. Both report through CollectPixel
    // into the local vector, so an empty result means that nothing was drawn.
    std::vector<Pixel> Dot(const RtVector& at, double size = 0)
    {
        std::vector<Pixel> pixels;
        const float color[4] = {0, 1, 0, 1};
        if (size == 0)
            DrawPoint(scene, view, DEVICE_CALLBACKS, CollectPixel, at.x, at.y, at.z, color, &pixels);
        else
            DrawFatPoint(scene, view, 0, CollectPixel, at.x, at.y, at.z, size, color, &pixels);
        return pixels;
    }
};

TEST_F(TracerTest, FirstPicture)
{
    VxHandle sphere = CreateSphere(scene, 0, 0, 0, 1), light = LightAt(0, 0, -10);
    LookAtOrigin({0, 0, -5}, 90, 100);
    auto pixels = Picture();
    ASSERT_EQ(pixels.size(), 10000u);
    // Pixels arrive row by row with x running fastest; the lookups by y * 100 + x below rely on
    // it.
    for (int i = 0; i < 10000; ++i)
        ASSERT_EQ(std::pair(pixels[i].x, pixels[i].y), std::pair(i % 100, i / 100));
    EXPECT_EQ(Hits(pixels), 333);
    // Pixel x looks through (x - 50) / 50 of the half width, which is 1 at 90 degrees. The rim of
    // the ball appears at 1 / sqrt(24) = 0.204, so 10 / 50 still hits and 11 / 50 misses.
    for (int x = 0; x < 100; ++x)
        EXPECT_EQ(pixels[5000 + x].kind, x >= 40 && x <= 60 ? PIXEL_HIT : PIXEL_BACKGROUND) << x;

    // Red is 0.1 plus 0.9 times the cosine between normal and light: at x = 60 that is 0.1 + 0.9 *
    // 0.294645 = 0.365181. The point doubles as the normal on a unit sphere about the origin, and
    // zero red marks the miss.
    const struct {
        int x, y;
        double red, distance;
        RtVector point, uv;
    } cases[] = {{50, 50, 1, 4, {0, 0, -1}, {0.75, 0.5}},
                 {55, 50, 0.904029, 4.107733, {0.408735, 0, -0.912653}, {0.682985, 0.5}},
                 {50, 45, 0.904029, 4.107733, {0, 0.408735, -0.912653}, {0.75, 0.634030}},
                 {58, 50, 0.710277, 4.324035, {0.683156, 0, -0.730272}, {0.630303, 0.5}},
                 {60, 50, 0.365181, 4.706787, {0.923077, 0, -0.384615}, {0.562833, 0.5}},
                 {0, 0, 0, kMiss, {}, {}}};
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        const Pixel& pixel = pixels[c.y * 100 + c.x];
        EXPECT_THAT(pixel.Rgb(), Is(c.red, 0, 0));
        EXPECT_EQ(pixel.rgba[3], 1);
        EXPECT_NEAR(pixel.distance, c.distance, 2e-6);
        EXPECT_THAT(pixel.Local(), Is(c.point));
        EXPECT_THAT(pixel.Normal(), Is(c.point));
        EXPECT_THAT(pixel.Uv(), Is(c.uv));
        EXPECT_EQ(pixel.prim, c.red ? sphere : nullptr);
    }
    EXPECT_EQ(std::pair(Counters().eye, Counters().rays), std::pair(10000, 20000));

    SetLightLocation(scene, light, 5, 5, -5);
    pixels = Picture();
    EXPECT_THAT(pixels[5050].Rgb(), Is(0.543129, 0, 0));
    EXPECT_THAT(pixels[5055].Rgb(), Is(0.736849, 0, 0));
    SetPrimTexture(scene, sphere, CreateShinyTexture(scene, 1, 0, 0));
    EXPECT_THAT(Picture()[5055].Rgb(), Is(0.569693, 0.045127, 0.045127));
}

TEST_F(TracerTest, SecondPictureAndItsDepths)
{
    RedBall();
    const auto pixels = Picture();
    EXPECT_EQ(Hits(pixels), 641);
    for (const auto& [x, red] : {std::pair{32, 1.0}, {40, 0.8386}, {44, 0.5793}, {46, 0.2809}, {47, 0.0}})
        EXPECT_THAT(pixels.at(32 * 64 + x).Rgb(), Is(red, 0, 0, 1e-4)) << x;
    EXPECT_EQ(GetZBufferEntry(scene, view, 32, 32), 3);
    EXPECT_EQ(GetZBufferEntry(scene, view, 64, -1), kMiss);
    for (const Pixel& pixel : pixels)
        ASSERT_EQ(GetZBuffer(scene, view)[pixel.y][pixel.x], pixel.distance);
}

TEST_F(TracerTest, AspectWidensAParallelView)
{
    Wall(0, nullptr);
    SetViewType(scene, view, VIEW_PARALLEL);
    SetViewScale(scene, view, 3);
    SetViewAspect(scene, view, 2);
    SetViewResolution(scene, view, 4, 2);
    const auto pixels = Picture();
    // The scale is half the height, and the aspect makes half the width 6. Pixels are 12 / 4 = 3
    // wide and 6 / 2 = 3 high and look through their upper left corner, so the last one sees x =
    // -6 + 3 * 3 and y = 3 - 3.
    EXPECT_THAT(pixels.front().Local(), Is(-6, 3, 0));
    EXPECT_THAT(pixels.back().Local(), Is(3, 0, 0));
}

TEST_F(TracerTest, WithoutDepthEverythingIsBackground)
{
    RedBall();
    SetBackgroundColor(scene, 0.25, 0.5, 0.75);
    SetMaxTracingDepth(scene, 0);
    const Pixel middle = Picture().at(32 * 64 + 32);
    EXPECT_EQ(std::pair(middle.kind, middle.distance), std::pair(int(PIXEL_BACKGROUND), kMiss));
    EXPECT_THAT(middle.Rgb(), Is(0.25, 0.5, 0.75));
}

TEST_F(TracerTest, ChangesAfterASetupShowInTheNextTrace)
{
    VxHandle sphere = CreateSphere(scene, 9, 0, 0, 1), added = nullptr;
    // The changes build on each other, so their order counts. With radius 15 the ball is centred 9
    // beside the ray, which leaves it at z = sqrt(225 - 81) = 12; the probe starts inside at z =
    // -5 and travels 17.
    const std::pair<std::function<void()>, float> steps[] = {
        {[&] { TranslatePrim(nullptr, sphere, -9, 0, 0); }, 4},
        {[&] { HidePrim(scene, sphere); }, kMiss},
        {[&] { ShowPrim(scene, sphere); }, 4},
        {[&] { added = Wall(-3, nullptr); }, 2},
        {[&] { DeletePrim(scene, added); }, 4},
        {[&] { RemovePrimTransform(scene, sphere); }, kMiss},
        {[&] { SetSphereRadius(scene, sphere, 15); }, 17},
        {[&] { DeleteAllPrims(scene); }, kMiss},
    };
    for (const auto& step : steps) {
        SetupTracer(scene, view, 0);
        step.first();
        EXPECT_EQ(Probe({0, 0, -5}, {0, 0, 1}).distance, step.second) << "step " << &step - steps;
    }
}

TEST_F(TracerTest, AntiAliasingReportsPreviewsThenAsksThenFinishesTheRowAbove)
{
    Wall(0, Glowing(1, 1, 1));
    SetViewResolution(scene, view, 2, 2);
    std::string calls;
    const auto onPixel = [&](int x, int y, const PixelRecord& pixel) {
        calls += (pixel.kind == PIXEL_HIT ? "p" : "f") + std::to_string(x) + std::to_string(y) + " ";
        return false;
    };
    TraceWith(AATracer, 0, onPixel, [&] { return calls += "? ", false; });
    // Previews (p) of both rows come first, then the finished pixels (f), with a question after
    // each row but the last. The 2 x 2 pixels share 3 x 3 corners, hence nine eye rays.
    EXPECT_EQ(calls, "p00 p10 ? p01 p11 ? f00 f10 ? f01 f11 ");
    EXPECT_EQ(Counters().eye, 9) << "a plain picture costs its corners only";
}

TEST_F(TracerTest, AntiAliasingAveragesAnEdge)
{
    // White covers the left 0.4 of the only pixel.
    Wearing(Glowing(1, 1, 1), CreateBox(scene, -9, -9, 0, -0.2, 9, 1));
    SetViewType(scene, view, VIEW_PARALLEL);
    SetViewScale(scene, view, 1);
    SetViewResolution(scene, view, 1, 1);
    // The pixel spans x from -1 to 1, so two of its four corners are white. A split adds five
    // rays: at depth 2 the samples at x = 0 are black and 3 of 9 are white. Depth 3 also splits
    // the two left quarters, 9 + 2 * 5 = 19; depth 4 splits two parts of each, 19 + 4 * 5 = 39,
    // and gives (1 + 2.0 / 3) / 4 = 5.0 / 12.
    const struct {
        int depth;
        double threshold, grey;
        int rays;
    } cases[] = {{0, 0.01, 0.5, 4},    {1, 0.01, 0.5, 4},     {2, 3.5, 0.5, 4},       {2, 0.01, 1.0 / 3, 9},
                 {-1, -1, 1.0 / 3, 9}, {6, 0.01, 1.0 / 3, 9}, {3, 0.01, 1.0 / 3, 19}, {4, 0.01, 5.0 / 12, 39}};
    for (const auto& c : cases) {
        SetAliasDepth(scene, c.depth);
        SetAliasThreshold(scene, c.threshold);
        // Entry 0 is the preview of the only pixel, entry 1 its finished color.
        EXPECT_THAT(Picture(0, AATracer).at(1).Rgb(), IsGrey(c.grey)) << "case " << &c - cases;
        EXPECT_EQ(Counters().eye, c.rays) << "case " << &c - cases;
    }
}

TEST_F(TracerTest, LensBlursAllButTheDistanceOfTheInterest)
{
    VxHandle half = Wearing(Glowing(1, 1, 1), CreateBox(scene, -90, -90, 0, 0.001, 90, 0.0001));
    LookAtOrigin({0, 0, -5}, 1, 2);
    SetViewAperture(scene, view, 0.5);
    SetViewBlurSamples(scene, view, 199);
    SetViewFocalDistance(scene, view, 15); // the interest decides
    // Pixel (1, 1) looks at x = 0, just inside the edge at 0.001. Rays from all over the lens meet
    // there at distance 5; once the box is 15 away they have spread again and about half of them
    // pass it.
    EXPECT_THAT(Picture().at(3).Rgb(), IsGrey(1));
    EXPECT_EQ(Counters().eye, 4 * 200);
    TranslatePrim(scene, half, 0, 0, 10);
    EXPECT_THAT(Picture().at(3).Rgb(), IsGrey(0.5, 0.12));
    EXPECT_NEAR(GetZBufferEntry(scene, view, 1, 1), 15, 0.01) << "the nearest sample";
}

TEST_F(TracerTest, PointsAreHiddenByThePictureAndBehindTheEye)
{
    RedBall();
    EXPECT_THAT(Dot({0, 0, -2}), testing::IsEmpty()) << "the view is not set up";
    Picture();
    const auto seen = Dot({0.001, -0.001, -2});
    ASSERT_EQ(seen.size(), 1u);
    EXPECT_EQ(std::pair(seen[0].x, seen[0].y), std::pair(32, 32));
    EXPECT_THAT(seen[0].Rgb(), Is(0, 1, 0));
    EXPECT_EQ(GetZBufferEntry(scene, view, 32, 32), 3);
    for (const RtVector& hidden : {RtVector{0, 0, 2}, {0, 0, -9}, {0, 0, -4}, {50, 0, 0}, {1e300, 0, 0}, {NAN, 0, 0}})
        EXPECT_EQ(Dot(hidden).size() + Dot(hidden, 3).size(), 0u);

    SetZBuffer(scene, view, std::vector<float>(64 * 64, 1).data());
    EXPECT_THAT(Dot({0, 0, -2}), testing::IsEmpty());
    EXPECT_EQ(RenderSetup(scene, view, DEVICE_OPENGL, 0, nullptr, nullptr, nullptr), 0);
    EXPECT_EQ(RenderSetup(scene, view, DEVICE_CALLBACKS, 0, nullptr, nullptr, nullptr), 1);
    // The setup that succeeded has dropped the depths set above, so even a point behind the ball
    // is drawn.
    EXPECT_EQ(Dot({0, 0, 2}).size(), 1u);
}

TEST_F(TracerTest, FatPointIsASmoothDiscAtItsPlaceWithinThePixel)
{
    SetViewType(scene, view, VIEW_PARALLEL);
    SetViewScale(scene, view, 20);
    SetViewResolution(scene, view, 40, 40); // a unit is a pixel
    SetupTracer(scene, view, 0);
    const int kernel[5][5] = {{0, 18, 24, 0, 0}, {18, 237, 247, 40, 0}, {24, 247, 253, 50, 0}, {0, 40, 50, 0, 0}, {}};
    for (const bool mirrored : {false, true}) {
        double alpha[5][5] = {};
        for (const Pixel& pixel : Dot({mirrored ? 0.95 : 0.05, -0.05, 0}, 2))
            alpha[pixel.y - 18][mirrored ? 22 - pixel.x : pixel.x - 18] = pixel.rgba[3];
        for (int i = 0; i < 25; ++i)
            EXPECT_NEAR(alpha[i / 5][i % 5] * 255, kernel[i / 5][i % 5], 1.01) << i;
    }
    // A unit is a pixel, so the alphas add up to the area of the disc. Its radius is half the size
    // plus 0.25, where 0.5 counts as 1 and 20 as 8: 7 / 2 + 0.25 = 3.75.
    for (const auto& [size, radius] : {std::pair{0.5, 0.75}, {7.0, 3.75}, {20.0, 4.25}}) {
        double area = 0;
        for (const Pixel& pixel : Dot({0.5, -0.45, 0}, size))
            area += pixel.rgba[3];
        EXPECT_NEAR(area, M_PI * radius * radius, 0.05) << size;
    }
}

} // namespace
} // namespace vextral::test
