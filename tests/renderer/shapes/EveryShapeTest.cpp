// What holds for every kind of shape, over the table in ShapeCases.cpp.

#include "renderer/Inspection.h"
#include "renderer/shapes/ShapeCases.h"
#include "support/RunPovray.h"
#include "support/TestFiles.h"

#include <cstring>
#include <fstream>
#include <sstream>

namespace vextral::test {
namespace {

constexpr int kSide = 48; ///< of one shape's picture, in pixels
constexpr double kHalfWidth = 2;
const RtVector kToLight = RtVector{-1, 2, -3}.Normalized();

struct Sight {
    bool covered;
    double z, light;
};

using Sights = std::vector<Sight>;

/// All shapes in a row, in one run. Red tells the depth, green the diffuse light, blue the outline.
std::vector<Sights> AskPovray()
{
    const zelto::test::TempFolder folder;
    const int count = int(ShapeCases().size());
    {
        std::ofstream file(folder.File("scene.pov"));
        file << "#version 3.7;\nglobal_settings { assumed_gamma 1 }\n"
             << "camera { orthographic location <" << 2 * (count - 1) << ", 0, -9> right " << 4 * count
             << " * x up 4 * y }\n"
             << "light_source { <-1, 2, -3> * 1000 rgb <0, 1, 0> parallel point_at 0 }\n"
                "#declare Depth = texture { pigment { function { (z + 4) / 8 } "
                "color_map { [0 rgb <0, 1, 1>] [1 rgb 1] } } finish { ambient 0 emission <1, 0, 1> diffuse 1 } }\n";
        for (int i = 0; i < count; ++i)
            file << "object { " << ShapeCases()[i].pov << ' ' << ShapeCase::kPovPlacement << " translate " << 4 * i
                 << " * x texture { Depth } no_shadow }\n";
    }
    zelto::test::RunPovray(folder.File(""), {"+Iscene.pov", "+Oout.ppm", "+FP16", "-A", "File_Gamma=1",
                                             QString("+W%1").arg(count * kSide), QString("+H%1").arg(kSide)});

    const std::string picture = zelto::test::ReadFile(folder.File("out.ppm"));
    const size_t pixels = size_t(count) * kSide * kSide, start = picture.size() - 6 * pixels;
    const auto sample = [&](size_t i) {
        return (256 * uint8_t(picture.at(start + 2 * i)) + uint8_t(picture.at(start + 2 * i + 1))) / 65535.0;
    };
    std::vector<Sights> sights(count);
    for (size_t i = 0; i < pixels; ++i)
        sights[i / kSide % count].push_back({sample(3 * i + 2) > 0.5, sample(3 * i) * 8 - 4, sample(3 * i + 1)});
    return sights;
}

class EveryShapeTest : public Inspection {
protected:
    /// A parallel view along z, moved by half a pixel: our rays go through corners, POV-Ray's through centres.
    Sights Look(double distance, bool twoSided)
    {
        const double half = kHalfWidth / kSide;
        SetViewType(scene, view, VIEW_PARALLEL);
        SetViewScale(scene, view, kHalfWidth);
        SetViewResolution(scene, view, kSide, kSide);
        SetViewLocation(scene, view, half, -half, -distance);
        SetViewInterest(scene, view, half, -half, 0);
        Sights sights;
        for (const Pixel& pixel : Picture()) {
            const RtVector normal = twoSided && pixel.normal[2] > 0 ? -pixel.Normal() : pixel.Normal();
            sights.push_back({pixel.kind == PIXEL_HIT, pixel.distance - distance, std::max(normal.Dot(kToLight), 0.0)});
        }
        return sights;
    }

    static void ExpectAlike(const Sights& ours, const Sights& theirs)
    {
        int covered = 0, misplaced = 0, wronglyLit = 0;
        for (size_t i = 0; i < theirs.size(); ++i) {
            covered += theirs[i].covered;
            misplaced +=
                ours[i].covered != theirs[i].covered || (ours[i].covered && std::fabs(ours[i].z - theirs[i].z) > 0.004);
            wronglyLit += ours[i].covered && theirs[i].covered && std::fabs(ours[i].light - theirs[i].light) > 0.02;
        }
        EXPECT_GT(covered, 100);
        EXPECT_LT(misplaced, covered * 0.005);
        EXPECT_LT(wronglyLit, covered * 0.02);
    }

    /// Runs `check` for each case from this form on, in an empty scene.
    void ForEachCase(ShapeCase::Form least, const std::function<void(const ShapeCase&)>& check)
    {
        for (const ShapeCase& shape : ShapeCases()) {
            SCOPED_TRACE(shape.name);
            DeleteAllPrims(scene);
            if (shape.form >= least)
                check(shape);
        }
    }

    /// All shapes side by side on a mirroring floor; with `asClones` their clones, which have outlived them.
    std::vector<Pixel> Gallery(bool asClones)
    {
        DeleteAllPrims(scene);
        VxHandle texture = CreateShinyTexture(scene, 1, 0.8, 0.6);
        SetTextureReflection(scene, texture, 0.3);
        SetDefaultTexture(scene, texture);
        int place = 0;
        for (const ShapeCase& shape : ShapeCases()) {
            VxHandle prim = shape.Place(scene);
            if (asClones)
                DeletePrim(scene, std::exchange(prim, CreateClone(scene, prim)));
            TranslatePrim(scene, prim, place % 7 * 3 - 9, place / 7 * 3 - 9, 0);
            ++place;
        }
        LightAt(5, 10, -20);
        LookAtOrigin({0, 0, -20}, 60, 100);
        return Picture(kAllRays);
    }
};

TEST_F(EveryShapeTest, LooksAsInPovrayFromNearAndFarAndAtAnySize)
{
    const std::vector<Sights> theirs = AskPovray();
    ForEachCase(ShapeCase::Sheet, [&](const ShapeCase& shape) {
        const Sights& expected = theirs[&shape - ShapeCases().data()];
        for (const auto& [distance, size] : {std::pair(9.0, 1.0), {3009, 1}, {9, 0.001}, {9, 1e-8}, {9, 1e8}}) {
            SCOPED_TRACE(testing::Message() << "from " << distance << " at size " << size);
            DeleteAllPrims(scene);
            shape.Place(scene, size);
            ExpectAlike(Look(distance, shape.form == ShapeCase::Sheet), expected);
        }
    });
}

TEST_F(EveryShapeTest, InsideChangesExactlyAtTheCrossingsAndNormalsPointOutwards)
{
    ForEachCase(ShapeCase::Solid, [&](const ShapeCase& shape) {
        Random random(5);
        const auto any = [&] { return RtVector{random.NextSigned(), random.NextSigned(), random.NextSigned()}; };
        VxHandle solid = shape.create(scene, 1);
        int crossed = 0, wrong = 0;
        for (int i = 0; i < 300; ++i) {
            // Every third ray runs along an axis, or nearly so.
            RtVector direction = any() * (i % 3 ? 1 : i % 2 ? 0 : std::pow(10, -(i / 6 % 12)));
            direction[i / 3 % 3] += i % 3 ? 0 : 1;
            const Ray ray{any() - direction.Normalized() * 4, direction.Normalized()};
            bool inside = false;
            double from = 0;
            const auto checkUpTo = [&](double to) {
                const double margin = std::min(1e-4, (to - from) / 2);
                for (const double t : {from + margin, from + (to - from) * 0.4, from + (to - from) * 0.6, to - margin})
                    wrong += IsInside(solid, ray.PointAt(t)) != inside;
            };
            for (const HitRecord& hit : Crossings(ray)) {
                checkUpTo(hit.t);
                wrong += (hit.normal.Dot(ray.direction) > 0) != inside;
                inside = !inside;
                from = hit.t;
                ++crossed;
            }
            checkUpTo(8);
        }
        EXPECT_EQ(wrong, 0);
        EXPECT_GT(crossed, 60);
    });
}

TEST_F(EveryShapeTest, PolygonsOfSolidsAreWatertightAndFillThem)
{
    ForEachCase(ShapeCase::Polygons, [&](const ShapeCase& shape) {
        VxHandle solid = shape.Place(scene);
        EXPECT_EQ(UnmatchedEdges(PolygonsOf(solid)), 0);

        SetPrimUV(scene, solid, 40, 40);
        const double volume = SignedVolume(PolygonsOf(solid));
        constexpr int kRays = 50;
        constexpr double kGap = 2 * kHalfWidth / kRays;
        double traced = 0;
        for (int i = 0; i < kRays * kRays; ++i)
            for (const HitRecord& hit : Crossings({{i % kRays * kGap - 1.99, i / kRays * kGap - 1.98, -4}, {0, 0, 1}}))
                traced += std::copysign(hit.t, hit.normal.z) * kGap * kGap;
        EXPECT_NEAR(volume, traced, 0.03 * traced);
    });
}

TEST_F(EveryShapeTest, PolygonsWindTowardsTheirNormalsAndStopWhenAsked)
{
    ForEachCase(ShapeCase::Sheet, [&](const ShapeCase& shape) {
        VxHandle prim = shape.Place(scene);
        const auto polygons = PolygonsOf(prim);
        const auto against = std::ranges::count_if(polygons, [](const SurfacePolygon& polygon) {
            RtVector normal;
            for (const SurfaceVertex& vertex : std::span(polygon.v, polygon.n))
                normal += vertex.normal.Normalized();
            return AreaVector(polygon).Dot(normal) < -1e-9;
        });
        EXPECT_EQ(against > 0, shape.drawn_reversed);

        PolygonList list;
        list.limit = (polygons.size() + 1) / 2;
        EXPECT_TRUE(As<Prim>(prim)->Tesselate(list, Prim::kCollectedExtent));
        EXPECT_EQ(list.polygons.size(), list.limit);
    });
}

TEST_F(EveryShapeTest, ClonesOnEightThreadsGiveTheRecordsOfTheirOriginalsOnOne)
{
    UseThreads(1);
    const std::vector<Pixel> originals = Gallery(false);
    UseThreads(8);
    const std::vector<Pixel> clones = Gallery(true);
    ASSERT_EQ(clones.size(), originals.size());
    for (size_t i = 0; i < clones.size(); ++i) // all but the handles
        ASSERT_EQ(std::memcmp(&clones[i], &originals[i], offsetof(PixelRecord, spare)), 0) << "pixel " << i;
}

TEST_F(EveryShapeTest, SizesThatAreNoOrdinaryNumbersDoNoHarm)
{
    ForEachCase(ShapeCase::Sheet, [&](const ShapeCase& shape) {
        const auto look = [&] { return Nearest({{0.1, 0.2, -5}, {0, 0, 1}}); };
        shape.create(scene, 1);
        const double ordinary = look().t;
        for (const double size : {double(NAN), HUGE_VAL, 1e300, 1e-300, 0.0, -1.0}) {
            SCOPED_TRACE(size);
            DeleteAllPrims(scene);
            VxHandle prim = shape.create(scene, size);
            PolygonsOf(prim);
            IsInside(prim, {0.1, 0.2, 0.3});
            const HitRecord hit = look();
            EXPECT_TRUE(std::isfinite(size) || !hit.prim || hit.t == ordinary) << "empty, or not scaled";
        }
    });
}

} // namespace
} // namespace vextral::test
