#include "editing/structure/ConvertToMesh.h"

#include "editing/mesh/CMeshSubController.h"
#include "model/AllObjects.h"
#include "model/ObjectConstraints.h"
#include "model/walks/WireCollectVisitor.h"
#include "model/wires/Shapes.h"
#include "support/Solids.h"
#include "support/window/EditorFixture.h"

#include <gmock/gmock.h>

namespace zelto::test {
namespace {

using MeshConversion = EditorFixture;

/// What the object shows, in the world.
MeshData Shown(Object& object)
{
    WireCollectVisitor collector;
    object.Accept(collector);
    return collector.GetMesh();
}

bool StandAlike(const MeshData& a, const MeshData& b)
{
    return std::ranges::equal(a.vertices, b.vertices, &Vector3::NearlyEquals);
}

TEST_F(MeshConversion, OfAGroupKeepsAllItShowsInPlaceAndIsUndone)
{
    Group& group = CreateGroup();
    Place(CreateCube(&group), {3, 0, 0}, {}, {-1, 1, 1});
    auto& member = Create<Mesh>(ObjectType::Mesh, &group);
    MeshData cube = MakeCube();
    cube.faces[0].material = 1;
    member.SetControlMesh(cube);
    member.SetSubTextureNames({"Oak", "Ash"});
    SceneStructure(session).AddObjectToGroup(CreateReference(CreateCube()), group);
    Place(group, {0, 5, 0}, {10, 20, 30}, Vector3(2));
    const MeshData before = Shown(group);

    Mesh& mesh = *ConvertToMesh(session, group);
    EXPECT_TRUE(StandAlike(Shown(mesh), before));
    EXPECT_NEAR(Measure(mesh.GetControlMesh()).volume, 24, 1e-9);
    EXPECT_EQ(mesh.GetControlMesh().edges.size(), 36u);
    EXPECT_EQ(mesh.GetSubTextureNames().at(mesh.GetControlMesh().faces[6].material), "Ash");
    EXPECT_FALSE(Doc().IsInScene(group));

    session.Undo();
    session.Undo();
    EXPECT_TRUE(Doc().IsInScene(group) && StandAlike(Shown(group), before));
    EXPECT_EQ(Doc().CountTopLevelObjects(), 2);
}

TEST_F(MeshConversion, OfATriangleMeshKeepsItsPlaceAmongTheMembersAndItsOutside)
{
    Group& group = CreateGroup();
    auto& triangles = Create<TriangleMesh>(ObjectType::TriangleMesh, &group);
    CreateCube(&group);
    triangles.Allocate(2, 4);
    triangles.AddTriangle({0, 0, 0}, {0, 1, 0}, {1, 0, 0});
    triangles.AddTriangle({1, 1, 0}, {1, 0, 0}, {0, 1, 0});
    triangles.InitWire();
    Place(group, {1, 0, 0});
    Place(triangles, {0, 0, 4});
    const MeshData before = Shown(triangles);

    Mesh& mesh = *ConvertToMesh(session, triangles);
    EXPECT_EQ(group.GetChildAt(1), &mesh);
    EXPECT_TRUE(StandAlike(Shown(mesh), before));
    EXPECT_EQ(mesh.GetControlMesh().edges.size(), 5u);
    EXPECT_EQ(Measure(mesh.GetControlMesh()).areaVector, Vector3(0, 0, 1));

    for (int step = 0; step < 3; ++step)
        session.Undo();
    EXPECT_EQ(group.GetChildAt(1), &triangles);
    EXPECT_EQ(group.GetChildCount() + Doc().CountTopLevelObjects(), 3);
}

TEST_F(MeshConversion, KeepsColorAndMaterial)
{
    Object& cube = CreateCube();
    cube.SetTexture("Oak");
    cube.SetOwnColor(0x123456);
    const Mesh& mesh = *ConvertToMesh(session, cube);
    EXPECT_THAT(mesh.GetSubTextureNames(), testing::ElementsAre("Oak"));
    EXPECT_EQ(mesh.GetOwnColor(), 0x123456u);
}

TEST_F(MeshConversion, AndSubdividingKeepWhatTellsHowItIsShownAndRendered)
{
    Object& cube = CreateCube();
    for (const auto set : {&Object::SetHollow, &Object::SetNoShadow, &Object::SetNoImage, &Object::SetPhotonTarget,
                           &Object::SetPhotonRefraction})
        (cube.*set)(true);
    cube.SetPhotonCollect(false);
    cube.SetExported(false);
    cube.SetPhotonSpacing(0.5);
    cube.SetVisibility(7);
    cube.SetVisibilityMode(VisibilityMode::Absolute);
    for (const char* name : {"Near", "Far"})
        cube.AddLayer(Doc().AddLayer(Layer(Layer::kNoId, name, 0x123456))->GetId());
    ObjectConstraints frozen;
    frozen.FreezeFrom(cube);
    cube.SetConstraints(&frozen);

    const auto expectSame = [&](const Mesh& mesh, const Object& source) {
        EXPECT_EQ(mesh.GetPhotonSpacing(), 0.5);
        EXPECT_EQ(mesh.GetVisibility(), 7);
        EXPECT_EQ(mesh.GetVisibilityMode(), VisibilityMode::Absolute);
        EXPECT_EQ(mesh.GetLayers(), source.GetLayers());
        EXPECT_EQ(mesh.GetCachedColor(), 0x123456u);
        EXPECT_TRUE(mesh.GetConstraints() && mesh.GetConstraints()->GetFlags() == ObjectConstraints::kFrozen);
    };
    const uint32_t flags = cube.GetFlags();
    Mesh& mesh = *ConvertToMesh(session, cube);
    expectSame(mesh, cube);
    EXPECT_EQ(mesh.GetFlags(), flags);

    const Mesh& rounder = *CreateSubdividedMesh(session, mesh, 1);
    expectSame(rounder, mesh);
    EXPECT_TRUE(rounder.IsExported()) << "it may take the place of one that is left out";
    mesh.SetExported(true);
    EXPECT_EQ(rounder.GetFlags(), mesh.GetFlags());

    Group& group = CreateGroup();
    SceneStructure(session).AddObjectToGroup(mesh, group);
    Place(group, {5, 0, 0});
    EXPECT_EQ(CreateSubdividedMesh(session, mesh, 1)->GetTranslate(), Vector3(5, 0, 0))
        << "the limits were those of its place in the group";
}

TEST_F(MeshConversion, OfAGroupKeepsTheMaterialOfEachFace)
{
    Group& group = CreateGroup();
    group.SetTexture("Oak");
    auto& csg = Create<CSG>(ObjectType::CSG, &group);
    csg.SetOperation(CsgOperation::Difference);
    CreateCube(&csg);
    Object& corner = CreateCube(&csg);
    Place(corner, {1, 1, 1});
    corner.SetTexture("Ash");
    auto& opposite = Create<Mesh>(ObjectType::Mesh, &csg);
    MeshData cube = MakeCube();
    for (WireFace& face : cube.faces)
        face.material = 1;
    opposite.SetControlMesh(cube);
    opposite.SetSubTextureNames({"Elm", "Fir"});
    Place(opposite, Vector3(-1.5));
    csg.Evaluate();

    for (Object* source : {static_cast<Object*>(&csg), static_cast<Object*>(&group)}) {
        const Mesh& mesh = *ConvertToMesh(session, *source);
        const auto materialSeenFrom = [&](const Vector3& eye) {
            const auto hit = mesh.GetControlMesh().PickFace(eye, -eye);
            return mesh.GetSubTextureNames().at(mesh.GetControlMesh().faces.at(hit->face).material);
        };
        EXPECT_EQ(materialSeenFrom({9, 8, 7}), "Ash");
        EXPECT_EQ(materialSeenFrom({-9, -8, -7}), "Fir");
        EXPECT_EQ(materialSeenFrom({9, -8, 7}), "Oak");
        for (int step = 0; step < 3; ++step)
            session.Undo();
    }
}

TEST_F(MeshConversion, KeepsAPictureThatLiesAlongTheSurface)
{
    for (const ObjectType type : {ObjectType::Sphere, ObjectType::Patch, ObjectType::Mesh, ObjectType::RotationalSweep,
                                  ObjectType::TaperingSweep}) {
        Object& source = Create(type);
        if (auto* patch = dynamic_cast<Patch*>(&source))
            patch->CreateFlatSheet(1, 1);
        if (auto* mesh = dynamic_cast<Mesh*>(&source)) {
            mesh->SetControlMesh(MakeSphere(8));
            mesh->SetUseUVMapping(true);
        }
        source.SetUVMapping(true);
        source.InitWire();
        const Mesh& mesh = *ConvertToMesh(session, source);
        EXPECT_TRUE(mesh.UsesUVMapping()) << static_cast<int>(type);
    }
    EXPECT_FALSE(ConvertToMesh(session, Create(ObjectType::Sphere))->UsesUVMapping());

    Object& prism = Create(ObjectType::TranslationalSweep);
    prism.SetUVMapping(true);
    EXPECT_FALSE(ConvertToMesh(session, prism)->UsesUVMapping()) << "its wire has no texture coordinates";
}

TEST_F(MeshConversion, GivesWhatReferencesShowTheMaterialThatItHasThere)
{
    Group &white = CreateGroup(), &black = CreateGroup();
    white.SetTexture("Ivory");
    black.SetTexture("Ebony");
    Object &plain = CreateCube(&white), &crowned = CreateCube(&white);
    crowned.SetTexture("Gold");
    auto& csg = Create<CSG>(ObjectType::CSG, &black);
    for (Object* piece : {&plain, &crowned})
        SceneStructure(session).AddObjectToGroup(CreateReference(*piece), csg);
    Place(*csg.GetChildAt(1), {5, 0, 0});

    for (const bool isEvaluated : {false, true}) {
        if (isEvaluated)
            csg.Evaluate();
        EXPECT_THAT(ConvertToMesh(session, black)->GetSubTextureNames(), testing::ElementsAre("Ebony", "Gold"));
        session.Undo();
        session.Undo();
    }
}

TEST_F(MeshConversion, GivesWhatAReferenceShowsTheMaterialOfTheReference)
{
    Object& ball = Create(ObjectType::Sphere);
    Group& box = CreateGroup();
    CreateCube(&box).SetTexture("Gold");
    for (Object* shown : {&ball, static_cast<Object*>(&box)})
        shown->SetTexture("Ivory");
    Group& group = CreateGroup();
    for (Object* shown : {&ball, static_cast<Object*>(&box)}) {
        Object& reference = CreateReference(CreateReference(*shown));
        reference.SetTexture("Ebony");
        SceneStructure(session).AddObjectToGroup(reference, group);
    }
    EXPECT_THAT(ConvertToMesh(session, group)->GetSubTextureNames(), testing::ElementsAre("Ebony", "Gold"));
}

TEST_F(MeshConversion, OfAPatchTakesOneOfItsTwoSides)
{
    auto& patch = Create<Patch>(ObjectType::Patch);
    patch.CreateFlatSheet(1, 1);
    patch.InitWire();
    const size_t faces = patch.GetCurrentWire().GetMesh().faces.size();
    ASSERT_GT(faces, 0U);
    const MeshData& converted = ConvertToMesh(session, patch)->GetControlMesh();
    EXPECT_EQ(2 * converted.faces.size(), faces);
    EXPECT_NEAR(Measure(converted).areaVector.Length(), Measure(converted).area, 1e-9);
}

TEST_F(MeshConversion, IsRefusedForWhatReferencesShowAndForWhatHasNoFaces)
{
    Object &cube = CreateCube(), &reference = CreateReference(cube);
    EXPECT_FALSE(CanConvertToMesh(reference) || CanConvertToMesh(CreateGroup()) ||
                 CanConvertToMesh(Create(ObjectType::Light)));
    ForgetHistory();
    EXPECT_EQ(ConvertToMesh(session, cube), nullptr);
    EXPECT_THAT(user.listed, testing::ElementsAre(reference.GetName()));
    EXPECT_FALSE(Doc().IsModified());
}

TEST_F(MeshConversion, OrSubdividingThatIsCancelledLeavesNoTrace)
{
    struct Hasty : Progress {
        void Poll() override { Cancel(); }
    };
    struct : ScriptedUser {
        Progress& GetProgress() override { return progress; }
        Hasty progress;
    } hasty;
    EditSession editor({preferences.Get(), files, hasty}, preferences, hasty);
    auto& mesh = static_cast<Mesh&>(*editor.CreateNewObject(ObjectType::Mesh));
    mesh.SetControlMesh(MakeCube());
    editor.GetUndoStack().Clear();
    editor.GetDocument().SetModified(false);

    EXPECT_EQ(CreateSubdividedMesh(editor, mesh, 2), nullptr);
    EXPECT_EQ(mesh.GetControlMesh(), MakeCube());
    CMeshSubController mode(editor);
    mode.AttachObject(&mesh);
    mode.SetEditSubdivisionLevel(2);
    EXPECT_EQ(mesh.GetEditSubdivisionLevel(), 0);
    EXPECT_EQ(mesh.GetCurrentWire().GetMesh().faces.size(), 6u);
    EXPECT_EQ(editor.GetDocument().CountTopLevelObjects(), 1);
    EXPECT_FALSE(editor.GetDocument().IsModified() || editor.GetUndoStack().CanUndo());
    EXPECT_THAT(hasty.messages, testing::IsEmpty());
}

} // namespace
} // namespace zelto::test
