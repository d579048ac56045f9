#include "renderer/Studio.h"

#include "renderer/math/Random.h"
#include "renderer/scene/Scene.h"
#include "renderer/trace/BoundingTree.h"
#include "renderer/trace/RayContext.h"

namespace vextral::test {
namespace {

class ShapeTest : public Studio {
protected:
    struct Case {
        RtVector origin, direction;
        float distance = kMiss;
        RtVector local = {}, normal = {}, uv = {};
    };

    void Check(std::initializer_list<Case> cases)
    {
        for (const Case& c : cases) {
            SCOPED_TRACE(&c - cases.begin());
            const Pixel pixel = Probe(c.origin, c.direction);
            EXPECT_FLOAT_EQ(pixel.distance, c.distance);
            EXPECT_THAT(pixel.Local(), Is(c.local));
            EXPECT_THAT(pixel.Normal(), Is(c.normal));
            EXPECT_THAT(pixel.Uv(), Is(c.uv));
        }
    }

    static const Prim& PrimOf(VxHandle handle) { return *static_cast<Prim*>(static_cast<Item*>(handle)); }
};

TEST_F(ShapeTest, ScaledSphere)
{
    VxHandle sphere = CreateSphere(scene, 0, 0, 0, 5);
    SetSphereRadius(scene, sphere, 1);
    ScalePrim(scene, sphere, 2, 2, 2);
    Check({{{0, 0, -5}, {0, 0, 1}, 3, {0, 0, -1}, {0, 0, -1}, {0.75, 0.5}},
           {{0, 0, 0}, {0, 0, 1}, 2, {0, 0, 1}, {0, 0, 1}, {0.25, 0.5}},
           {{5, 0, 0}, {-1, 0, 0}, 3, {1, 0, 0}, {1, 0, 0}, {0.5, 0.5}},
           {{0, 5, 0}, {0, -1, 0}, 3, {0, 1, 0}, {0, 1, 0}, {0.5, 1}},
           {{2, 0, -5}, {0, 0, 1}, 5, {1, 0, 0}, {1, 0, 0}, {0.5, 0.5}}, // a tangent
           {{2.001, 0, -5}, {0, 0, 1}},
           {{0, 0, 5}, {0, 0, 1}}});
}

TEST_F(ShapeTest, NormalOfAStretchedSphereStaysUprightOnIt)
{
    ScalePrim(scene, CreateSphere(scene, 0, 0, 0, 1), 2, 1, 1);
    EXPECT_THAT(Probe({1.2, 0, -5}, {0, 0, 1}).Normal(), Is(RtVector{0.3, 0, -0.8}.Normalized()));
}

TEST_F(ShapeTest, Box)
{
    CreateBox(scene, -1, -1, -1, 1, 1, 1);
    CreateBox(scene, 9, 9, 9, -9, -9, -9); // reversed: empty
    Check({{{0.25, 0.5, -5}, {0, 0, 1}, 4, {0.25, 0.5, -1}, {0, 0, -1}, {0.25, 0.5}},
           {{0, 0, 0}, {0, 0, 1}, 1, {0, 0, 1}, {0, 0, 1}, {0, 0}},
           {{0, -3, 0}, {0, 1, 0}, 2, {0, -1, 0}, {0, -1, 0}, {0, -1}},
           {{1, 1, -5}, {0, 0, 1}, 4, {1, 1, -1}, {1, 0, 0}, {1, 1}}, // along an edge
           {{1.001, 0, -5}, {0, 0, 1}}});
}

TEST_F(ShapeTest, Ring)
{
    SetDiscRadii(scene, CreateDisc(scene, 0, 0, 0, 0, 0, 2, 0, 0.1), 0.5, 1);
    Check({{{0.75, 0, -5}, {0, 0, 1}, 5, {0.75, 0, 0}, {0, 0, 1}, {0.75, 0}},
           {{0.5, 0, 5}, {0, 0, -1}, 5, {0.5, 0, 0}, {0, 0, 1}, {0.5, 0}},
           {{0, 1, -5}, {0, 0, 1}, 5, {0, 1, 0}, {0, 0, 1}, {0, 1}},
           {{0.25, 0, -5}, {0, 0, 1}},
           {{0.8, 0.8, -5}, {0, 0, 1}},
           {{-5, 0, 0}, {1, 0, 0}}});
}

TEST_F(ShapeTest, OnlyTheDiscIsHitAtTheVeryStartOfTheInterval)
{
    SetRayEpsilon(scene, 4);
    const std::pair<VxHandle, float> cases[] = {
        {CreateSphere(scene, 0, 0, 0, 1), 6}, {CreateBox(scene, -1, -1, -1, 1, 1, 1), 6}, {Wall(-1, nullptr), 4}};
    for (const auto& c : cases)
        HidePrim(scene, c.first);
    for (const auto& [prim, distance] : cases) {
        ShowPrim(scene, prim);
        EXPECT_EQ(Probe({0, 0, -5}, {0, 0, 1}).distance, distance);
        HidePrim(scene, prim);
    }
    EXPECT_EQ(Probe({0, 0, -5}, {0, 0, 1}).kind, PIXEL_BACKGROUND);
}

TEST_F(ShapeTest, InsideIncludesTheSurface)
{
    PushTransform(scene);
    GlobalTranslate(scene, 0, 10, 0);
    for (VxHandle handle : {CreateSphere(scene, 0, 0, 0, 1), CreateBox(scene, -1, -1, -1, 1, 1, 1),
                            CreateDisc(scene, 0, 1, 0, 0, 2, 0, 0, 1)}) {
        EXPECT_TRUE(PrimOf(handle).Inside({0, 10, 0}));
        EXPECT_TRUE(PrimOf(handle).Inside({0, 11, 0}));
        EXPECT_FALSE(PrimOf(handle).Inside({0, 11.001, 0}));
    }
}

TEST_F(ShapeTest, AtEqualDistancesTheOlderShapeWins)
{
    VxHandle oldest = Wall(0, nullptr);
    for (int i = 1; i < 40; ++i)
        CreateBox(scene, -i, -1, 0, 1, i, 1);
    EXPECT_EQ(Probe({0, 0, -5}, {0, 0, 1}).prim, oldest);
}

TEST_F(ShapeTest, ShapesOfNonsenseDoNotHideTheOthers)
{
    for (const double bad : {double(NAN), HUGE_VAL, -HUGE_VAL, 1e300, 1e20}) {
        CreateSphere(scene, bad, 0, 0, 1);
        CreateDisc(scene, 0, 0, 9, 0, 0, 1, 0, bad);
        TranslatePrim(scene, CreateBox(scene, 0, 0, 0, 1, 1, 1), 0, bad, 0);
    }
    ScalePrim(scene, CreateSphere(scene, 0, 0, 0, 2), 0, 1, 1);
    ScalePrim(scene, CreateBox(scene, -2, -2, -2, 2, 2, 2), 0, 0, 0);
    VxHandle good = CreateSphere(scene, 0, 0, 0, 1);
    EXPECT_EQ(Probe({0, 0, -5}, {0, 0, 1}).prim, good);
    EXPECT_EQ(Probe({5, 0, -5}, {0, 0, 1}).distance, 14) << "a disc too large for the tree";
    EXPECT_EQ(Probe({NAN, 0, -5}, {0, 0, 1}).prim, nullptr);
}

TEST_F(ShapeTest, TreeFindsWhatTestingEveryShapeFinds)
{
    Random random(7);
    const auto any = [&] { return RtVector{random.NextSigned(), random.NextSigned(), random.NextSigned()}; };
    const struct {
        const char* name;
        int count;
        std::function<RtVector(int)> place;
        double size;
    } layouts[] = {
        {"built on several threads", 4500, [&](int) { return any() * 10; }, 0.3},
        {"finer than a float", 300,
         [&](int) {
             return RtVector{9e4, -7e4, 5e4} + any() * 0.05;
         },
         0.004},
        {"all in one place", 100, [&](int) { return RtVector{}; }, 1},
        {"ever farther apart", 300,
         [&](int i) {
             return RtVector{std::pow(1.07, i), 0, 0};
         },
         0.5},
    };
    UseThreads(3);
    auto& world = *static_cast<Scene*>(static_cast<Item*>(scene));
    for (const auto& layout : layouts) {
        SCOPED_TRACE(layout.name);
        DeleteAllPrims(scene);
        for (int i = 0; i < layout.count; ++i) {
            VxHandle prim = i % 3 == 0   ? CreateSphere(scene, 0, 0, 0, layout.size)
                            : i % 3 == 1 ? CreateBox(scene, 0, 0, 0, layout.size, layout.size, layout.size)
                                         : CreateDisc(scene, 0, 0, 0, 1, 2, 3, 0, layout.size);
            RotatePrim(scene, prim, i % 2 * i, 0, i % 2 * 7 * i);
            const RtVector place = layout.place(i);
            TranslatePrim(scene, prim, place.x, place.y, place.z);
        }

        const auto tree = world.PrepareTracing();
        RayContext context(world, *world.views.Newest(), *tree);
        int found = 0;
        for (int i = 0; i < 300; ++i) {
            const RtVector direction = i % 4 ? any().Normalized() : RtVector{0, i % 8 ? -1.0 : 1.0, -0.0};
            const Ray ray{layout.place(i) + any() * layout.size - direction * (5 * layout.size), direction};
            HitRecord quick, slow;
            found += tree->IntersectBoundingTree(RayQuery::Nearest, context, ray, 1e-9, 1e6, quick);
            for (const auto& prim : world.Prims())
                prim->Intersect({context, RayQuery::Nearest, ray, 1e-9, 1e6}, slow);
            ASSERT_EQ(std::pair(quick.prim, quick.t), std::pair(slow.prim, slow.t)) << "ray " << i;
        }
        EXPECT_GT(found, 100);
        if (layout.count > 1000) {
            EXPECT_LT(context.counters.tests, 300 * 20u) << "the tree spares most tests";
        }
    }
}

} // namespace
} // namespace vextral::test
