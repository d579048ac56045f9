/*
 * Checks how scale, rotation, translation and local coordinates of scene objects end up in
 * matrices and extents, and how constraints and overflow limit what the setters take. Each test
 * builds a scene of its own and compares with numbers that can be worked out on paper. Vectors are
 * rows multiplied from the left, so Row(3) of a matrix is where the origin lands. Before they read
 * the matrices of nested objects, the tests call scene.Update.
 */
#include "model/ObjectConstraints.h"
#include "model/walks/Searches.h"
#include "model/wires/Shapes.h"
#include "support/TestImages.h"
#include "support/TestScene.h"
#include "support/VectorMatchers.h"

namespace zelto::test {
namespace {

Coordinates& GiveCoordinates(Object& object)
{
    object.SetCoordinates(std::make_unique<Coordinates>(object));
    return *object.GetCoordinates();
}

TEST(Transform, ScalesThenTurnsClockwiseThenMoves)
{
    TestScene scene;
    Cube& cube = scene.Add<Cube>();
    cube.SetScale(2, 1, 1);
    cube.SetRotate(0, 0, 90);
    cube.SetTranslate(0, 0, 5);
    cube.UpdateMatrix();
    // The scale gives (2, 0, 0), the quarter turn (0, -2, 0) and the move (0, -2, 5). Scaling
    // after the turn would leave y at -1.
    EXPECT_THAT(Vector3(1, 0, 0) * cube.GetMatrix(), IsAt(0, -2, 5));
    EXPECT_THAT(Vector3(0, -2, 5) * cube.GetInverseMatrix(), IsAt(1, 0, 0));
}

TEST(Transform, LocalCoordinatesMoveGeometryAndChildrenButNotWhatIsAttached)
{
    TestScene scene;
    Group& group = scene.Add<Group>();
    group.SetScale(2, 2, 2);
    GiveCoordinates(group).SetTranslate(0, 1, 0);
    Cube& cube = scene.Add<Cube>("Cube", &group);
    cube.SetTranslate(1, 0, 0);
    GiveCoordinates(cube).SetTranslate(0, 0, 1);
    cube.SetBound(std::make_unique<BoundingBox>(scene.doc));
    cube.SetTexture("Wood");
    scene.Update();
    // The cube's origin goes to (0, 0, 1) by its coordinates, (1, 0, 1) by its translation, (1, 1,
    // 1) by the group's coordinates and (2, 2, 2) by the group's scale. The bound skips the first
    // step, hence z 0.
    EXPECT_THAT(cube.GetEffectiveMatrix().Row(3), IsAt(2, 2, 2));
    EXPECT_THAT(cube.GetBound()->GetMatrix().Row(3), IsAt(2, 2, 0));

    // Each space takes the point (1, 0, 0) through fewer steps. Object goes through (2, 0, 0), (2,
    // 1, 0) and (4, 2, 0), Parent applies just the group's scale, and World changes nothing.
    const std::pair<TextureSpace, Vector3> spaces[] = {
        {TextureSpace::Object, {4, 2, 0}}, {TextureSpace::Parent, {2, 0, 0}}, {TextureSpace::World, {1, 0, 0}}};
    for (const auto& [space, place] : spaces) {
        cube.SetTextureSpace(space);
        scene.Update();
        EXPECT_THAT(Vector3(1, 0, 0) * cube.GetTextureLink()->GetMatrix(), IsAt(place));
    }
}

TEST(Transform, ExtentsHoldAllOfARoundShapeHoweverCoarseItsWireIs)
{
    TestScene scene;
    scene.state.WireframeDivs.fill(5);
    Group& group = scene.Add<Group>();
    // Turning a finished box by 20 degrees would widen it to cos 20 + sin 20, about 1.28, so the
    // extents must follow the round shape itself to stay at 1.
    group.SetRotate(0, 0, 20);
    const std::pair<Object*, Vector3> cases[] = {{&scene.Add<Sphere>("", &group), {1, 1, 1}},
                                                 {&scene.Add<Cylinder>("", &group), {1, 1, 1}},
                                                 {&scene.Add<Cone>("", &group), {1, 1, 1}},
                                                 {&scene.Add<Disc>("", &group), {1, 1, 0}},
                                                 {&scene.Add<Torus>("", &group), {1, 1, 0.25}}};
    scene.Update();
    for (const auto& [object, highest] : cases) {
        Vector3 min, max;
        ASSERT_TRUE(object->GetExtents(min, max, true));
        EXPECT_THAT(max, IsAt(highest.x, highest.y, highest.z)) << object->GetTypeName();
    }
}

TEST(Transform, ExtentsHoldWhatIsRenderedWhereThePanesShowLess)
{
    TestScene scene;
    // Only pixel (3, 5) is high. A wire made of every fourth pixel passes it over, so its highest
    // point would lie below 1.
    WriteFile(scene.home.File("peak.tga"),
              MakeTarga(9, 9, [](int x, int y) { return x == 3 && y == 5 ? 0xffffff : 0; }));
    HeightField& field = scene.Add<HeightField>();
    field.SetImageFile(scene.home.File("peak.tga"));
    ASSERT_TRUE(field.LoadImage());

    Blob& blob = scene.Add<Blob>();
    blob.AddSphere(1, {}, 1);
    ASSERT_TRUE(EvaluateBlob(blob, 20));

    Mesh& mesh = scene.Add<Mesh>();
    MeshData cube = MakeCube();
    mesh.SetSubdivisionLevels(2, 0);
    mesh.SetControlMesh(std::move(cube));
    for (Object* object : std::initializer_list<Object*>{&field, &blob, &mesh}) {
        Vector3 min, max;
        ASSERT_TRUE(object->GetLocalExtents(min, max));
        EXPECT_THAT(max, IsAt(1, 1, 1)) << object->GetTypeName();
    }
}

TEST(Transform, NoBoxHoldsAPlaneThatIsNotCutOff)
{
    TestScene scene;
    // The order of the operands matters for a difference: a cube less a plane stays within the
    // cube, while a plane less a cube goes on without end. An intersection is held by its cube
    // either way.
    const struct {
        CsgOperation operation;
        bool planeFirst, isEndless;
    } cases[] = {{CsgOperation::Union, false, true},        {CsgOperation::Merge, false, true},
                 {CsgOperation::Intersection, true, false}, {CsgOperation::Intersection, false, false},
                 {CsgOperation::Difference, true, true},    {CsgOperation::Difference, false, false}};
    for (const auto& [operation, planeFirst, isEndless] : cases) {
        CSG& csg = scene.Add<CSG>({}, &scene.Add<Group>());
        csg.SetOperation(operation);
        // Children become operands in the order they are added. The casts to void give both
        // branches one type, as Add returns references to different classes.
        planeFirst ? void(scene.Add<Plane>({}, &csg)) : void(scene.Add<Cube>({}, &csg));
        planeFirst ? void(scene.Add<Cube>({}, &csg)) : void(scene.Add<Plane>({}, &csg));
        EXPECT_EQ(IsEndless(*csg.GetParentGroup()), isEndless) << GetOperationName(operation) << planeFirst;
        EXPECT_EQ(IsEndless(scene.AddReference(csg)), isEndless);
    }
}

TEST(Transform, ExtentsFollowGroupsAndReferences)
{
    TestScene scene;
    Vector3 min, max;
    Group& group = scene.Add<Group>();
    EXPECT_FALSE(scene.doc.GetSceneExtents(min, max, true));

    group.SetTranslate(10, 0, 0);
    Cube& cube = scene.Add<Cube>("Cube", &group);
    cube.SetScale(1, 2, 3);
    ObjectRef& reference = scene.AddReference(cube);
    reference.SetTranslate(0, 0, 20);
    scene.Update();
    ASSERT_TRUE(group.GetExtents(min, max, true));
    EXPECT_THAT(max, IsAt(11, 2, 3));
    ASSERT_TRUE(group.GetLocalExtents(min, max));
    EXPECT_THAT(max, IsAt(1, 2, 3));
    ASSERT_TRUE(reference.GetExtents(min, max, true));
    // The reference takes over the cube's scale but not the 10 of the group around it, so z starts
    // at 20 - 3 = 17. With NoInherit the scale goes too, leaving 20 - 1 = 19.
    EXPECT_THAT(min, IsAt(-1, -2, 17));
    reference.SetNoInherit(true);
    reference.GetExtents(min, max, true);
    EXPECT_THAT(min, IsAt(-1, -1, 19));

    scene.AddCamera({0, -50, 0});
    scene.doc.GetSceneExtents(min, max, false);
    // The -1 comes from the reference, as the cube starts at x = 9; -2 and -3 come from the cube.
    EXPECT_THAT(min, IsAt(-1, -2, -3));
    scene.doc.GetSceneExtents(min, max, true);
    EXPECT_LT(min.y, -50);

    Sphere& sky = scene.Add<Sphere>();
    sky.SetScale(900, 900, 900);
    sky.SetVisibility(scene.doc.GetVisibilityLevel() + 1);
    scene.Update();
    scene.doc.GetSceneExtents(min, max, false);
    EXPECT_THAT(min, IsAt(-1, -2, -3)) << "what the panes don't draw";
}

TEST(Constraints, LimitTheSettersUnlessSuspended)
{
    TestScene scene;
    Cube& cube = scene.Add<Cube>();
    cube.SetScale(0, -2, 1);
    EXPECT_EQ(cube.GetScale(), Vector3(0.00001, -2, 1));

    ObjectConstraints limits;
    limits.translation[0] = {true, 3, -1}; // the wrong way round
    cube.SetConstraints(&limits);
    cube.SetTranslate(7, 7, 7);
    // Swapped limits act as -1 to 3, so 7 becomes 3 here. While clamping is suspended the setter
    // stores -7, and ApplyConstraints on the copy then brings it to -1.
    EXPECT_EQ(cube.GetTranslate(), Vector3(3, 7, 7));

    cube.GetConstraints()->SuspendClamping();
    cube.SetTranslate(-7, 0, 0);
    EXPECT_EQ(cube.GetTranslate().x, -7);
    const auto copy = cube.Copy();
    copy->ApplyConstraints();
    EXPECT_EQ(copy->GetTranslate().x, -1);
}

TEST(Transformation, ThatOverflowsIsNotTaken)
{
    TestScene scene;
    Cube& cube = scene.Add<Cube>();
    Camera& camera = scene.AddCamera({0, -5, 0});
    const Vector3 huge(1e308);
    // 1e308 is still finite, but twice that is infinity. The second round must leave the values of
    // the first in place.
    for (const Vector3& value : {huge, huge * 2.0}) {
        cube.SetScale(value);
        cube.SetRotate(value);
        cube.SetTranslate(value);
        camera.SetPosition(value);
        camera.SetLookAt(value);
    }
    for (const Vector3& kept :
         {cube.GetScale(), cube.GetRotate(), cube.GetTranslate(), camera.GetPosition(), camera.GetLookAt()})
        EXPECT_EQ(kept, huge);
}

TEST(Constraints, TellWhatIsFrozenAndDampenJoints)
{
    TestScene scene;
    ObjectConstraints limits;
    limits.FreezeFrom(scene.Add<Cube>());
    // A value is frozen while its min equals its max. Moving one max to 10 clears just bit 20, and
    // the low nine bits stay.
    EXPECT_EQ(limits.GetFlags(), 0x1ff01ffu);
    limits.rotation[1].max = 10;
    EXPECT_EQ(limits.GetFlags(), 0x1ef01ffu);

    limits.rotationJoints[2] = {true, 5};
    limits.translationJoints[0].used = true;
    EXPECT_EQ(limits.GetAxisFlags(), 0x60u);
    Vector3 step(400, 0, -9);
    limits.LimitRotateDelta(step);
    EXPECT_EQ(step, Vector3(400, 0, -5));
}

} // namespace
} // namespace zelto::test
