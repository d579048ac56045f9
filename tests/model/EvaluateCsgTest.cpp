/*
 * Evaluates CSG objects and measures the resulting meshes: volume, area, closedness, bounds, and
 * which member a face comes from. The fixture begins with a difference whose first member is the
 * cube from -1 to 1, volume 8, so members added later cut it unless a test changes the operation
 * or the order. Tests place members, update the scene where something has moved, and call the
 * fixture's Evaluate, which throws away earlier results first.
 */
#include "MeshMeasures.h"
#include "model/walks/Changes.h"
#include "support/Solids.h"
#include "support/TestImages.h"
#include "support/TestScene.h"

#include <gmock/gmock.h>

namespace zelto::test {
namespace {

struct EvaluateCsg : testing::Test {
    CSG& AddCsg(CsgOperation operation, Group* parent = nullptr)
    {
        CSG& made = scene.Add<CSG>({}, parent);
        made.SetOperation(operation);
        return made;
    }

    /// Bites an eighth out of the cube from -1 to 1.
    Cube& AddCornerCube(Group* parent)
    {
        Cube& corner = scene.Add<Cube>({}, parent);
        corner.SetTranslate(1, 1, 1);
        return corner;
    }

    const MeshData& Evaluate()
    {
        // Clears nested objects as well, so that nothing is reused; tests about reuse call
        // Unevaluate on the outer object instead. The returned reference is to the object's own
        // mesh, which a later call replaces.
        csg.UnevaluateWhole();
        csg.Evaluate();
        return csg.GetCurrentWire().GetMesh();
    }

    // Takes the mesh by value because it removes the faces of other sources before measuring.
    static double AreaFrom(const Object& source, MeshData mesh)
    {
        std::erase_if(mesh.faces, [&](const WireFace& face) { return face.source != source.GetId(); });
        return Measure(mesh).area;
    }

    static std::set<int32_t> SourcesOf(const MeshData& mesh)
    {
        std::set<int32_t> sources;
        for (const WireFace& face : mesh.faces)
            sources.insert(face.source);
        return sources;
    }

    // Declared before csg and cube, whose initialisers need it, in this order.
    TestScene scene;
    CSG& csg = AddCsg(CsgOperation::Difference);
    Cube& cube = scene.Add<Cube>({}, &csg);
};

TEST_F(EvaluateCsg, APlaneCutsWhereverItsOriginLies)
{
    csg.SetTranslate(100, 0, 7);
    csg.SetRotate(30, 0, 0);
    Plane& plane = scene.Add<Plane>({}, &csg);
    // Half the cube is left, 2 x 2 x 1, so the volume is 4 and the area 2 * 4 + 4 * 2 = 16. Moving
    // or stretching the plane within itself changes nothing; the scale of -1 in z turns it over,
    // and the lower half stays.
    const struct {
        Vector3 scale, translation;
        double lowest;
    } cases[] = {{Vector3(1), {}, 0}, {Vector3(1), {50, 0, 0}, 0}, {{1, 1, -1}, {}, -1}, {{-0.1, 3, 1}, {}, 0}};
    for (const auto& each : cases) {
        plane.SetScale(each.scale);
        plane.SetTranslate(each.translation);
        scene.Update();
        const SolidMeasures result = Measure(Evaluate());
        EXPECT_NEAR(result.volume, 4, 1e-5);
        EXPECT_NEAR(result.area, 16, 1e-5);
        Vector3 min, max;
        ASSERT_TRUE(csg.GetCurrentWire().GetLocalBounds(min, max));
        EXPECT_NEAR(min.z, each.lowest, 1e-6);
    }
}

TEST_F(EvaluateCsg, MirroredMembersFaceOutwardsAndFacesNameTheirSource)
{
    cube.SetScale(-1, 1, 1);
    Sphere& sphere = scene.Add<Sphere>({}, &csg);
    sphere.SetScale(0.3, -0.5, 3);
    const MeshData& mesh = Evaluate();
    EXPECT_TRUE(Measure(mesh).IsClosed());
    // A perfect ellipsoid would take 0.91 out of 8; the faceted one takes a little less.
    EXPECT_NEAR(Measure(mesh).volume, 7.15, 0.1);
    EXPECT_EQ(SourcesOf(mesh), (std::set{cube.GetId(), sphere.GetId()}));
    // Mirroring reverses the winding, and a cutter's faces bound the rest from the other side, so
    // both have to be turned to agree with their normals.
    for (const WireFace& face : mesh.faces)
        EXPECT_GT(DotProduct(mesh.normals[face.normals[0]], mesh.GetFaceNormal(face)), 0.8);
}

TEST_F(EvaluateCsg, ADrilledBracketStaysClosedWhenItIsSubdivided)
{
    CSG& body = AddCsg(CsgOperation::Union, &csg);
    // Once the cube has moved into body, body is the first member of csg and the cylinder cuts it.
    body.AddObject(csg.RemoveObject(cube)); // a plate
    cube.SetScale(2, 1, 0.25);
    cube.SetTranslate(0, 0, 0.25);
    Cube& wall = scene.Add<Cube>({}, &body); // flush with it on three sides
    wall.SetScale(0.25, 1, 1);
    wall.SetTranslate(-1.75, 0, 1);
    scene.Add<Cylinder>({}, &csg).SetScale(0.5, 0.5, 3);
    csg.GetChildList().back()->SetTranslate(0.5, 0, -1);
    scene.Update();

    Mesh& mesh = scene.Add<Mesh>();
    mesh.SetSubdivisionLevels(2, 2);
    mesh.SetControlMesh(Evaluate());
    EXPECT_TRUE(IsWatertight(mesh.GetControlMesh()));
    // Shows that the mesh really was subdivided, or the last check would repeat the one above.
    ASSERT_GT(mesh.GetCurrentWire().GetMesh().faces.size(), mesh.GetControlMesh().faces.size());
    EXPECT_TRUE(IsWatertight(mesh.GetCurrentWire().GetMesh()));
}

TEST_F(EvaluateCsg, EvenATinyResultHasItsCreasesAsEdges)
{
    cube.SetScale(Vector3(0.001));
    // A box has 12 creases; a tolerance in fixed units could swallow them at this size.
    EXPECT_EQ(Evaluate().edges.size(), 12u);
}

TEST_F(EvaluateCsg, NoEdgeCrossesAFlatFace)
{
    cube.SetScale(2, 2, 2);
    Cylinder& drill = scene.Add<Cylinder>({}, &csg);
    drill.SetScale(1, 1, 6);
    drill.SetTranslate(0.3, 0.2, -3);
    const MeshData& mesh = Evaluate();
    for (const WireEdge& edge : mesh.edges) {
        // Seen from above, an edge lies along the cube's outline or the hole's.
        const Vector3 middle = (mesh.vertices[edge.from] + mesh.vertices[edge.to]) / 2;
        // The middle of a chord lies inside the circle: at 0.951 with ten sides, and closer to 1
        // with more. An edge across the flat top would have its middle between hole and outline.
        const double fromAxis = std::hypot(middle.x - 0.3, middle.y - 0.2);
        EXPECT_TRUE(std::max(std::abs(middle.x), std::abs(middle.y)) > 1.999 || (fromAxis > 0.95 && fromAxis < 1.001))
            << middle.x << ' ' << middle.y << ' ' << middle.z;
    }
}

TEST_F(EvaluateCsg, FlushMembersGiveAWatertightMesh)
{
    // A plate and a wall share three faces; a bore ends flush with the plate, and letters stand on it.
    CSG& bracket = AddCsg(CsgOperation::Merge, &csg);
    // Moved to the front so that the bracket is what is cut and the cube is the bore.
    csg.AddObjectFirst(csg.RemoveObject(bracket));
    const auto place = [](Object& object, const Vector3& low, const Vector3& high) {
        object.SetScale((high - low) / 2);
        object.SetTranslate((high + low) / 2);
    };
    place(scene.Add<Cube>({}, &bracket), {-2, -1, 0}, {2, 1, 0.25});
    place(scene.Add<Cube>({}, &bracket), {-2, -1, 0}, {-1.75, 1, 2});
    place(cube, {1, -0.5, 0}, {1.5, 0.5, 0.25});
    scene.Update();
    // Plate 2 plus wall 1, less their overlap of 0.125, less the bore of 0.125.
    EXPECT_NEAR(Measure(Evaluate()).volume, 2.75, 1e-5);
    EXPECT_TRUE(IsWatertight(Evaluate()));

    TrueType& text = scene.Add<TrueType>({}, &bracket);
    text.SetFontFile("LiberationSans-Regular.ttf");
    text.SetText("Ag8");
    text.SetTranslate(-1.5, -0.5, 0.25);
    scene.Update();
    EXPECT_GT(Measure(Evaluate()).volume, 2.8);
    EXPECT_TRUE(IsWatertight(Evaluate()));
}

TEST_F(EvaluateCsg, AReferenceCountsAsWhatItShows)
{
    for (Group* target : std::initializer_list<Group*>{&scene.Add<Group>(), &AddCsg(CsgOperation::Union)}) {
        AddCornerCube(target);
        ObjectRef& reference = scene.AddReference(*target, {}, &csg);
        EXPECT_NEAR(Measure(Evaluate()).volume, 7, 1e-5);
        // Faces cut by the corner cube carry the id of the reference, not that of the cube behind
        // it, and the target gets no mesh of its own.
        EXPECT_EQ(SourcesOf(Evaluate()), (std::set{cube.GetId(), reference.GetId()}));
        EXPECT_FALSE(target->IsEvaluated());
        csg.RemoveObject(reference);
    }
}

TEST_F(EvaluateCsg, OverlappingMembersOfAGroupCountAsTheirUnion)
{
    Group& group = scene.Add<Group>();
    AddCornerCube(&group);
    Cube& beside = AddCornerCube(&group); // half a unit further out, and a little thinner
    beside.SetTranslate(1.5, 1, 1);
    beside.SetScale(1, 0.9, 0.9);
    // The second box adds 0.5 x 1.8 x 1.8 = 1.62 to the first one's 8, so the group has 9.62. It
    // shares 1 with the fixture's cube, which gives 8 - 1 = 7, then 1, then 8 + 9.62 - 1 = 16.62.
    // Counted singly, the overlap of the two boxes would enter twice.
    const struct {
        CsgOperation operation;
        double volume;
    } cases[] = {{CsgOperation::Difference, 7}, {CsgOperation::Intersection, 1}, {CsgOperation::Union, 16.62}};
    scene.AddReference(group, "Reference", &csg);
    for (const auto& [operation, volume] : cases) {
        csg.SetOperation(operation);
        EXPECT_NEAR(Measure(Evaluate()).volume, volume, 1e-5) << GetOperationName(operation);
        EXPECT_TRUE(Measure(Evaluate()).IsClosed());
    }

    csg.SetOperation(CsgOperation::Difference);
    // Now the group comes first and loses 1 to the cube: 9.62 - 1.
    csg.AddObjectFirst(csg.RemoveObject(*csg.GetChildAt(2)));
    EXPECT_NEAR(Measure(Evaluate()).volume, 8.62, 1e-5);
}

TEST_F(EvaluateCsg, LettersThatOverlapCutAsOne)
{
    cube.SetScale(2, 1, 0.125);
    const auto removed = [&](const char* letters, double offset) {
        TrueType& text = scene.Add<TrueType>({}, &csg);
        text.SetFontFile("LiberationSans-Regular.ttf");
        text.SetText(letters);
        text.SetOffset({offset, 0, 0});
        text.SetTranslate(-1.5, -0.5, -0.5);
        scene.Update();
        // The plate is 4 x 2 x 0.25, volume 2. The text is removed afterwards, so the next call
        // starts from a whole plate.
        const double volume = 2 - Measure(Evaluate()).volume;
        csg.RemoveObject(text);
        return volume;
    };
    // A stroke is 191 wide. The second begins 57 after the first, which ends in it.
    EXPECT_NEAR(removed("II", -0.25), removed("I", 0) * (191 + 57) / 191, 1e-5);
}

TEST_F(EvaluateCsg, ATurnedLatticeLeavesAClosedPlate)
{
    // The plate and the bars each get a group with the same turn and shift. They are flush in that
    // slanted frame, while their coordinates outside it are rounded separately.
    const auto addFrame = [&](Group& parent) -> Group& {
        Group& frame = scene.Add<Group>({}, &parent);
        frame.SetRotate(20, 30, 8);
        frame.SetTranslate(3, -2, 1);
        return frame;
    };
    CSG& plate = AddCsg(CsgOperation::Difference);
    Cube& whole = scene.Add<Cube>({}, &addFrame(plate));
    whole.SetScale(5, 5, 0.1);
    whole.SetTranslate(5, 5, 0.1);
    CSG& lattice = AddCsg(CsgOperation::Union, &plate);
    for (int place = 0; place < 13; ++place) {
        for (const int angle : {14, -14}) {
            Cube& bar = scene.Add<Cube>({}, &addFrame(lattice));
            bar.SetScale(0.04, 9, 0.1);
            bar.SetRotate(0, 0, angle);
            bar.SetTranslate(0.6 * place + 0.7, 5, 0.1);
        }
    }
    scene.Update();
    plate.Evaluate();
    EXPECT_TRUE(IsWatertight(plate.GetCurrentWire().GetMesh()));
}

TEST_F(EvaluateCsg, SlantingHolesLeaveAStraightBlockAtItsWholeNumbers)
{
    cube.SetScale(3, 2, 1);
    for (const double x : {-1.0, 1.0}) {
        Cylinder& hole = scene.Add<Cylinder>({}, &csg);
        hole.SetScale(0.3, 0.3, 5);
        hole.SetRotate(20, 15, 0);
        hole.SetTranslate(x, 0, -2);
    }
    scene.Update();
    Vector3 min, max;
    Evaluate();
    ASSERT_TRUE(csg.GetCurrentWire().GetLocalBounds(min, max));
    // No tolerance is given: the slanting cuts must not shift the block's outer corners by
    // rounding.
    EXPECT_EQ(min, Vector3(-3, -2, -1));
    EXPECT_EQ(max, Vector3(3, 2, 1));
}

TEST_F(EvaluateCsg, APlaneInAGroupCountsAsItsHalfSpace)
{
    Group& group = scene.Add<Group>();
    scene.Add<Plane>({}, &group).SetTranslate(0, 0, -0.5);
    AddCornerCube(&group);
    scene.AddReference(group, {}, &csg);
    // The plane takes the lowest 0.5 of the cube, volume 2, and the corner cube takes 1; they do
    // not meet. So 3 is shared and 5 is left.
    for (const auto& [operation, volume] :
         {std::pair(CsgOperation::Difference, 5.0), {CsgOperation::Intersection, 3.0}}) {
        csg.SetOperation(operation);
        EXPECT_NEAR(Measure(Evaluate()).volume, volume, 1e-5);
        EXPECT_TRUE(Measure(Evaluate()).IsClosed());
    }
}

TEST_F(EvaluateCsg, ADiscTakesAwayAllBelowIt)
{
    Disc& disc = scene.Add<Disc>({}, &csg);
    disc.SetScale(2, 2, 1);
    disc.SetTranslate(0, 0, 0.5);
    // The disc's radius of 2 reaches past the cube's corners at 1.41, so the top 2 x 2 x 0.5 is
    // left.
    EXPECT_NEAR(Measure(Evaluate()).volume, 2, 1e-5);
    disc.SetInnerRadius(0.25);
    disc.InitWire();
    // The hole has radius 0.25 * 2 = 0.5. A ray going up inside it meets no cut face at 0.5, just
    // the cube's top at 1, from within.
    EXPECT_FALSE(Evaluate().PickFace({0.1, 0.1, -9}, {0, 0, 1})->point.z < 0.9);
}

TEST_F(EvaluateCsg, ATerrainIsSolidBelow)
{
    WriteFile(scene.home.File("flat.tga"), MakeTarga(3, 3, [](int, int) { return 0x800000; }));
    HeightField& field = scene.Add<HeightField>({}, &csg);
    field.SetImageFile(scene.home.File("flat.tga"));
    ASSERT_TRUE(field.LoadImage());
    field.SetScale(2, 2, 0.1);
    scene.Update();
    // The flat surface lies at half the cube's height, so 4 goes in the difference and 4 stays in
    // the intersection.
    EXPECT_NEAR(Measure(Evaluate()).volume, 4, 1e-4);
    csg.SetOperation(CsgOperation::Intersection);
    EXPECT_NEAR(Measure(Evaluate()).volume, 4, 1e-4);
    csg.SetOperation(CsgOperation::Union);
    // In a union the terrain is a sheet: its 4 x 4 less the 2 x 2 inside the cube adds 12 to the
    // cube's 24.
    EXPECT_NEAR(Measure(Evaluate()).area, 24 + 12, 1e-3);

    csg.SetOperation(CsgOperation::Difference);
    CSG& inner = AddCsg(CsgOperation::Union, &csg);
    inner.AddObject(csg.RemoveObject(field));
    EXPECT_NEAR(Measure(Evaluate()).volume, 4, 1e-4);
}

TEST_F(EvaluateCsg, ALatheThatEndsOffItsAxisLeavesACoreWherePovRayDoes)
{
    cube.SetScale(3, 3, 1);
    auto& funnel = scene.Add<RotationalSweep>({}, &csg);
    funnel.GetNodeList() = {{1, -2}, {2, 2}};
    funnel.InitWire();
    const auto isHoleAt = [&](double x) { return !Evaluate().PickFace({x, 0.1, 9}, {0, 0, -1}); };
    // The narrow end has radius 1. With smoothing a core of that radius stays, so 0.9 is solid and
    // 1.1 a hole; without smoothing the core goes too. At the cube's top the funnel has radius
    // 1.75, short of 1.9.
    EXPECT_TRUE(isHoleAt(1.1) && !isHoleAt(0.9));
    funnel.SetSmoothing(false);
    EXPECT_TRUE(isHoleAt(1.1) && isHoleAt(0.9) && !isHoleAt(1.9));
}

TEST_F(EvaluateCsg, AFaceIsSeenWhereItIsFlushWithTheOpenEndOfALathe)
{
    auto& tube = scene.Add<RotationalSweep>({}, &csg);
    tube.GetNodeList() = {{2, -3}, {2, 1}};
    tube.SetSmoothing(false); // so that POV-Ray gets it as a mesh, without a core
    tube.InitWire();
    for (const bool tubeIsFirst : {false, true}) {
        if (tubeIsFirst)
            csg.AddObjectFirst(csg.RemoveObject(tube));
        csg.SetOperation(CsgOperation::Intersection);
        // The tube's radius of 2 lies outside the cube's corners, so the intersection is the whole
        // cube, area 24. In the merge the cube's top closes the open end and must stay visible.
        // Both orders are tried, as flush faces can depend on which member comes first.
        EXPECT_NEAR(Measure(Evaluate()).area, 24, 1e-4) << tubeIsFirst;
        csg.SetOperation(CsgOperation::Merge);
        const auto top = Evaluate().PickFace({0.1, 0.2, 9}, {0, 0, -1});
        ASSERT_TRUE(top) << tubeIsFirst;
        EXPECT_NEAR(top->point.z, 1, 1e-6) << tubeIsFirst;
    }
}

TEST_F(EvaluateCsg, AnInnerSolidStaysWholeWhenOnlyTheOuterIsEvaluatedAgain)
{
    CSG& inner = AddCsg(CsgOperation::Difference, &csg);
    inner.SetTranslate(1, 0, 0);
    scene.Add<Cube>({}, &inner).SetScale(0.5, 0.5, 0.5);
    Disc& disc = scene.Add<Disc>({}, &inner);
    disc.SetScale(0.2, 0.2, 1); // so most of the cut is not seen
    disc.SetRotate(30, 20, 10);
    scene.Update();
    const double volume = Measure(Evaluate()).volume;
    // Clears just the outer object, so the kept inner result is used again and must still cut as a
    // whole solid.
    csg.Unevaluate();
    ASSERT_TRUE(inner.IsEvaluated());
    csg.Evaluate();
    EXPECT_NEAR(Measure(csg.GetCurrentWire().GetMesh()).volume, volume, 1e-9);
}

TEST_F(EvaluateCsg, AnInnerUnionIsSolidAsFarAsTheOuterObjectReaches)
{
    cube.SetScale(10, 10, 10);
    CSG& inner = AddCsg(CsgOperation::Union, &csg);
    AddCornerCube(&inner);
    scene.Add<Plane>({}, &inner);
    scene.Update();
    // Of 8000 the plane takes 4000, and the corner cube above it 8.
    EXPECT_NEAR(Measure(Evaluate()).volume, 3992, 0.1);
    // An error made in reusing the inner result would add up over the rounds.
    for (int again = 0; again < 20; ++again) {
        csg.Unevaluate();
        csg.Evaluate();
    }
    EXPECT_NEAR(Measure(csg.GetCurrentWire().GetMesh()).volume, 3992, 0.1);
}

TEST_F(EvaluateCsg, AUnionThatIsAlsoShownOpenCutsAsASolid)
{
    CSG &outer = AddCsg(CsgOperation::Union), &open = AddCsg(CsgOperation::Union, &outer);
    scene.Add<Disc>({}, &open).SetScale(2, 2, 1);
    CSG& cut = AddCsg(CsgOperation::Difference, &outer);
    scene.Add<Cube>({}, &cut);
    // The same union is shown as an open disc in outer and used here as everything below the disc,
    // so one result cannot serve both. Half the cube is left.
    scene.AddReference(open, {}, &cut);
    scene.Update();
    outer.Evaluate();
    EXPECT_NEAR(Measure(cut.GetCurrentWire().GetMesh()).volume, 4, 1e-4);
}

TEST_F(EvaluateCsg, CuttersThatLieApartOverlapOrAreOpenAllCut)
{
    cube.SetScale(10, 10, 1);
    for (const double place : {-7.0, -3.0, -2.0, 3.0, 7.0})
        scene.Add<Cube>({}, &csg).SetTranslate(place, 0, 0);
    RotationalSweep& lathe = scene.Add<RotationalSweep>({}, &csg);
    lathe.SetTranslate(0, 6, 0);
    scene.Update();
    const double rest = Measure(Evaluate()).volume;
    csg.RemoveObject(lathe);
    // The boxes at -3 and -2 overlap by half and take 8 + 4 together; the other three take 8 each,
    // which leaves 764. The bound of 763 means that the lathe has to take more than 1 besides.
    EXPECT_NEAR(Measure(Evaluate()).volume, 800 - 4 * 8 - 4, 1e-3);
    EXPECT_LT(rest, 763);
}

TEST_F(EvaluateCsg, WhereCuttersAreFlushTheFirstOnesWallStays)
{
    cube.SetScale(5, 5, 1);
    std::vector<std::pair<const Object*, double>> areas{{&cube, 280 - 12}};
    // Together they cut a trench from x = -3 to 3, 2 wide and 1 deep, which opens 12 of the cube's
    // 280. The first cutter has floor, sides and one end up to x = -1: 4 + 4 + 2. The second is
    // left with the part from -1 to 1, 4 + 4, and the third with the rest and the other end.
    const struct {
        double low, high, area;
    } cutters[] = {{-3, -1, 10}, {-2, 1, 8}, {-0.5, 3, 10}};
    for (const auto& [low, high, area] : cutters) {
        Cube& cutter = scene.Add<Cube>({}, &csg);
        cutter.SetScale((high - low) / 2, 1, 1);
        cutter.SetTranslate((high + low) / 2, 0, 1);
        areas.emplace_back(&cutter, area);
    }
    scene.Update();
    const MeshData& mesh = Evaluate();
    for (const auto& [source, area] : areas)
        EXPECT_NEAR(AreaFrom(*source, mesh), area, 1e-4);
}

TEST_F(EvaluateCsg, WhereAMergeIsFlushTheLaterMemberIsSeen)
{
    csg.SetOperation(CsgOperation::Merge);
    cube.SetScale(5, 5, 1);
    const auto addStrip = [&](double y) {
        Cube& strip = scene.Add<Cube>({}, &csg);
        strip.SetScale(2, 1, 1);
        strip.SetTranslate(0, y, 0);
    };
    addStrip(-3);
    scene.Add<RotationalSweep>({}, &csg).SetTranslate(0, 0, 9); // open
    addStrip(3);
    scene.Add<Light>({}, &csg);
    scene.Update();
    // Each strip takes over 4 x 2 of the top and as much of the bottom from the cube's 280. The
    // open lathe between the strips and the light after them must not disturb that.
    EXPECT_NEAR(AreaFrom(cube, Evaluate()), 280 - 4 * 8, 1e-4);
}

TEST_F(EvaluateCsg, SlantingBarsAreUnitedWhetherTheyCrossOrLieSideBySide)
{
    csg.SetOperation(CsgOperation::Union);
    cube.SetScale(2, 0.25, 0.25);
    scene.Add<Cube>({}, &csg).SetScale(2, 0.25, 0.25);
    // Turned by 30 degrees, the bars' side direction is (-0.5, 0.866), so this shift is square to
    // them. The third bar crosses both and shares 0.5 cubed = 0.125 with each.
    csg.GetChildList().back()->SetTranslate(-0.5, std::sqrt(0.75), 0); // one unit beside it
    scene.Add<Cube>({}, &csg).SetScale(0.25, 2, 0.25);
    for (const auto& bar : csg.GetChildList())
        bar->SetRotate(0, 0, 30);
    scene.Update();
    EXPECT_NEAR(Measure(Evaluate()).volume, 3 - 2 * 0.125, 1e-5);
}

TEST_F(EvaluateCsg, NothingIsLeftOfAPlateThatSlantingBoxesCoverTogether)
{
    csg.RemoveObject(cube);
    const auto add = [&](double size, double x, double y, double angle) {
        Group& frame = scene.Add<Group>({}, &csg);
        frame.SetRotate(-84.3, -11.1, 143.3);
        frame.SetTranslate(-1.5, 0.2, 8.6);
        Cube& box = scene.Add<Cube>({}, &frame); // flush with the others above and below
        box.SetScale(size, size, 0.25);
        box.SetRotate(0, 0, angle);
        box.SetTranslate(x, y, 0.25);
    };
    // With the fixture's cube gone, this plate of 3 x 3 x 0.5 is the first member. The nine boxes
    // cut it: each is 1.4 wide on a grid of 1, and turned by 53.1, 106.2 or 159.3 degrees
    // according to its column.
    add(1.5, 1.5, 1.5, 0);
    for (const int x : {0, 1, 2}) {
        for (const int y : {0, 1, 2})
            add(0.7, x + 0.5, y + 0.5, 53.1 * (x + 1));
    }
    scene.Update();
    EXPECT_NEAR(Measure(Evaluate()).volume, 0, 1e-4);
}

TEST_F(EvaluateCsg, EachMemberIsAStepAlsoWhenItHasNoSolid)
{
    // Members pile up over the rounds to 2, 4 and 6. The empty groups count as steps too, so the
    // progress reaches its end.
    for (const int others : {0, 1, 2}) {
        scene.Add<Group>({}, &csg);
        if (others > 0)
            AddCornerCube(&csg);
        for (const auto operation : {CsgOperation::Difference, CsgOperation::Merge}) {
            csg.SetOperation(operation);
            const ProgressScope progress(scene.user.GetProgress(), 100, {});
            Evaluate();
            EXPECT_EQ(scene.user.GetProgress().GetEntries().back().done, csg.GetChildCount());
        }
    }
}

TEST_F(EvaluateCsg, AUnionWithALatheIsWorkedOutOnceHoweverOftenItIsShown)
{
    CSG& vase = AddCsg(CsgOperation::Union);
    scene.Add<RotationalSweep>({}, &vase);
    scene.AddReference(vase, {}, &csg);
    scene.AddReference(vase, {}, &csg);
    const ProgressScope progress(scene.user.GetProgress(), 100, {});
    Evaluate();
    // Three members of csg, and the single member of vase once, though two references show it.
    EXPECT_EQ(scene.user.GetProgress().GetEntries().back().done, 3 + 1);
}

TEST_F(EvaluateCsg, AnOpenMemberHidesInAMergeButNotInAUnion)
{
    scene.Add<Disc>({}, &csg).SetScale(3, 3, 1);
    const auto seenFromBelow = [&](double x) { return Evaluate().PickFace({x, 0.2, -9}, {0, 0, 1})->point.z; };
    csg.SetOperation(CsgOperation::Merge);
    EXPECT_NEAR(seenFromBelow(0.1), 1, 1e-6); // all that is below the disc lies in it
    EXPECT_NEAR(seenFromBelow(2), 0, 1e-6);
    csg.SetOperation(CsgOperation::Union);
    EXPECT_NEAR(seenFromBelow(0.1), -1, 1e-6);
    EXPECT_NEAR(seenFromBelow(2), 0, 1e-6);

    CSG& drilled = AddCsg(CsgOperation::Difference);
    drilled.AddObject(scene.doc.RemoveObject(csg));
    AddCornerCube(&drilled);
    drilled.Evaluate();
    const MeshData& mesh = drilled.GetCurrentWire().GetMesh();
    // The bottom is still there, so the disc took nothing out of the union. The second ray ends on
    // the floor of the corner cube's bite.
    EXPECT_NEAR(mesh.PickFace({-0.1, -0.2, -9}, {0, 0, 1})->point.z, -1, 1e-6);
    EXPECT_NEAR(mesh.PickFace({0.1, 0.2, 9}, {0, 0, -1})->point.z, 0, 1e-6);
}

TEST_F(EvaluateCsg, APatchIsSeenInAUnionAndTakesNothingAway)
{
    Patch& patch = scene.Add<Patch>({}, &csg);
    patch.CreateCylinder4(1);
    patch.SetTranslate(0.5, 0.5, 0.5);
    scene.Update();
    EXPECT_NEAR(Measure(Evaluate()).volume, 8, 1e-5);
    csg.SetOperation(CsgOperation::Union);
    EXPECT_EQ(SourcesOf(Evaluate()), (std::set{cube.GetId(), patch.GetId()}));
}

TEST_F(EvaluateCsg, ABlobCountsAsItsSurface)
{
    Blob& blob = scene.Add<Blob>({}, &csg);
    blob.AddSphere(1, {}, 1);
    blob.AddSphere(1, {}, 1);
    // Each sphere has the field (1 - r^2)^2 and both lie at the origin, so 2 (1 - r^2)^2 =
    // threshold is solved for r.
    const double inside = std::sqrt(1 - std::sqrt(blob.GetThreshold() / 2)); // where both fields reach it together
    const double volume = 8 - 4 * kPi / 3 * std::pow(inside, 3);
    EXPECT_NEAR(Measure(Evaluate()).volume, volume, 0.05);
    blob.SetResolution(1); // as a plugin may
    EXPECT_NEAR(Measure(Evaluate()).volume, volume, 0.2);
}

TEST_F(EvaluateCsg, AnIntersectionMayBeginWithAPlane)
{
    csg.SetOperation(CsgOperation::Intersection);
    cube.SetScale(3, 3, 3);
    csg.AddObjectFirst(std::make_unique<Plane>(scene.doc));
    EXPECT_NEAR(Measure(Evaluate()).volume, 108, 1e-3);
}

TEST_F(EvaluateCsg, TheFacesOfACopyNameItsOwnMembers)
{
    AddCornerCube(&AddCsg(CsgOperation::Union, &csg));
    Evaluate();
    const auto copy = csg.Copy();
    // Children count from 1: the second member is the union, and its first is the corner cube.
    // Copies have ids of their own, so the sources in the copied faces have to be translated.
    const Object& corner = *copy->AsGroup()->GetChildAt(2)->AsGroup()->GetChildAt(1);
    EXPECT_EQ(SourcesOf(copy->GetCurrentWire().GetMesh()),
              (std::set{copy->AsGroup()->GetChildAt(1)->GetId(), corner.GetId()}));
}

/// Of a plugin that is out of memory.
class Uncopyable : public Object {
public:
    explicit Uncopyable(CZeltoDoc& document) : Object(document, ObjectType::PluginObject) {}
    void Accept(Visitor&) override {}
    std::unique_ptr<Object> Copy() const override { return nullptr; }
};

TEST_F(EvaluateCsg, ACopyMayLackAMember)
{
    scene.Add<Uncopyable>("Thing", &csg);
    AddCornerCube(&AddCsg(CsgOperation::Union, &csg));
    Evaluate();
    // The cube, Thing and the union make three, and Thing gives no copy. The union then stands at
    // another place in the copy than in the original, which matters when face sources are
    // translated.
    EXPECT_EQ(csg.Copy()->AsGroup()->GetChildCount(), 2);
}

TEST_F(EvaluateCsg, AnEmptyInnerResultIsAnEmptySolid)
{
    CSG& inner = AddCsg(CsgOperation::Intersection, &csg);
    const Cube& corner = AddCornerCube(&inner);
    EXPECT_EQ(SourcesOf(Evaluate()), (std::set{cube.GetId(), corner.GetId()}));
    EXPECT_TRUE(inner.IsEvaluated());

    // The two boxes do not meet, so inner is empty. As a cutter it takes nothing away; intersected
    // with it, nothing is left, and csg then does not count as evaluated.
    scene.Add<Cube>({}, &inner).SetTranslate(-9, 0, 0);
    EXPECT_NEAR(Measure(Evaluate()).volume, 8, 1e-5);
    csg.SetOperation(CsgOperation::Intersection);
    Evaluate();
    EXPECT_FALSE(csg.IsEvaluated());
}

TEST_F(EvaluateCsg, CancellingChangesNothing)
{
    CSG& inner = AddCsg(CsgOperation::Union, &csg);
    AddCornerCube(&inner);
    Plane& plane = scene.Add<Plane>({}, &csg);
    scene.Update();
    const ProgressScope progress(scene.user.GetProgress(), 1, {});
    scene.user.GetProgress().Cancel();
    Evaluate();
    EXPECT_FALSE(csg.IsEvaluated() || inner.IsEvaluated());
    // Still the identity, so an evaluation that is cancelled leaves no change on a member.
    EXPECT_EQ(plane.GetMatrix(), Matrix4());
}

TEST_F(EvaluateCsg, TheVisitorStepsForEachMemberAndMayPassOverUnions)
{
    CSG &joined = AddCsg(CsgOperation::Merge), &inner = AddCsg(CsgOperation::Intersection, &joined);
    AddCornerCube(&inner);
    AddCornerCube(&csg);
    using enum CsgEvaluateVisitor::Operation;
    const auto walk = [&](CsgEvaluateVisitor::Operation operation, bool onlyCuts) {
        CsgEvaluateVisitor visitor(operation, onlyCuts);
        Progress& progress = scene.user.GetProgress();
        const ProgressScope scope(progress, 100, {});
        scene.doc.AcceptObjects(visitor);
        EXPECT_EQ(progress.GetEntries().back().done, operation == Count ? 0 : visitor.GetCount());
        return std::pair(visitor.GetCount(), visitor.HasChanged());
    };
    // With onlyCuts the merge is passed over, which leaves 2 members of csg and 1 of inner. The
    // last walk finds just the merge unevaluated, with its one member. Counting takes no progress
    // steps.
    EXPECT_EQ(walk(Count, true), std::pair(3, false));
    EXPECT_EQ(walk(Evaluate, true), std::pair(3, true));
    EXPECT_TRUE(csg.IsEvaluated() && inner.IsEvaluated() && !joined.IsEvaluated());
    EXPECT_EQ(walk(Evaluate, false), std::pair(1, true));
    EXPECT_TRUE(joined.IsEvaluated());
}

} // namespace
} // namespace zelto::test
