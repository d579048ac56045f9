#include "renderer/Inspection.h"
#include "renderer/csg/CSGPrim.h"
#include "renderer/csg/PrimTesselation.h"
#include "renderer/math/Random.h"

#include <pthread.h>

namespace vextral::test {
namespace {

using testing::DoubleNear;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pointwise;

class CSGTest : public Inspection {
protected:
    VxHandle Ball(double z = 0, double radius = 1) { return CreateSphere(scene, 0, 0, z, radius); }
    Pixel Ahead(double x = 0, int flags = 0) { return Probe({x, 0, -5}, {0, 0, 1}, flags); }

    /// The z of every crossing along the z axis.
    std::vector<double> Depths()
    {
        std::vector<double> depths;
        for (const HitRecord& hit : Crossings({{0, 0, -5}, {0, 0, 1}}))
            depths.push_back(hit.world_point.z);
        return depths;
    }
};

TEST_F(CSGTest, OperationsKeepTheirCrossingsOfPlainAndWrappedOperands)
{
    const std::pair<int, std::vector<double>> cases[] = {
        {CSG_UNION, {-2, -1, 0, 1}}, {CSG_INTERSECTION, {-1, 0}}, {CSG_DIFFERENCE, {0, 1}}, {CSG_MERGE, {-2, 1}}};
    for (const auto& [operation, depths] : cases) {
        for (const bool wrapped : {false, true}) {
            DeleteAllPrims(scene);
            const auto operand = [&](VxHandle prim) { return wrapped ? CreateCSGPrim(scene, prim) : prim; };
            CreateCSG(scene, operation, operand(Ball()), operand(Ball(-1)));
            EXPECT_THAT(Depths(), Pointwise(DoubleNear(1e-9), depths)) << operation;
        }
    }
}

TEST_F(CSGTest, CutWallBelongsToTheSubtractedShapeAndWearsTheNearestTexture)
{
    VxHandle cutter = Ball(-1), red = Glowing(1, 0, 0);
    VxHandle body = Wearing(Glowing(0, 1, 0), Ball());
    SetDefaultTexture(scene, red);
    CreateCSG(scene, CSG_DIFFERENCE, body, cutter);
    InvertPrim(scene, cutter); // the set-up overwrites it

    const Pixel wall = Ahead();
    EXPECT_EQ(wall.distance, 5);
    EXPECT_THAT(wall.Normal(), Is(0, 0, -1));
    EXPECT_EQ(std::pair(wall.prim, wall.texture), std::pair(cutter, red));
    EXPECT_THAT(wall.Rgb(), Is(1, 0, 0));
    EXPECT_THAT(Ahead(0.95).Rgb(), Is(0, 1, 0));
}

TEST_F(CSGTest, InvertingASingleMemberNodeTurnsItsShape)
{
    InvertPrim(scene, CreateCSGPrim(scene, Ball()));
    EXPECT_THAT(Ahead().Normal(), Is(0, 0, 1));
}

TEST_F(CSGTest, CloneOfACutterFacesOutwardsAgain)
{
    VxHandle cutter = Ball(-1);
    CreateCSG(scene, CSG_DIFFERENCE, Ball(), cutter);
    EXPECT_EQ(Ahead().distance, 5);
    CreateClone(scene, cutter);
    EXPECT_EQ(Ahead().distance, 3);
    EXPECT_THAT(Ahead().Normal(), Is(0, 0, -1));
}

TEST_F(CSGTest, GlassOfTheNodeLetsLightThroughItsMembers)
{
    Floor(Chalk());
    LightAt(0, 9, 0);
    VxHandle lens =
        CreateCSG(scene, CSG_INTERSECTION, CreateSphere(scene, 0, 3, 0, 1), CreateSphere(scene, 0, 4, 0, 1));
    EXPECT_THAT(FloorColor(0, 0, kAllRays), IsGrey(0));
    SetPrimTexture(scene, lens, Glass(0.5));
    EXPECT_THAT(FloorColor(0, 0, kAllRays), IsGrey(0.25));
}

TEST_F(CSGTest, VolumeOfTheNodeFillsTheWholeSolid)
{
    VxHandle texture = Glass(1);
    const VolumeCallback glow = [](TextureRecord*, float* density, float* ambient, float*, float*, void*) {
        std::fill_n(density, 4, 1.0f);
        std::fill_n(ambient, 3, 0.1f);
        return 0;
    };
    AddTextureVolume(scene, texture, CreateVolume(scene, glow, nullptr, nullptr));
    Wearing(texture, CreateCSG(scene, CSG_MERGE, Ball(), Ball(-1)));
    EXPECT_THAT(Ahead(0, RENDER_REFRACT | RENDER_VOLUMES).Rgb(), IsGrey(0.3, 1e-4))
        << "in by one ball, out by the other";
    EXPECT_THAT(Probe({0, 0, -0.5}, {0, 0, 1}, RENDER_REFRACT | RENDER_VOLUMES).Rgb(), IsGrey(0.15, 1e-4));
}

TEST_F(CSGTest, TransformsArePushedOnceUntilTheyAreRemoved)
{
    VxHandle ball = Ball(), inner = CreateCSGPrim(scene, ball);
    TranslatePrim(scene, ball, 0, 0, 1);
    ScalePrim(scene, inner, 2, 2, 2);
    VxHandle root = CreateCSG(scene, CSG_UNION, inner, CreateSphere(scene, 9, 0, 0, 1));
    TranslatePrim(scene, root, 0, 0, 10);
    RtVector location;
    GetPrimLocation(scene, ball, &location.x);
    EXPECT_THAT(location, Is(0, 0, 12));
    EXPECT_THAT(Depths(), ElementsAre(10, 14));

    TranslatePrim(scene, root, 0, 0, 1);
    EXPECT_THAT(Depths(), ElementsAre(10, 14));
    RemovePrimTransform(scene, root);
    TranslatePrim(scene, root, 0, 0, 1);
    EXPECT_THAT(Depths(), ElementsAre(1, 5));

    VxHandle clone = CreateClone(scene, root);
    HidePrim(scene, root);
    EXPECT_THAT(Depths(), ElementsAre(0, 2)) << "a late clone has only its shapes' own transforms";
    AlignTransforms(scene, root, clone);
    EXPECT_THAT(Depths(), ElementsAre(1, 5));
}

class PatternOnCSGTest : public CSGTest {
protected:
    /// Of the pattern along x, where it is hit ahead.
    double ShiftOfPattern()
    {
        EXPECT_TRUE(Ahead(0.3).prim);
        return shift;
    }

    static int Measure(TextureRecord* record, Surface*, void* user)
    {
        *static_cast<double*>(user) = record->world_point[0] - record->texture_point[0];
        return 0;
    }

    double shift = 0;
    VxHandle texture = CreateUserTexture(scene, Measure, nullptr, &shift);
};

TEST_F(PatternOnCSGTest, StaysWhenTheSolidIsMovedAndMovedAgain)
{
    for (const bool isDefault : {false, true}) {
        SCOPED_TRACE(isDefault);
        SetDefaultTexture(scene, isDefault ? texture : nullptr);
        VxHandle ball = isDefault ? Ball() : Wearing(texture, Ball());
        VxHandle inner = CreateCSG(scene, CSG_MERGE, ball, Ball(0.1));
        VxHandle solid = CreateCSG(scene, CSG_UNION, inner, CreateSphere(scene, 5, 0, 0, 1));
        TranslatePrim(scene, inner, 0.2, 0, 0);
        TranslatePrim(scene, solid, 0.4, 0, 0);
        EXPECT_NEAR(ShiftOfPattern(), 0.6, 1e-9);

        // The solid stays until its transforms are removed, and so does its pattern.
        TranslatePrim(scene, solid, 7, 0, 0);
        TranslatePrim(scene, inner, 0.1, 0, 0);
        TranslatePrim(scene, ball, -0.1, 0, 0);
        EXPECT_NEAR(ShiftOfPattern(), 0.6, 1e-9);
        RemovePrimTransform(scene, solid);
        EXPECT_NEAR(ShiftOfPattern(), 0.2, 1e-9);
        RemovePrimTransform(scene, solid);
        TranslatePrim(scene, solid, -0.5, 0, 0);
        EXPECT_NEAR(ShiftOfPattern(), isDefault ? -0.2 : -0.3, 1e-9) << "clears the texture that the node wears";

        DeletePrim(scene, solid);
        RemoveTextureTransform(scene, texture);
    }
}

TEST_F(PatternOnCSGTest, StaysWhenAnotherShapeWithTheTextureGoesBack)
{
    VxHandle other = Wearing(texture, CreateSphere(scene, 50, 0, 0, 1));
    VxHandle solid = CreateCSG(scene, CSG_MERGE, Wearing(texture, Ball()), Ball(0.1));
    TranslatePrim(scene, solid, 0.4, 0, 0);
    EXPECT_NEAR(ShiftOfPattern(), 0.4, 1e-9);
    RemovePrimTransform(scene, other);
    EXPECT_NEAR(ShiftOfPattern(), 0.4, 1e-9);
}

TEST_F(PatternOnCSGTest, ForgetsAMoveThatAligningHasReplaced)
{
    VxHandle ball = Wearing(texture, Ball()), solid = CreateCSG(scene, CSG_MERGE, ball, Ball(0.1));
    TranslatePrim(scene, solid, 0.4, 0, 0);
    EXPECT_NEAR(ShiftOfPattern(), 0.4, 1e-9);
    TranslatePrim(scene, ball, 0.2, 0, 0);
    AlignTransforms(scene, Ball(9), ball);
    RemovePrimTransform(scene, solid);
    EXPECT_NEAR(ShiftOfPattern(), 0, 1e-9);
}

TEST_F(CSGTest, AligningTreesOfDifferentShapeChangesNothing)
{
    VxHandle moved = Ball();
    TranslatePrim(scene, moved, 50, 0, 0);
    VxHandle source = CreateCSG(scene, CSG_UNION, moved, CreateSphere(scene, 50, 0, 0, 1));
    VxHandle target = CreateCSG(scene, CSG_INTERSECTION, Ball(), Ball(-1));
    AlignTransforms(scene, source, target);
    AlignTransforms(scene, moved, target);
    EXPECT_THAT(Depths(), ElementsAre(-1, 0));
}

TEST_F(CSGTest, GlobalTransformMovesOperandsButNotNodes)
{
    PushTransform(scene);
    GlobalTranslate(scene, 0, 0, 3);
    CreateCSGPrim(scene, Ball());
    EXPECT_THAT(Depths(), ElementsAre(2, 4));
}

TEST_F(CSGTest, HiddenOperandsStillCutAndDeletedOnesAreEmpty)
{
    VxHandle body = Ball(), cutter = CreateBlob(scene);
    AddBlobSphereComponent(scene, cutter, 0, 0, -1, 1, 2);
    VxHandle wrapper = CreateCSGPrim(scene, cutter), solid = CreateCSG(scene, CSG_DIFFERENCE, body, wrapper);
    HidePrim(scene, wrapper);
    EXPECT_THAT(Depths(), ElementsAre(1));
    HidePrim(scene, solid);
    EXPECT_THAT(Depths(), IsEmpty());
    ShowPrim(scene, solid);

    DeletePrim(scene, cutter);
    EXPECT_THAT(Depths(), ElementsAre(-1, 1));
    DeletePrim(scene, wrapper);
    DeletePrim(scene, std::exchange(solid, CreateClone(scene, solid)));
    EXPECT_THAT(Depths(), ElementsAre(-1, 1));
    DeletePrim(scene, solid);
    EXPECT_THAT(Depths(), IsEmpty());
}

TEST_F(CSGTest, LightsMoveWithTheirNodeAreClonedWithItAndOutliveIt)
{
    Floor(Chalk());
    VxHandle light = LightAt(7, 2, 0), holder = CreateCSGPrim(scene, light);
    EXPECT_EQ(World().CSGTrees().Size(), 0u);
    VxHandle lamp = CreateCSG(scene, CSG_UNION, holder, Ball(50));
    TranslatePrim(scene, lamp, -7, 0, 0);
    CreateClone(scene, lamp);
    EXPECT_THAT(FloorColor(0, 0), IsGrey(2));
    DeletePrim(scene, light);
    EXPECT_THAT(FloorColor(0, 0), IsGrey(1));

    DeletePrim(scene, lamp);
    DeletePrim(scene, ToHandle(World().CSGTrees().Newest()));
    EXPECT_THAT(FloorColor(0, 0), IsGrey(1));
}

TEST_F(CSGTest, BoxesAreClippedButADiscCutsAsAHalfSpace)
{
    VxHandle apart = CreateCSGPrim(scene, Ball());
    CreateCSG(scene, CSG_INTERSECTION, apart, Ball(3));
    EXPECT_EQ(Ahead().prim, nullptr);
    EXPECT_EQ(Counters().tests, 0);
    EXPECT_EQ(BoundsOf(apart).size.z, -1);

    VxHandle halfSpace = CreateDisc(scene, 9, 0, 0, 0, 0, 1, 0, 0.1);
    VxHandle inFront = CreateCSG(scene, CSG_DIFFERENCE, Ball(), CreateClone(scene, halfSpace));
    EXPECT_THAT(Depths(), ElementsAre(1));
    HidePrim(scene, inFront);
    CreateCSG(scene, CSG_INTERSECTION, Ball(), halfSpace);
    EXPECT_THAT(Depths(), ElementsAre(-1));
}

TEST_F(CSGTest, RefusesOperandsThatItCannotOwn)
{
    VxHandle a = Ball(), b = Ball(-1), taken = Ball(20), other = NewScene();
    CreateCSGPrim(scene, taken);
    for (VxHandle operand : {VxHandle(), a, taken, view, CreateSphere(other, 0, 0, 0, 1)}) {
        EXPECT_EQ(CreateCSG(scene, CSG_MERGE, a, operand), nullptr);
        EXPECT_EQ(CreateCSG(scene, CSG_MERGE, operand, a), nullptr);
    }
    for (const int operation : {-1, 0, 5})
        EXPECT_EQ(CreateCSG(scene, operation, a, b), nullptr);
    EXPECT_EQ(CreateCSGPrim(scene, taken), nullptr);
    EXPECT_EQ(World().Prims().Size(), 2u);
    FreeScene(other);
}

TEST_F(CSGTest, ALongChainOfNodesNeedsNoMoreStackThanAShortOne)
{
    std::function work = [&] {
        for (const bool growsLeft : {true, false}) {
            VxHandle chain = Ball();
            for (int i = 1; i <= 3000; ++i) {
                VxHandle next = CreateBox(scene, 3 * i, -1, -1, 3 * i + 1, 1, 1);
                chain = CreateCSG(scene, CSG_UNION, growsLeft ? chain : next, growsLeft ? next : chain);
            }
            VxHandle solid = CreateCSG(scene, CSG_DIFFERENCE, Ball(-1), chain), clone = CreateClone(scene, solid);
            TranslatePrim(scene, clone, 0, 0, 10);
            EXPECT_THAT(Depths(), ElementsAre(-2, -1, 8, 9));
            DeletePrim(scene, solid);
            DeletePrim(scene, clone);
            EXPECT_THAT(Depths(), IsEmpty());
        }
    };
    pthread_attr_t smallStack;
    pthread_attr_init(&smallStack);
    pthread_attr_setstacksize(&smallStack, 256 * 1024);
    pthread_t thread;
    const auto run = [](void* function) -> void* {
        (*static_cast<decltype(work)*>(function))();
        return nullptr;
    };
    ASSERT_EQ(pthread_create(&thread, &smallStack, run, &work), 0);
    pthread_join(thread, nullptr);
    pthread_attr_destroy(&smallStack);
}

TEST_F(CSGTest, InsideOfNestedNodesFollowsTheirOperations)
{
    Random random;
    using Member = std::pair<VxHandle, std::function<bool(double)>>;
    const std::function<Member(int)> grow = [&](int leaves) -> Member {
        if (leaves == 1) {
            const double z = 2 * random.NextSigned();
            return {Ball(z, 1.5), [z](double at) { return std::fabs(at - z) < 1.5; }};
        }
        const int onTheLeft = 1 + random.Next() % (leaves - 1);
        const int operation = std::array{CSG_UNION, CSG_MERGE, CSG_INTERSECTION, CSG_DIFFERENCE}[random.Next() % 4];
        const Member a = grow(onTheLeft), b = grow(leaves - onTheLeft);
        return {CreateCSG(scene, operation, a.first, b.first), [=](double at) {
                    const bool inA = a.second(at), inB = b.second(at);
                    return operation == CSG_INTERSECTION ? inA && inB
                           : operation == CSG_DIFFERENCE ? inA && !inB
                                                         : inA || inB;
                }};
    };
    for (int tree = 0; tree < 60; ++tree) {
        const auto [solid, holds] = grow(2 + tree % 7);
        for (double z = -3.5; z < 3.5; z += 0.3)
            ASSERT_EQ(IsInside(solid, {0, 0, z}), holds(z)) << "tree " << tree << " at " << z;
        DeletePrim(scene, solid);
    }
}

TEST_F(CSGTest, FlushSolidsAreClosedAndWithoutSkins)
{
    Random random(2);
    const auto upTo = [&](int limit) { return random.Next() % limit; };
    for (int round = 0; round < 240; ++round) {
        SCOPED_TRACE(round);
        DeleteAllPrims(scene);
        const int operation = std::array{CSG_INTERSECTION, CSG_DIFFERENCE, CSG_MERGE}[round % 3];
        std::vector<std::pair<RtVector, RtVector>> boxes;
        VxHandle solid = nullptr;
        for (int i = 0; i < 2 + round % 4; ++i) {
            const RtVector low{double(upTo(3)), double(upTo(3)), double(upTo(3))};
            const RtVector high = low + RtVector{1.0 + upTo(3), 1.0 + upTo(3), 1.0 + upTo(3)};
            boxes.emplace_back(low, high);
            VxHandle box = CreateBox(scene, low.x, low.y, low.z, high.x, high.y, high.z);
            solid = i ? CreateCSG(scene, operation, solid, box) : box;
        }
        const auto holds = [&](const RtVector& point) {
            bool inside = IsBetween(point, boxes[0].first, boxes[0].second);
            for (const auto& [low, high] : std::span(boxes).subspan(1)) {
                const bool other = IsBetween(point, low, high);
                inside = operation == CSG_MERGE        ? inside || other
                         : operation == CSG_DIFFERENCE ? inside && !other
                                                       : inside && other;
            }
            return inside;
        };
        for (int i = 0; i < 20; ++i) {
            const RtVector through{2.5 + 2 * random.NextSigned(), 2.5 + 2 * random.NextSigned(), 2.5};
            const RtVector direction = RtVector{0.2 * random.NextSigned(), 0.2 * random.NextSigned(), 1}.Normalized();
            const Ray ray{through - direction * 10, direction};
            bool inside = false;
            double from = 0;
            for (const HitRecord& hit : Crossings(ray)) {
                ASSERT_EQ(holds(ray.PointAt((from + hit.t) / 2)), inside);
                ASSERT_EQ(hit.normal.Dot(direction) < 0, !inside);
                inside = !inside;
                from = hit.t;
            }
            ASSERT_FALSE(inside);
            ASSERT_FALSE(holds(ray.PointAt(from + 1e-3)));
        }
    }
}

TEST_F(CSGTest, ASolidCutByItsCopyIsGoneAndUnitedWithItIsItself)
{
    const std::function<VxHandle()> shapes[] = {
        [&] { return Ball(); },
        [&] { return CreateTorus(scene, 0, 0, 0, 0, 1, 0.3, 0.8, 0.4); },
        [&] { return CreateCylinder(scene, 0, -1, 0, 0.2, 1, 0, 0.9); },
    };
    for (const auto& create : shapes) {
        LookAtOrigin({0, 1, -5}, 30, 40);
        const auto coveredBy = [&](int operation) {
            DeleteAllPrims(scene);
            VxHandle shape = create();
            if (operation)
                CreateCSG(scene, operation, shape, create());
            const auto picture = Picture();
            return std::ranges::count_if(picture, [](const Pixel& pixel) { return pixel.prim; });
        };
        const auto alone = coveredBy(0);
        EXPECT_GT(alone, 200);
        EXPECT_EQ(coveredBy(CSG_MERGE), alone);
        EXPECT_EQ(coveredBy(CSG_INTERSECTION), alone);
        EXPECT_EQ(coveredBy(CSG_DIFFERENCE), 0);
    }
}

TEST_F(CSGTest, TesselationIsKeptUntilAMemberChanges)
{
    VxHandle ball = Ball();
    const Prim& both = *As<Prim>(CreateCSG(scene, CSG_UNION, ball, CreateBox(scene, 2, 2, 2, 3, 3, 3)));
    World().PrepareShapes(Purpose::Polygons);
    const auto first = both.GetTesselation({});
    EXPECT_EQ(first->GetCorners().size(), 32 + 2 * 96 + 12u);
    World().PrepareShapes(Purpose::Polygons);
    EXPECT_EQ(both.GetTesselation({}), first);
    SetPrimUV(scene, ball, 4, 2);
    EXPECT_EQ(both.GetTesselation({})->GetCorners().size(), 8 + 12u);
}

} // namespace
} // namespace vextral::test
