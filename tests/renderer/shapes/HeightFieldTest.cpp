#include "renderer/Inspection.h"

namespace vextral::test {
namespace {

/// A grid with its row pointers.
template <class Sample>
struct Rows {
    Rows(int width, int length, Sample value = 0) : samples(size_t(width) * length, value)
    {
        for (int row = 0; row < length; ++row)
            pointers.push_back(&samples[size_t(row) * width]);
    }

    std::vector<Sample> samples;
    std::vector<Sample*> pointers;
};

/// Collects polygons as a view with this matrix shows them in 100 x 100 pixels.
struct Watcher final : PolygonTarget {
    explicit Watcher(const RtMatrix& matrix) : PolygonTarget({matrix, 100, 100}, false) {}

    bool ScanPolygon(const Prim*, const SurfacePolygon&) override { return true; }

    bool ScanProjectedPolygon(const Prim*, const SurfacePolygon& polygon, bool clip) override
    {
        polygons.push_back(polygon);
        clipped += clip;
        return false;
    }

    std::vector<SurfacePolygon> polygons;
    size_t clipped = 0;
};

class HeightFieldTest : public Inspection {
protected:
    float HeightAt(VxHandle field, int column, int row)
    {
        float height = -999;
        GetHeightFieldPoint(scene, field, column, row, &height);
        return height;
    }

    VxHandle Roughened(VxHandle field, double low, double high)
    {
        for (int row = 0; row < GetHeightFieldLength(scene, field, nullptr); ++row)
            for (int column = 0; column < GetHeightFieldWidth(scene, field, nullptr); ++column)
                SetHeightFieldPoint(scene, field, column, row,
                                    float(low + (high - low) * random.Next() / Random::kMax));
        return field;
    }

    RtVector Any() { return {random.NextSigned(), random.NextSigned(), random.NextSigned()}; }

    HitRecord Down(double x, double z) { return Nearest({{x, 200, z}, {0, -1, 0}}); }

    Watcher Watch(VxHandle field, const RtMatrix& matrix)
    {
        World().PrepareShapes(Purpose::Polygons);
        Watcher watcher(matrix);
        EXPECT_FALSE(As<Prim>(field)->Tesselate(watcher, 100));
        return watcher;
    }

    /// Looks down, with so many pixels to a cell.
    static RtMatrix FromAbove(double pixels)
    {
        return {{{pixels, 0, 0, 0}, {0, 0, -1, 0}, {0, pixels, 0, 0}, {0, 0, 200, 1}}};
    }

    /// Compares the walk with a search of all the field's triangles.
    void ExpectSameHitsAsItsTriangles(VxHandle field, const std::function<Ray(int)>& rayNumber)
    {
        SetHeightFieldThresholds(scene, field, 0, 0);
        const std::vector<SurfacePolygon> triangles = Watch(field, FromAbove(0.1)).polygons;
        int hits = 0;
        for (int i = 0; i < 250 && !HasFailure(); ++i) {
            const Ray ray = rayNumber(i);
            double nearest = -1;
            for (const SurfacePolygon& triangle : triangles) {
                const RtVector a = triangle.v[0].world_point - ray.origin, b = triangle.v[1].world_point - ray.origin,
                               c = triangle.v[2].world_point - ray.origin, normal = (b - a).Cross(c - a);
                const double approach = normal.Dot(ray.direction), t = normal.Dot(a) / approach;
                const auto within = [&](auto& p, auto& q) { return p.Cross(q).Dot(ray.direction) / approach > -1e-7; };
                if (std::fabs(approach) > 1e-6 * normal.Length() + 1e-12 && t > 1e-6 && (nearest < 0 || t < nearest) &&
                    within(a, b) && within(b, c) && within(c, a))
                    nearest = t;
            }
            EXPECT_NEAR(Nearest(ray).t, nearest, 1e-4) << testing::PrintToString(std::pair(ray.origin, ray.direction));
            hits += nearest > 0;
        }
        EXPECT_GT(hits, 20);
        DeletePrim(scene, field);
    }

    Random random{7};
};

TEST_F(HeightFieldTest, AnEditShowsInTheNextRenderOfTheFieldAndOfItsClones)
{
    VxHandle other = NewScene(), source = CreateHeightField(other, 33, 33), field = CreateClone(scene, source);
    SetHeightFieldPoint(scene, field, 20, 7, 5);
    const Pixel pixel = Probe({-10, 2.5, 7.25}, {1, 0, 0});
    EXPECT_FLOAT_EQ(pixel.distance, 29.5);
    EXPECT_THAT(pixel.Normal(), Is(-0.980581, 0.196116, 0));
    EXPECT_THAT(pixel.Uv(), Is(19.5 / 32, 7.25 / 32, 0));

    SetHeightFieldPoint(other, source, 20, 7, 10);
    FreeScene(other);
    EXPECT_FLOAT_EQ(Probe({-10, 2.5, 7.25}, {1, 0, 0}).distance, 29.25);
    EXPECT_FLOAT_EQ(Probe({-10, 7, 7.25}, {1, 0, 0}).distance, 29.7);
}

TEST_F(HeightFieldTest, IntegerSamplesStayInPlaceTruncateAndWrap)
{
    Rows<unsigned char> bytes(3, 2);
    Rows<unsigned short> words(3, 2);
    VxHandle eight = CreateHeight8(scene, 3, 2, bytes.pointers.data());
    VxHandle sixteen = CreateHeight16(scene, 3, 2, words.pointers.data());
    for (const auto& [field, given, kept] : {std::tuple(eight, 0.5f, 0.5f),
                                             {eight, 1, 0},
                                             {eight, -0.25, 0.75},
                                             {eight, NAN, 0},
                                             {eight, 0.999, 255 / 256.0},
                                             {sixteen, -128, -128},
                                             {sixteen, 129, -127},
                                             {sixteen, 1e30, -128},
                                             {sixteen, 10.3, 10.296875}}) {
        SetHeightFieldPoint(scene, field, 2, 1, given);
        EXPECT_EQ(HeightAt(field, 2, 1), kept) << given;
    }
    const float line[] = {1, 2, 3};
    SetHeightFieldLine(scene, eight, 0, 1, line);
    SetHeightFieldPoint(scene, eight, 3, 0, 0.5);
    EXPECT_THAT(bytes.samples, testing::ElementsAre(0, 0, 0, 0, 0, 255));
    EXPECT_EQ(HeightAt(sixteen, 3, 0), 0);
    EXPECT_EQ(GetHeightFieldData(scene, sixteen, nullptr), words.pointers.data());
    EXPECT_EQ(GetHeightFieldLine(scene, eight, 1, nullptr), bytes.pointers[1]);
    EXPECT_EQ(GetHeightFieldLine(scene, eight, 2, nullptr), nullptr);
    EXPECT_EQ(GetHeightFieldBitDepth(scene, sixteen, nullptr), 16);
}

TEST_F(HeightFieldTest, FloatsAreCopiedAndKeptRowsMayBeFilledUntilTheFirstRender)
{
    Rows<float> floats(2, 2, 3);
    VxHandle field = CreateHeight(scene, 2, 2, floats.pointers.data());
    std::ranges::fill(floats.samples, 7);
    EXPECT_THAT(BoundsOf(field).Upper(), Is(1, 3, 1, 1e-5));
    SetHeightFieldLine(scene, field, 0, 1, floats.pointers[0]);
    EXPECT_NEAR(Down(0.5, 0.5).t, 195, 1e-9);
    SetHeightFieldData(scene, field, 0, 0, floats.pointers.data());
    EXPECT_NEAR(Down(0.5, 0.5).t, 193, 1e-9);

    Rows<unsigned short> words(2, 2);
    CreateHeight16(scene, 2, 2, words.pointers.data());
    std::ranges::fill(words.samples, 32768 + 2560);
    EXPECT_NEAR(Down(0.5, 0.5).t, 190, 1e-9);
}

TEST_F(HeightFieldTest, AFieldWithoutCellsIsPlacedAndEmpty)
{
    Rows<unsigned char> bytes(2, 2);
    float* missing[2] = {};
    for (VxHandle field :
         {CreateHeightField(scene, 1, 5), CreateHeight8(scene, 2, -2, bytes.pointers.data()),
          CreateHeight16(scene, 2, 2, nullptr), CreateHeight(scene, 2, 2, missing),
          CreateSphericalHeightField(scene, 5, 0, 1, 1), CreateSphericalHeight(scene, 5, 5, 1, 1, nullptr)}) {
        ASSERT_TRUE(field);
        SmoothHeightField(scene, field);
        SetSphericalHeightBounds(scene, field, 0, 10, 0, 10);
        EXPECT_EQ(GetHeightFieldWidth(scene, field, nullptr), 0);
        EXPECT_TRUE(PolygonsOf(field).empty());
        EXPECT_FALSE(IsInside(field, {0.5, -1, 0.5}));
    }
    EXPECT_FALSE(Down(0.5, 0.5).prim);
}

TEST_F(HeightFieldTest, TheWalkFindsWhatASearchOfAllTrianglesFinds)
{
    constexpr int kWidth = 35, kLength = 19;
    Rows<unsigned char> bytes(kWidth, kLength);
    Rows<unsigned short> words(kWidth, kLength);
    const auto ray = [&](int i) {
        const RtVector spot = Any();
        Ray r{{17 + 20 * spot.x, 0.5 + spot.y, 9 + 11 * spot.z}, Any()};
        r.direction.y *= i % 2 ? 0.1 : 1;
        if (i % 5 < 3) // along an axis's plane; some of them on a line of the grid
            r.direction[i % 5] = 0;
        if (i % 10 == 0 || i % 10 == 2)
            r.origin[i % 5] = std::round(r.origin[i % 5]);
        r.direction.Normalize();
        return r;
    };
    for (const int chunk : {2, 5, 16, 1, 0, INT32_MAX}) {
        SCOPED_TRACE(chunk);
        VxHandle field = chunk == 2   ? CreateHeight8(scene, kWidth, kLength, bytes.pointers.data())
                         : chunk == 5 ? CreateHeight16(scene, kWidth, kLength, words.pointers.data())
                                      : CreateHeightField(scene, kWidth, kLength);
        SetHeightFieldChunksize(scene, Roughened(field, 0, 0.99), chunk);
        if (chunk == 0) {
            SetHeightFieldPoint(scene, field, 5, 5, NAN);
            SetHeightFieldPoint(scene, field, 20, 9, HUGE_VALF);
        }
        ExpectSameHitsAsItsTriangles(field, ray);
    }
}

TEST_F(HeightFieldTest, ThePlanetsWalkFindsWhatASearchOfAllTrianglesFinds)
{
    const auto ray = [&](int i) {
        RtVector target = Any(), direction = Any();
        if (i % 5 == 0) // over a pole, or through the centre
            target = {0, i % 10 ? target.y * 1.5 : 0, 0};
        if (i % 7 < 3)
            direction = {double(i % 7 == 0), i % 7 == 1 ? direction.y : 0, double(i % 7 == 2)};
        direction.Normalize();
        return Ray{target - direction * (i % 3 ? 3 : 0.3), direction};
    };
    struct Case {
        int width, length;
        double scale;
        std::array<double, 4> ranges;
    };
    for (const auto& [width, length, scale, r] : {Case{25, 13, 0.5, {-90, 90, 0, 360}},
                                                  {6, 30, -0.4, {-100, 100, -10, 400}},
                                                  {17, 9, 0.3, {-30, 90, 100, 300}},
                                                  {9, 7, 0.3, {80, -70, 350, 20}},
                                                  {2, 5, 0.2, {-90, 90, 10, 270}},
                                                  {12, 8, -2.5, {-90, 90, 0, 360}}, // radii of both signs
                                                  {7, 6, -2.2, {-20, 70, 30, 200}},
                                                  {4, 3, 0.1, {-90, 90, 0, 360}}}) {
        SCOPED_TRACE(width);
        VxHandle planet = Roughened(CreateSphericalHeightField(scene, width, length, 1, scale), 0, 1);
        if (width != 25)
            SetSphericalHeightBounds(scene, planet, r[0], r[1], r[2], r[3]);
        ExpectSameHitsAsItsTriangles(planet, ray);
    }
}

TEST_F(HeightFieldTest, AFinePlanetIsHitAtItsPolesAndMapsTheWorld)
{
    VxHandle planet = CreateSphericalHeightField(scene, 401, 201, 0.01, 1);
    ScalePrim(scene, planet, 500, 500, 500);
    for (const double side : {1, -1}) {
        for (const double x : {0.0, 1e-4, -0.03}) {
            const HitRecord hit = Nearest({{x, 9 * side, x / 3}, {0, -side, 0}});
            EXPECT_NEAR(hit.t, 4, 1e-3);
            EXPECT_THAT(hit.normal, Is(0, side, 0, 0.02));
        }
    }
    SmoothHeightField(scene, planet);
    RotatePrim(scene, planet, 20, 30, 40);
    const HitRecord hit = Nearest({{0, 3, -9}, {0, 0, 1}});
    EXPECT_THAT(hit.normal, Is(0, 0.6, -0.8, 3e-4));
    EXPECT_THAT(hit.uv, Is(0.75, 0.5 + std::asin(0.6) / kPi, 0, 1e-4));
    EXPECT_FALSE(IsInside(planet, {}));
}

TEST_F(HeightFieldTest, InsideIsAllThatLiesBelowTheCells)
{
    VxHandle field = Roughened(CreateHeightField(scene, 4, 3), -1, 1);
    for (int i = 0; i < 100; ++i) {
        const double x = 1.5 + 2.4 * random.NextSigned(), z = 1 + 1.9 * random.NextSigned();
        const HitRecord hit = Down(x, z);
        EXPECT_EQ(IsInside(field, {x, -1e5, z}), hit.prim != nullptr);
        EXPECT_EQ(IsInside(field, {x, hit.world_point.y - 1e-4, z}), hit.prim != nullptr);
        EXPECT_FALSE(IsInside(field, {x, hit.world_point.y + 1e-4, z}));
    }
}

TEST_F(HeightFieldTest, SmoothNormalsBlendThoseOfTheCornersAndAreNotCloned)
{
    VxHandle ridge = CreateHeightField(scene, 3, 3);
    for (int row = 0; row < 3; ++row)
        SetHeightFieldPoint(scene, ridge, 1, row, 1);
    const RtVector slope = RtVector{-1, 1, 0}.Normalized();
    SmoothHeightField(scene, ridge);
    TranslatePrim(scene, CreateClone(scene, ridge), 10, 0, 0);
    EXPECT_THAT(Down(1, 1).normal, Is(0, 1, 0));
    EXPECT_THAT(Down(0.5, 1).normal, Is((slope + RtVector{0, 1, 0}).Normalized()));
    EXPECT_THAT(Down(1, 0.5).normal, Is((RtVector{1, 3, 0}.Normalized() + RtVector{0, 1, 0}).Normalized()));
    EXPECT_THAT(Down(10.5, 1).normal, Is(slope));
    UnsmoothHeightField(scene, ridge);
    EXPECT_THAT(Down(0.5, 1).normal, Is(slope));
}

TEST_F(HeightFieldTest, TheCallersBlockBoundsHoldUntilTheBlockSizeChanges)
{
    VxHandle field = CreateHeightField(scene, 33, 17);
    Rows<float> lows(2, 1), highs(2, 1);
    lows.samples[1] = highs.samples[1] = 5; // wrong, to see that they are believed
    SetHeightBounds(scene, field, lows.pointers.data(), highs.pointers.data());
    EXPECT_TRUE(Down(5, 5).prim);
    EXPECT_FALSE(Down(25, 5).prim);
    SetHeightFieldChunksize(scene, field, 16);
    EXPECT_FALSE(Down(25, 5).prim);
    SetHeightFieldChunksize(scene, field, 4);
    EXPECT_TRUE(Down(25, 5).prim);
}

TEST_F(HeightFieldTest, BlocksAreDrawnAsFinelyAsTheViewNeeds)
{
    VxHandle field = Roughened(CreateHeightField(scene, 49, 17), 0, 1);
    const Watcher whole = Watch(field, FromAbove(2)), part = Watch(field, FromAbove(4));
    EXPECT_EQ(whole.polygons.size(), 3 * 512u);
    EXPECT_EQ(whole.clipped, 0u);
    EXPECT_EQ(whole.polygons[0].v[0].v, 1);
    EXPECT_EQ(part.polygons.size(), 2 * 512u);
    EXPECT_EQ(part.clipped, 512u);
    EXPECT_EQ(Watch(field, FromAbove(0.1)).polygons.size(), 3 * 2u);

    // From within the second block, along x: the first block lies behind.
    const Watcher beside = Watch(field, {{{50, 50, 1, 1}, {0, -50, 0, 0}, {50, 0, 0, 0}, {-1600, -1100, -24, -24}}});
    EXPECT_EQ(beside.polygons.size(), 2 * 512u);
    EXPECT_GE(beside.clipped, 512u);
}

TEST_F(HeightFieldTest, ACollectorGetsTheWholeFieldInAsManyCellsAsItTakes)
{
    struct Collector final : PolygonTarget {
        explicit Collector(double most) : PolygonTarget({}, false), most(most) {}

        std::optional<double> MostCells() const override { return most; }

        bool ScanPolygon(const Prim*, const SurfacePolygon& polygon) override
        {
            const auto& [a, b, c, unused] = polygon.v;
            area += (b.world_point - a.world_point).Cross(c.world_point - a.world_point).Length() / 2;
            ++count;
            return false;
        }

        double most, area = 0;
        size_t count = 0;
    };
    VxHandle field = CreateHeightField(scene, 49, 18);
    World().PrepareShapes(Purpose::Polygons);
    for (const auto& [most, cells] : {std::pair(HUGE_VAL, 48 * 17), {48 * 17, 48 * 17}, {800, 24 * 9}, {215, 16 * 6}}) {
        Collector collector(most);
        As<Prim>(field)->Tesselate(collector, Prim::kCollectedExtent);
        EXPECT_EQ(collector.count, 2u * cells) << most;
        EXPECT_NEAR(collector.area, 48 * 17, 1e-9) << most;
    }
    Collector planet(800);
    As<Prim>(CreateSphericalHeightField(scene, 49, 18, 1, 1))->Tesselate(planet, Prim::kCollectedExtent);
    EXPECT_EQ(planet.count, 2u * 24 * 9);
}

TEST_F(HeightFieldTest, FineBlocksMeetTheQuadsBesideThemOnAStraightLine)
{
    // Only one of nine blocks is drawn cell by cell: a peak makes it long in the picture. The last ones may be short.
    for (const auto& [side, peak] : {std::pair(13, 6), {12, 9}}) {
        SCOPED_TRACE(side);
        VxHandle field = Roughened(CreateHeightField(scene, side, side), 0, 1);
        SetHeightFieldChunksize(scene, field, 4);
        SetHeightFieldPoint(scene, field, peak, peak, 50);
        const int first = peak / 4 * 4, last = std::min(first + 4, side - 1);
        const auto isStraight = [&, side = side](int along, int across) {
            return along > first && along < last && (across == first || (across == last && last < side - 1));
        };
        const Watcher watcher = Watch(field, {{{0.1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {1, 1, 1, 1}}});
        ASSERT_EQ(watcher.polygons.size(), size_t(8 * 2 + 2 * (last - first) * (last - first)));
        for (const SurfacePolygon& polygon : watcher.polygons) {
            for (const SurfaceVertex& vertex : std::span(polygon.v, 3)) {
                const int x = int(vertex.local_point.x), z = int(vertex.local_point.z);
                const auto share = [&](int at) { return double(at - first) / (last - first); };
                const double expected =
                    isStraight(x, z)   ? std::lerp(HeightAt(field, first, z), HeightAt(field, last, z), share(x))
                    : isStraight(z, x) ? std::lerp(HeightAt(field, x, first), HeightAt(field, x, last), share(z))
                                       : HeightAt(field, x, z);
                EXPECT_NEAR(vertex.local_point.y, expected, 1e-9);
            }
        }
    }
}

} // namespace
} // namespace vextral::test
