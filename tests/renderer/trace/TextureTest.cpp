/*
 * Checks at which point a texture or image is looked up and what the shape then shows. Glowing
 * colors make the answer visible without a light, and ShowingItsPoint returns the coordinates
 * themselves as color, so a probe reads off what a chain of transforms did. For images, WallColor
 * turns x and y on a wall into the place that is looked up, and Patch covers a strip with one
 * color. User textures are callbacks that read or write the record and the surface. Further tests
 * delete textures and maps and check what the shapes fall back to.
 */
#include "renderer/Studio.h"

#include <bit>
#include <span>

namespace vextral::test {
namespace {

constexpr RtVector kRed{1, 0, 0}, kGreen{0, 1, 0}, kBlue{0, 0, 1}, kWhite{1, 1, 1};

class TextureTest : public Studio {
protected:
    VxHandle Checker() { return CreateCheckerTexture(scene, Glowing(1, 0, 0), Glowing(0, 1, 0)); }

    /// Glows with the place where it is asked.
    VxHandle ShowingItsPoint()
    {
        const TextureCallback show = [](TextureRecord* record, Surface* surface, void*) {
            std::copy_n(record->texture_point, 3, surface->color);
            surface->emissive = 1;
            return 0;
        };
        return CreateUserTexture(scene, show, nullptr, nullptr);
    }

    /// One color over x from `from` to `to`.
    VxHandle Patch(const RtVector& color, double from, double to, float priority, int mapping = MAPPING_WORLD_XZ)
    {
        // A map works on the caller's bytes, not on a copy, so each patch needs its own entry in a
        // member that outlives the call. at() throws at the ninth patch of a test.
        auto& pixel =
            m_pixels.at(m_patches++) = {uint8_t(255 * color.x), uint8_t(255 * color.y), uint8_t(255 * color.z), 255};
        return CreateImageMap2(scene, 1, 1, 4, pixel.data(), from, to, -9, 9, priority, mapping, INTERPOLATION_NEAREST);
    }

    RtVector WallColor(double u, double v) { return Probe({u, v, -1}, {0, 0, 1}).Rgb(); }

private:
    std::array<std::array<uint8_t, 4>, 8> m_pixels;
    size_t m_patches = 0;
};

TEST_F(TextureTest, CheckerAlternatesAlsoBelowZeroAndFarOut)
{
    VxHandle checker = Checker();
    Floor(checker);
    // An even sum of the two square numbers gives the second texture, an odd one the first. Below
    // zero the number is rounded down: -0.5 lies in square -1, while cutting toward zero would
    // make it 0 and turn the color green.
    EXPECT_THAT(FloorColor(0.5, 0.5), Is(kGreen));
    EXPECT_THAT(FloorColor(1.5, 0.5), Is(kRed));
    EXPECT_THAT(FloorColor(-0.5, 0.5), Is(kRed));
    EXPECT_THAT(FloorColor(-0.5, -0.5), Is(kGreen));
    // An odd shift swaps the colors. This one does not fit into 32 bits, so a square number kept
    // in such an integer would overflow.
    TranslateTexture(scene, checker, 5000000001, 0, 0);
    EXPECT_THAT(FloorColor(0.5, 0.5), Is(kRed));
    EXPECT_THAT(FloorColor(1.5, 0.5), Is(kGreen));
}

TEST_F(TextureTest, ACheckeredSideOnABorderBetweenSquaresIsOfOnePiece)
{
    Wearing(Checker(), CreateBox(scene, 0, 0, 0, 2, 2, 2));
    LookAtOrigin({0.7, 0.9, -6.1}, 25, 100);
    int counted = 0;
    for (const Pixel& pixel : Picture()) {
        const RtVector place = pixel.Local();
        // Keeps only hits on the side z = 0, which lies exactly between squares -1 and 0, and
        // drops a strip around the real border at x = 1. Rounding of z must not speckle the side:
        // it belongs to square 0 throughout.
        if (pixel.kind != PIXEL_HIT || std::fabs(place.z) > 1e-4 || std::fabs(place.x - 1) < 0.1)
            continue;
        ++counted;
        ASSERT_THAT(pixel.Rgb(), Is(place.x < 1 ? kGreen : kRed)) << place.x << ' ' << place.y;
    }
    EXPECT_GT(counted, 300);
}

TEST_F(TextureTest, NestedCheckersCostTheirDepthNotTheirNumberOfSquares)
{
    VxHandle texture = Chalk();
    // Each level uses the one before twice, so visiting all branches would mean 2^64 lookups. The
    // test can end only if one branch is followed at each level, also where a shadow ray asks
    // whether the sphere is clear.
    for (int level = 0; level < 64; ++level)
        texture = CreateCheckerTexture(scene, texture, CreateTextureReference(scene, texture));
    Floor(texture);
    CreateDirectionalLight(scene);
    Wearing(texture, CreateSphere(scene, 0, 3, 0, 1));
    EXPECT_THAT(FloorColor(5, 5, kAllRays), IsGrey(1));
    EXPECT_THAT(FloorColor(0, 0, kAllRays), IsGrey(0));
}

TEST_F(TextureTest, TransformsOfAChainAddUp)
{
    VxHandle target = ShowingItsPoint();
    VxHandle inner = CreateTextureReference(scene, target), outer = CreateTextureReference(scene, inner);
    Floor(CreateCheckerTexture(scene, outer, outer));
    TranslateTexture(scene, outer, 1, 0, 0);
    ScaleTexture(scene, inner, 2, 2, 2);
    // The transforms are undone from the outside in: 5 - 1 = 4, then x and z are halved to (2, 0,
    // 3). The quarter turn of the target makes this (-3, 0, 2), and without the scale of inner it
    // is (-6, 0, 4).
    EXPECT_THAT(FloorColor(5, 6), Is(2, 0, 3));
    RotateTexture(scene, target, 0, 90, 0);
    EXPECT_THAT(FloorColor(5, 6), Is(-3, 0, 2));
    RemoveTextureTransform(scene, inner);
    EXPECT_THAT(FloorColor(5, 6), Is(-6, 0, 4));
    EXPECT_EQ(GetReferencedTexture(scene, outer), target);
    EXPECT_EQ(CreateTextureReference(scene, nullptr), nullptr);
}

TEST_F(TextureTest, SharedTextureIsMovedByEachOfItsShapes)
{
    VxHandle texture = ShowingItsPoint(), floor = Floor(texture);
    TranslatePrim(scene, floor, 1, 0, 0);
    TranslatePrim(scene, Wearing(texture, CreateSphere(scene, 0, -9, 0, 1)), 0, 0, 2);
    // The shared texture has taken the floor's move in x and the sphere's in z: (5 - 1, 0, 6 - 2).
    // Removing the floor's transform clears both.
    EXPECT_THAT(FloorColor(5, 6), Is(4, 0, 4));
    RemovePrimTransform(scene, floor);
    EXPECT_THAT(FloorColor(5, 6), Is(5, 0, 6));
}

TEST_F(TextureTest, AFlattenedShapeLeavesThePatternToTheOthersAndHasAFiniteLight)
{
    VxHandle checker = CreateCheckerTexture(scene, Chalk(), Glowing(1, 0, 0));
    Floor(checker);
    LightAt(0, 9, 0);
    const RtVector before = FloorColor(0.5, 1.5);
    VxHandle ball = Wearing(checker, CreateSphere(scene, 0, 0, 0, 1));
    // Neither these factors nor the 0 below have a usable inverse. The checker shared with the
    // floor must come out of all of them unchanged, to the last bit.
    for (const double factor : {double(NAN), HUGE_VAL}) {
        ScalePrim(scene, ball, 1, factor, 1);
        ScaleTexture(scene, checker, 1, factor, 1);
    }
    ScalePrim(scene, ball, 1, 0, 1);
    EXPECT_EQ(FloorColor(0.5, 1.5), before);

    LookAtOrigin({0, 5, -5}, 20, 20);
    SetViewType(scene, view, VIEW_PERSPECTIVE);
    std::vector<Pixel> drawn;
    Render(scene, view, 0, RENDER_SMOOTH | RENDER_PHONG | RENDER_TWO_SIDED, nullptr, CollectPixel, &drawn);
    EXPECT_GT(drawn.size(), 100u);
    for (const Pixel& pixel : drawn)
        ASSERT_TRUE(pixel.Rgb().IsFinite() && pixel.Normal().IsFinite());
}

TEST_F(TextureTest, UserTextureMayBendTheNormalButNotMoveTheLocalPoint)
{
    const TextureCallback bend = [](TextureRecord* record, Surface* surface, void*) {
        *record = {{}, {0.8, 0.6, 0}, {7, 8, 0}, {}, {0, -1, 0}, {9, 9, 9}, 9, 9};
        surface->ior += 1;
        return 0;
    };
    VxHandle texture = CreateUserTexture(scene, bend, nullptr, nullptr);
    Floor(texture);
    CreateDirectionalLight(scene);
    const Pixel pixel = Probe({1, 1, 2}, {0, -1, 0});
    EXPECT_THAT(pixel.Rgb(), IsGrey(0.8 * 0.6));
    EXPECT_THAT(pixel.Normal(), Is(0.8, 0.6, 0));
    EXPECT_THAT(pixel.Uv(), Is(7, 8, 0));
    EXPECT_THAT(pixel.Local(), Is(1, 0, 2));

    TextureRecord record{};
    Surface surface{};
    EvaluateTexture(scene, texture, &record, &surface);
    // The initial 1, plus one evaluation for each of the four rays of the probe and one for
    // EvaluateTexture.
    EXPECT_EQ(surface.ior, 1 + 5) << "the block keeps its values from call to call";
    EXPECT_EQ(std::tuple(record.uv[0], record.local_point[0], record.depth), std::tuple(7.0, 0.0, 0.0));
}

TEST_F(TextureTest, ReflectedRaysBringSurfaceCoordinatesToo)
{
    VxHandle mirror = Glass(0);
    SetTextureReflection(scene, mirror, 1);
    Wall(0, mirror);
    // The mirrored ray meets the ball at (0, 0, -8), where u is 0.25 and v is 0.5. The patch
    // covers only u from 0.2 to 0.3, so a ray without surface coordinates would miss it.
    VxHandle ball = CreateSphere(scene, 0, 0, -9, 1), map = Patch(kBlue, 0.2, 0.3, 0, MAPPING_UV);
    SetPrimImage(scene, ball, map);
    EXPECT_THAT(Probe({0, 0, -1}, {0, 0, 1}, RENDER_REFLECT).Rgb(), Is(kBlue));

    const TextureCallback showUv = [](TextureRecord* record, Surface* surface, void*) {
        std::copy_n(record->uv, 3, surface->color);
        surface->emissive = 1;
        return 0;
    };
    SetPrimImage(scene, ball, nullptr);
    SetPrimTexture(scene, ball, CreateTextureReference(scene, CreateUserTexture(scene, showUv, nullptr, nullptr)));
    EXPECT_THAT(Probe({0, 0, -1}, {0, 0, 1}, RENDER_REFLECT).Rgb(), Is(0.25, 0.5, 0));
}

TEST_F(TextureTest, ReleaseFunctionsRunOnce)
{
    int released = 0;
    const ReleaseCallback release = [](void* user) { ++*static_cast<int*>(user); };
    VxHandle texture = CreateUserTexture(scene, nullptr, release, &released);
    EXPECT_EQ(GetUserTextureData(scene, texture), &released);
    CreateUserTexture(scene, nullptr, release, &released);
    CreateVolume(scene, nullptr, release, &released);
    DeleteTexture(scene, texture);
    DeleteTexture(scene, texture);
    EXPECT_EQ(released, 1);
    FreeScene(std::exchange(scene, nullptr));
    EXPECT_EQ(released, 3);
}

TEST_F(TextureTest, ShapesFallBackToTheirColorWhenTheirTextureIsDeleted)
{
    VxHandle floor = Floor(nullptr);
    SetPrimColor(scene, floor, 0, 0, 1);
    LightAt(0, -5, 0);
    // The deletion has to show through each wrapper: a reference or checker that has lost its
    // target counts as no texture at all.
    const std::function<VxHandle(VxHandle)> wrappers[] = {
        [](VxHandle t) { return t; }, [&](VxHandle t) { return CreateTextureReference(scene, t); },
        [&](VxHandle t) { return CreateCheckerTexture(scene, t, t); }};
    for (const auto& wrap : wrappers) {
        VxHandle texture = Glowing(1, 0, 0);
        SetPrimTexture(scene, floor, wrap(texture));
        EXPECT_THAT(FloorColor(0, 0), Is(kRed));
        DeleteTexture(scene, texture);
        EXPECT_THAT(FloorColor(0, 0, kAllRays | RENDER_VOLUMES), Is(kBlue));
    }
}

TEST_F(TextureTest, ImageIsSampledFromItsTopLeftTexelToItsLast)
{
    VxHandle map = CreateInternalImageMap(scene, 2, 2);
    SetImageMapPixel(scene, map, 0, 0, 255, 0, 0, 255);
    SetImageMapPixel(scene, map, 1, 0, 0, 255, 0, 255);
    SetImageMapPixel(scene, map, 0, 1, 0, 0, 255, 255);
    // These places lie outside the 2 x 2 texels. No 9 turns up in the bytes below, so such writes
    // are dropped. The bytes also show that the last row is stored first.
    for (const auto& [column, row] : {std::pair{2, 0}, {0, 2}, {-1, 0}, {0, -1}})
        SetImageMapPixel(scene, map, column, row, 9, 9, 9, 9);
    EXPECT_THAT(std::span(static_cast<uint8_t*>(GetImageMapBits(scene, map)), 16),
                testing::ElementsAre(0, 0, 255, 255, 0, 0, 0, 0, 255, 0, 0, 255, 0, 255, 0, 255));

    VxHandle wall = Wall(0, nullptr);
    SetPrimColor(scene, wall, 0.5, 0.5, 0.5);
    SetPrimImage(scene, wall, map);
    // The nearest texel is the position times (size - 1), rounded down: 0.9 still gives texel 0,
    // and only 1 reaches the last. Beyond the extents the wall is white, not its own grey.
    EXPECT_THAT(WallColor(0.9, 0.9), Is(kRed));
    EXPECT_THAT(WallColor(1, 0), Is(kGreen));
    EXPECT_THAT(WallColor(0, 1), Is(kBlue));
    EXPECT_THAT(WallColor(1.01, 0), Is(kWhite));
    SetImageMapInterpolation(scene, map, INTERPOLATION_BILINEAR);
    SetImageMapExtents(scene, map, -2, 2, 0, 2);
    // Here u is 0.25 and v is 0.5, so red and blue weigh 0.75 * 0.5 each and green 0.25 * 0.5. The
    // fourth texel was never set and adds black.
    EXPECT_THAT(WallColor(-1, 1), Is(0.375, 0.125, 0.375));
    EXPECT_THAT(WallColor(2, 2), IsGrey(0));

    SetPrimTexture(scene, wall, CreateMatteTexture(scene, 0, 0, 0));
    EXPECT_THAT(WallColor(-2, 0), Is(0.1, 0, 0)) << "with a texture it is lit, in place of that one's color";
    SetImageMapExtents(scene, map, 0, 0, 0, 1);
    EXPECT_THAT(WallColor(0, 0), IsGrey(0.1)) << "a map without extent takes no part";
}

TEST_F(TextureTest, ImageCoversTheWholeSideThatLiesOnItsBorder)
{
    VxHandle box = CreateBox(scene, 0, 0, 0, 0.7, 1, 1);
    SetPrimImage(scene, box, Patch(kBlue, 0, 0.7, 0, MAPPING_UV));
    // The rays reach x = 0.7 at z from 0.52 to 0.88, each with its own rounding, and a hit that
    // comes out a hair beyond the border must still get the image.
    for (int i = 1; i < 20; ++i)
        EXPECT_THAT(Probe({5, 0.5, 0.5}, RtVector{-4.3, 0, i / 50.0}.Normalized()).Rgb(), Is(kBlue)) << i;
}

TEST_F(TextureTest, RowsOfThreeChannelsArePadded)
{
    std::vector<uint8_t> pixels(2 * 12);
    VxHandle map = CreateImageMap2(scene, 3, 2, 3, pixels.data(), 0, 1, 0, 1, 0, 77, 0);
    SetImageMapPixel(scene, map, 2, 0, 0, 255, 0, 7);
    std::vector<uint8_t> expected(2 * 12);
    // A row of 3 * 3 bytes is padded to 12, and row 0 is stored last, so it starts at byte 12.
    // Column 2 adds 6 and green 1. The alpha of 7 has no place in three channels.
    expected[12 + 7] = 255;
    EXPECT_EQ(pixels, expected);
    SetPrimImage(scene, Wall(0, nullptr), map);
    const Pixel pixel = Probe({1, 0, -1}, {0, 0, 1});
    EXPECT_THAT(pixel.rgba, testing::ElementsAre(0, 1, 0, 1));

    EXPECT_EQ(CreateImageMap2(scene, 3, 2, 1, pixels.data(), 0, 1, 0, 1, 0, 0, 0), nullptr);
    EXPECT_EQ(CreateImageMap(scene, 3, 2, nullptr), nullptr);
    EXPECT_EQ(CreateInternalImageMap(scene, 0, -2), nullptr);
}

TEST_F(TextureTest, HighestPriorityWinsUnderTheMappingOfTheLastMapAdded)
{
    VxHandle floor = Floor(nullptr), other = CreateSphere(scene, 0, -9, 0, 1);
    TranslatePrim(scene, floor, 10, 0, 0);
    // Green is added last, so its local mapping holds for red as well. On the moved floor 11.5 is
    // local 1.5, where both lie and red wins by 2 to 1, and 12.5 is local 2.5, where only green
    // lies.
    VxHandle red = Patch(kRed, 0, 2, 2), green = Patch(kGreen, 1, 3, 1, MAPPING_LOCAL_XZ);
    AddPrimImage(scene, floor, red);
    AddPrimImage(scene, floor, green);
    AddPrimImage(scene, other, Patch(kBlue, -99, 99, 9));
    AddPrimImage(scene, other, green); // leaves the floor's chain alone
    EXPECT_THAT(FloorColor(11.5, 0), Is(kRed));
    EXPECT_THAT(FloorColor(12.5, 0), Is(kGreen));

    // Adding red again makes it the last map, and its world mapping then holds for green too: 2.5
    // lies between 1 and 3 without the floor's shift.
    AddPrimImage(scene, floor, red);
    EXPECT_EQ(GetPrimImage(scene, floor), red);
    EXPECT_THAT(FloorColor(2.5, 0), Is(kGreen));
    DeleteImageMap(scene, red);
    EXPECT_THAT(FloorColor(11.5, 0), Is(kGreen));
    DeleteImageMap(scene, green);
    EXPECT_EQ(GetPrimImage(scene, floor), nullptr);
}

} // namespace
} // namespace vextral::test
