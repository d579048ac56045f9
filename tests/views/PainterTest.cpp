/*
 * Checks what the painter puts into its list and what a click finds, without a window or OpenGL. A
 * test builds a scene, changes the view's settings and compares the shapes and colors of the
 * items, or the object picked. Painting and picking first bring the scene up to date, then share
 * one view and one geometry cache, which last through the test, so settings made for one
 * expectation still hold for the next.
 */
#include "model/ObjectConstraints.h"
#include "support/TestScene.h"
#include "support/VectorMatchers.h"
#include "views/paint/CObjectPainter.h"
#include "views/paint/GeometryCache.h"
#include "views/paint/Picking.h"
#include "views/paint/SceneLights.h"
#include "views/paint/SceneView.h"

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr Color kRed = 0xff0000;
constexpr Color kBlue = 0x0000ff;
constexpr Color kGreen = 0x00ff00;

/// A scene as the top pane sees it, without any window.
class Painter : public testing::Test {
protected:
    // The list is new on every call, but the geometry cache is kept, so a second painting in a
    // test can meet geometry from the first.
    PaintList Paint()
    {
        scene.Update();
        PaintList list;
        CObjectPainter(view, geometry, list).PaintScene();
        return list;
    }

    // Keeps the order of painting, which is why the tests can compare with ElementsAre. An object
    // painted in several colors gives several entries.
    std::vector<Color> ColorsOf(PaintShape shape)
    {
        std::vector<Color> found;
        for (const PaintItem& item : Paint().items) {
            if (item.shape == shape)
                found.push_back(MakeRGB(item.instance.color[0], item.instance.color[1], item.instance.color[2]));
        }
        return found;
    }

    /// What a click on that point of the world finds.
    BaseObject* Pick(const Vector3& point)
    {
        scene.Update();
        // The point has to have a projection, since the result is used unchecked. The rectangle
        // reaches 4 pixels to each side of it.
        const QPoint at = view.projection.Project(point)->toPoint();
        return PickObject(view, geometry, {at.x() - 4, at.y() - 4, at.x() + 4, at.y() + 4});
    }

    template <class Kind>
    Kind& Add(const Vector3& position, double size = 1.0, Group* parent = nullptr)
    {
        Kind& object = scene.Add<Kind>({}, parent);
        object.SetTranslate(position);
        object.SetScale(Vector3(size));
        return object;
    }

    // The view keeps the camera's address, so the camera must live as long as the view is used.
    void LookThrough(const Camera& camera)
    {
        view.projection = {ViewType::Perspective, 400, 300, {}, CameraPose::Of(camera), 0.1, 500.0};
        view.lookingThrough = &camera;
    }

    // The scene has to be declared first, because the colors and the view are made from it.
    TestScene scene;
    const PaneColors colors{scene.state};
    GeometryCache geometry;
    SceneView view{scene.doc};
};

TEST_F(Painter, SelectedGroupIsOutlinedAndKeepsItsColorOnlyWhenTextured)
{
    Group& group = scene.Add<Group>();
    Add<Cone>({}, 1, &group).SetOwnColor(kRed);
    Add<Cube>({}).SetOwnColor(kBlue);
    view.selected = &group;
    // The red cone in the selected group stays red here; in solid mode below it takes the common
    // object color, while the cube outside the group stays blue.
    EXPECT_THAT(ColorsOf(PaintShape::Faces), ElementsAre(kRed, kBlue));
    view.settings.renderMode = RenderMode::Solid;
    EXPECT_THAT(ColorsOf(PaintShape::Faces), ElementsAre(colors.object, kBlue));
    EXPECT_THAT(ColorsOf(PaintShape::Outline), ElementsAre(colors.selected));
    EXPECT_EQ(Paint().paintedTriangles, 24);
    // The six quads are the sides of the cube, two triangles each, so the other 12 of the 24
    // triangles belong to the cone.
    EXPECT_EQ(Paint().paintedQuads, 6);
    view.settings.renderMode = RenderMode::Wireframe;
    EXPECT_THAT(ColorsOf(PaintShape::Edges), ElementsAre(colors.selected, kBlue));
    EXPECT_THAT(ColorsOf(PaintShape::Faces), IsEmpty());
}

TEST_F(Painter, GeometryThatIsNoLongerPaintedGoesThoughItsMeshLives)
{
    constexpr int kManyFrames = 100;
    const Wire& wire = Add<Cube>({}).GetCurrentWire();
    // A weak pointer watches the geometry without keeping it alive. One Prune must not drop it,
    // but a hundred without any use must, even though the cube and its wire still exist.
    const auto kept = geometry.Get(wire).weak_from_this();
    geometry.Prune();
    EXPECT_FALSE(kept.expired());
    for (int frame = 0; frame < kManyFrames; ++frame)
        geometry.Prune();
    EXPECT_TRUE(kept.expired());
}

TEST_F(Painter, AGeometryIsRenewedInPlaceWhileItsFacesStay)
{
    // keepsFaces tells whether the cache is expected to go on using the same WireGeometry object
    // after the edit.
    struct Edit {
        bool keepsFaces;
        std::function<void(MeshData&)> make;
    };
    // The edits add up, each working on the mesh that the earlier ones left. New values for
    // points, texture coordinates or normals keep the geometry. A change to the faces, or to the
    // number of vertices, replaces it. The last edit only reorders the vertices, so it counts as
    // new values.
    const Edit edits[] = {
        {true, [](MeshData& mesh) { mesh.vertices[5].z += 2; }},
        {true,
         [](MeshData& mesh) {
             mesh.texCoords[1] = {0.5, 0.25, 0};
         }},
        {true, [](MeshData& mesh) { mesh.ComputeNormals(); }}, // as they are
        {false, [](MeshData& mesh) { mesh.faces[2].flags |= WireFace::kHidden; }},
        {false, [](MeshData& mesh) { mesh.faces[0].material = 3; }},
        {false, [](MeshData& mesh) { mesh.faces[1].source = 7; }},
        {false, [](MeshData& mesh) { mesh.faces[1].texCoords[0] = 0; }},
        {false, [](MeshData& mesh) { mesh.AddFace(0, 1, 2); }},
        {false, [](MeshData& mesh) { FlipFace(mesh.faces[3]); }},
        {false, [](MeshData& mesh) { mesh.vertices.emplace_back(9, 9, 9); }},
        {true, [](MeshData& mesh) { std::ranges::rotate(mesh.vertices, mesh.vertices.begin() + 3); }},
    };
    Wire& wire = Add<Cube>({}).GetCurrentWire();
    MeshData& start = wire.EditMesh();
    // Gives the mesh texture coordinates and normals before the geometry is first made, so that
    // the edits below change values and do not add the first ones.
    start.texCoords = start.vertices;
    start.ComputeNormals();
    const WireGeometry* before = &geometry.Get(wire);
    for (int number = 0; const Edit& edit : edits) {
        SCOPED_TRACE(number++);
        edit.make(wire.EditMesh());
        geometry.Prune();
        const WireGeometry& renewed = geometry.Get(wire);
        EXPECT_EQ(&renewed == before, edit.keepsFaces);
        before = &renewed;

        // Built straight from the mesh as it is now. A geometry renewed in place has to equal it,
        // or something from before the edit was left behind.
        const WireGeometry fresh(wire.GetMesh());
        EXPECT_EQ(renewed.points, fresh.points);
        EXPECT_TRUE(renewed.corners == fresh.corners);
        EXPECT_EQ(renewed.triangles, fresh.triangles);
        EXPECT_EQ(renewed.outline, fresh.outline);
        EXPECT_EQ(renewed.parts.size(), fresh.parts.size());
        EXPECT_EQ(std::pair(renewed.min, renewed.max), std::pair(fresh.min, fresh.max));
    }
}

TEST_F(Painter, TheHighlightCoversAllInsideEvenInASelectedGroup)
{
    Group& outer = scene.Add<Group>();
    Group& inner = scene.Add<Group>("Inner", &outer);
    Add<Cube>({}, 1, &inner).SetOwnColor(kRed);
    Add<Cube>({}, 1, &outer);
    view.selected = &outer;
    view.highlighted = &inner;
    // The highlight wins over the red of the cube within the inner group, and in wireframe also
    // over the color of the selection around it.
    EXPECT_THAT(ColorsOf(PaintShape::Faces), ElementsAre(colors.highlighted, colors.object));
    view.settings.renderMode = RenderMode::Wireframe;
    EXPECT_THAT(ColorsOf(PaintShape::Edges), ElementsAre(colors.highlighted, colors.selected));
}

TEST_F(Painter, LightsBoundsAndCamerasAreLinesInTheirOwnColors)
{
    scene.Add<Light>();
    Cube& cube = scene.Add<Cube>();
    cube.SetBound(std::make_unique<BoundingBox>(scene.doc));
    // The camera that is looked through is not painted, so two cameras give one entry in the
    // camera's color.
    view.lookingThrough = &scene.AddCamera({0, -9, 0});
    const Camera& other = scene.AddCamera({9, 0, 0});
    view.selected = &cube;
    EXPECT_THAT(ColorsOf(PaintShape::Edges), ElementsAre(colors.light, colors.bound, colors.camera));
    view.selected = &other;
    EXPECT_EQ(ColorsOf(PaintShape::Edges).back(), colors.cameraSelected);
}

TEST_F(Painter, TheOutlineOfAPictureIsLeftOutOnceTheObjectIsUVMapped)
{
    Sphere& ball = Add<Sphere>({});
    ball.SetTexture("Label");
    MeshData outline;
    outline.vertices = {{0, 0, 0}, {1, 1, 0}};
    outline.edges = {{0, 1}};
    // Paints directly instead of calling Paint, which would update the scene again after the
    // outline has been put in.
    const auto lines = [&] {
        scene.Update();
        ball.GetTextureLink()->GetCurrentWire().SetMesh(MeshData(outline));
        PaintList list;
        CObjectPainter(view, geometry, list).PaintScene();
        return std::ranges::count(list.items, PaintShape::Edges, &PaintItem::shape);
    };
    EXPECT_EQ(lines(), 1);
    ball.SetUVMapping(true);
    EXPECT_EQ(lines(), 0);
}

TEST_F(Painter, TheHighestLevelShowsObjectsOfAnyVisibility)
{
    Group& group = scene.Add<Group>();
    group.SetVisibility(600);
    Add<Cube>({}, 1, &group).SetVisibility(600);
    const auto countFaces = [this](int level) {
        scene.doc.SetVisibilityLevel(level);
        return ColorsOf(PaintShape::Faces).size();
    };
    // One level below kShowAllLevel a visibility of 600 still hides the cube; at that level
    // neither its own visibility nor its group's matters.
    EXPECT_EQ(countFaces(CZeltoDoc::kShowAllLevel - 1), 0u);
    EXPECT_EQ(countFaces(CZeltoDoc::kShowAllLevel), 1u);
}

TEST_F(Painter, HiddenObjectsStillShowThroughTheirReferences)
{
    Cube& target = Add<Cube>({-10, 0, 0});
    target.SetOwnColor(kRed);
    target.SetVisibility(101);
    // This reference adds its shift to the target's own place, so it appears at (-10, 10, 0). The
    // one that does not inherit stays at the origin, where the last click finds it, and shows its
    // own blue.
    scene.AddReference(target).SetTranslate(0, 10, 0);
    ObjectRef& bare = scene.AddReference(target);
    bare.SetNoInherit(true);
    bare.SetOwnColor(kBlue);

    EXPECT_THAT(ColorsOf(PaintShape::Faces), ElementsAre(kRed, kBlue));
    EXPECT_EQ(Pick({-10, 0, 0}), nullptr);
    EXPECT_EQ(Pick({-10, 10, 0})->GetType(), ObjectType::ObjectRef);
    EXPECT_EQ(Pick({}), &bare);
}

TEST_F(Painter, ReferencesThatMultiplyArePaintedOnlyInPart)
{
    Object* last = &scene.Add<Cube>();
    // Each group holds two references to the one before, so forty steps would make 2^40 cubes,
    // about a million million. Painting has to stop early and say so.
    for (int doubling = 0; doubling < 40; ++doubling) {
        Group& group = scene.Add<Group>();
        scene.AddReference(*last, {}, &group);
        scene.AddReference(*last, {}, &group);
        last = &group;
    }
    EXPECT_THAT(Paint().items.size(), testing::AllOf(testing::Gt(10000u), testing::Lt(1000000u)));
    EXPECT_TRUE(Paint().isCutShort);
}

TEST_F(Painter, OnlyWhatHasAWireCountsAsACopy)
{
    Object* last = &scene.Add<Cube>();
    for (int level = 0; level < 3; ++level) {
        Group& group = scene.Add<Group>();
        for (int copy = 0; copy < 60; ++copy)
            scene.AddReference(*last, {}, &group);
        last = &group;
    }
    const PaintList list = Paint();
    // The cube itself, then 60, 60 x 60 and 60 x 60 x 60 copies of it: 219661 items. The groups on
    // the way add none, and the list must still be complete.
    EXPECT_EQ(list.items.size(), 1u + 60 + 3600 + 216000);
    EXPECT_FALSE(list.isCutShort);
}

TEST_F(Painter, TheInsideOfABowlIsPicked)
{
    auto& bowl = Add<RotationalSweep>({}, 5);
    // The profile rises from the axis to an open rim, so a click from above at the center meets
    // the inner side of the bottom.
    bowl.GetNodeList() = {{0, -1}, {1, -1}, {1.8, 0}, {2, 1}};
    EXPECT_EQ(Pick({}), &bowl);
}

TEST_F(Painter, EvaluatedGroupShowsItsOwnMeshInTheColorsOfItsParts)
{
    CSG& csg = scene.Add<CSG>();
    Cube& part = Add<Cube>({}, 1, &csg);
    part.SetOwnColor(kRed);
    MeshData mesh = part.GetCurrentWire().GetMesh();
    mesh.faces[0].source = part.GetId();
    // The cube's mesh has no vertex 99, so this face cannot be painted, and five whole quads
    // remain of six. The normals out of range in the next line do not cost a face.
    mesh.faces[1].vertices[0] = 99;
    mesh.faces[2].normals.fill(99);
    csg.GetCurrentWire().SetMesh(mesh);
    EXPECT_THAT(ColorsOf(PaintShape::Faces), ElementsAre(colors.object, kRed));
    EXPECT_EQ(Paint().paintedQuads, 5);
}

TEST_F(Painter, ReferencesColorAnEvaluatedObjectAsTheyDoItsMembers)
{
    Group& group = scene.Add<Group>();
    group.SetOwnColor(kRed);
    CSG& csg = scene.Add<CSG>({}, &group);
    Cube& plain = Add<Cube>({}, 1, &csg);
    Cube& colored = Add<Cube>({}, 1, &csg);
    colored.SetOwnColor(kBlue);
    scene.AddReference(scene.AddReference(colored, {}, &csg), {}, &csg);
    ObjectRef& reference = scene.AddReference(csg);
    // First clears the group's own mesh, so that its members are painted, then gives it a mesh
    // whose faces name those members as their source. Both ways have to give the same colors in
    // the same order.
    const auto paintBothWays = [&] {
        csg.GetCurrentWire().Clear();
        const std::vector<Color> asMembers = ColorsOf(PaintShape::Faces);
        MeshData mesh = plain.GetCurrentWire().GetMesh();
        // The index runs through 1, 2, 3, 4 and starts over, so the faces are dealt out among the
        // four members in turn.
        for (size_t face = 0; face < mesh.faces.size(); ++face)
            mesh.faces[face].source = csg.GetChildAt(static_cast<int>(1 + face % 4))->GetId();
        csg.GetCurrentWire().SetMesh(mesh);
        EXPECT_EQ(ColorsOf(PaintShape::Faces), asMembers);
        return asMembers;
    };
    // The first four colors are the group itself, where the plain cube takes red from the outer
    // group. The last four come through the reference, which stands outside that group, so the
    // plain cube falls back to the object color.
    EXPECT_THAT(paintBothWays(), ElementsAre(kRed, kBlue, kBlue, kBlue, colors.object, kBlue, kBlue, kBlue));
    reference.SetOwnColor(kGreen);
    // A color on the reference replaces those of both cubes, even the blue one, but not of the
    // members that are references themselves.
    EXPECT_THAT(paintBothWays(), ElementsAre(kRed, kBlue, kBlue, kBlue, kGreen, kGreen, kBlue, kBlue));
}

TEST_F(Painter, BoneJoinsAJointToItsParent)
{
    ObjectConstraints joint;
    joint.rotationJoints[0].used = true;
    Group& arm = Add<Group>({1, 0, 0});
    Cube& hand = Add<Cube>({0, 0, 5}, 2, &arm);
    hand.SetConstraints(&joint);
    view.tools.inverseKinematics = true;
    // The hand is a joint but its parent is not yet, so there is no bone to draw.
    EXPECT_THAT(Paint().guideLines, IsEmpty());

    arm.SetConstraints(&joint);
    // The hand's place is relative to the arm: (1, 0, 0) plus (0, 0, 5) gives the far end (1, 0,
    // 5). Four lines meet at either end.
    for (const Vector3& end : {Vector3(1, 0, 0), Vector3(1, 0, 5)})
        EXPECT_THAT(Paint().guideLines, testing::Contains(testing::Field(&LineEnd::point, IsNear(end, 1e-9))).Times(4));
}

TEST_F(Painter, LightsAreScaledToOneWhiteLight)
{
    EXPECT_THAT(SceneLights(view).lamps, IsEmpty());
    LookThrough(scene.AddCamera({1, -9, 2}));
    // Without any light in the scene, a lamp stands where the camera is.
    EXPECT_THAT(SceneLights(view).lamps.at(0).position, IsAt(1, -9, 2));

    Light& red = Add<Light>({0, 0, 7}, 1, &scene.Add<CSG>());
    red.SetColor({1, 0, 0, 1});
    scene.Update();
    EXPECT_NEAR(SceneLights(view).lightScale, 1.6949, 1e-4);

    scene.AddReference(red).SetTranslate(3, 0, 0);
    for (int i = 0; i < 7; ++i)
        scene.Add<Light>();
    scene.Update();
    // The red light, its reference and seven more make nine, of which eight are kept. The
    // reference comes second, at (0, 0, 7) moved by (3, 0, 0).
    EXPECT_EQ(SceneLights(view).lamps.size(), 8U);
    EXPECT_THAT(SceneLights(view).lamps[1].position, IsAt(3, 0, 7));
    view.settings.useSceneLights = false;
    EXPECT_EQ(SceneLights(view).lamps.size(), 1U);
}

TEST_F(Painter, PickFindsTheNearestInEveryView)
{
    Cube& cube = Add<Cube>({}, 3);
    // A second cube in the same place: of two equally near, the first is expected.
    Add<Cube>({}, 3);
    for (const auto& [type, towardsViewer] :
         {std::pair(ViewType::Top, Vector3(0, 0, 5)), {ViewType::Front, {0, -5, 0}}, {ViewType::Side, {-5, 0, 0}}}) {
        view.projection.type = type;
        // This sphere lies behind the cubes and must not be picked; the next one lies in front and
        // must be. Spheres of earlier rounds stay in the scene, but appear 5 units off the center
        // in the other views.
        Add<Sphere>(-towardsViewer);
        EXPECT_EQ(Pick({}), &cube);
        const Sphere& sphere = Add<Sphere>(towardsViewer);
        EXPECT_EQ(Pick({}), &sphere);
        EXPECT_EQ(Pick(Vector3(-15)), nullptr);
    }
}

TEST_F(Painter, PickHitsOnlyWhatTheModeDraws)
{
    const Cube& cube = Add<Cube>({}, 5);
    view.settings.renderMode = RenderMode::Wireframe;
    // The center of the cube is free of lines, while (5, 0, 0) lies on an edge. With points, the
    // middle of that edge is empty too and just the corner at (5, 5, 0) answers.
    EXPECT_EQ(Pick({}), nullptr);
    EXPECT_EQ(Pick({5, 0, 0}), &cube);
    view.settings.renderMode = RenderMode::Points;
    EXPECT_EQ(Pick({5, 0, 0}), nullptr);
    EXPECT_EQ(Pick({5, 5, 0}), &cube);
}

TEST_F(Painter, ARectangleThatLeavesThePanePicksWhatLiesThere)
{
    const Cube& cube = Add<Cube>({-60, 0, 0});
    const QPoint at = view.projection.Project({-60, 0, 0})->toPoint();
    // Makes sure that the point really falls outside the pane, else the test would prove nothing.
    ASSERT_LT(at.x(), -50);
    EXPECT_EQ(Pick({-60, 0, 0}), &cube);
}

TEST_F(Painter, PickLooksThroughCulledFacesAlsoOfMirroredObjects)
{
    Plane& plane = Add<Plane>({}, 5);
    // A negative scale reverses the winding of the faces, yet the plane still faces up and is
    // picked. Turned by 180 degrees it shows its back, which can be picked only when culling is
    // off.
    plane.SetScale(-5, 5, 5);
    EXPECT_EQ(Pick({1, 2, 0}), &plane);
    plane.SetRotate(180, 0, 0);
    EXPECT_EQ(Pick({1, 2, 0}), nullptr);
    view.settings.doBackFaceCull = false;
    EXPECT_EQ(Pick({1, 2, 0}), &plane);
}

TEST_F(Painter, PickThroughACameraIgnoresWhatIsBehindIt)
{
    LookThrough(scene.AddCamera({0, -10, 2}, {0, 0, 2}));
    Add<Sphere>({0, -20, 2}, 3);
    EXPECT_EQ(Pick({0, 0, 4}), nullptr);
    const Plane& floor = Add<Plane>({}, 100);
    EXPECT_EQ(Pick({0, 0, 0}), &floor);
    // Above the horizon the ray climbs away from the floor and would meet its plane only behind
    // the camera.
    EXPECT_EQ(Pick({0, 0, 4}), nullptr);
}

TEST_F(Painter, EachFaceOfAMeshIsTexturedByItsOwnMaterial)
{
    MeshData faces;
    faces.vertices = faces.texCoords = {{0, 0, 0}, {1, 0, 0}, {0, 1, 0}};
    // Three faces in the same place, which differ in their material alone, so they have to come
    // out as three items.
    for (const int16_t material : {0, 1, 2})
        faces.AddFace(0, 1, 2).material = material;
    Mesh& mesh = scene.Add<Mesh>();
    mesh.SetControlMesh(faces);
    mesh.SetSubTextureNames({"Oak", "Ash"});
    view.settings.renderMode = RenderMode::Textured;
    const auto materials = [&] {
        std::string names;
        for (const PaintItem& item : Paint().items) {
            if (item.shape == PaintShape::Faces)
                names += item.material ? *item.material : "-";
        }
        return names;
    };
    EXPECT_EQ(materials(), "---");
    mesh.SetUseUVMapping(true);
    // Materials 0 and 1 find their names in the list of two; material 2 has none and shows as a
    // dash. Without UV mapping none is used.
    EXPECT_EQ(materials(), "OakAsh-");
}

} // namespace
} // namespace zelto::test
