#include "support/window/EditorFixture.h"

#include "editing/EditCommands.h"
#include "model/objects/TextureLink.h"

#include <QCoreApplication>

namespace zelto::test {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::Pair;

struct Editor : EditorFixture {
    void Listen()
    {
        ForgetHistory();
        QObject::connect(&session, &EditSession::objectChanged,
                         [this](BaseObject* object, Changes changes) { heard.emplace_back(object, changes); });
    }
    std::vector<std::pair<BaseObject*, Changes>> heard;
};

TEST_F(Editor, ChangesArriveFromTheEventLoopMergedAndInOrder)
{
    Object& a = CreateCube();
    Object& b = CreateCube();
    Listen();
    Place(b, {1, 0, 0});
    session.Edit(&a, Change::Value, [] {});
    session.Edit(&b, Change::Color, [] {});
    EXPECT_THAT(heard, IsEmpty());

    QCoreApplication::processEvents();
    EXPECT_THAT(heard, ElementsAre(Pair(&b, Change::Transform | Change::Color), Pair(&a, Change::Value)));
}

TEST_F(Editor, APostedChangeNeverNamesAnObjectThatHasLeft)
{
    Object& kept = CreateCube();
    Listen();
    Place(kept, {1, 0, 0});
    session.DeleteObject(kept);
    CreateCube();
    session.Undo();
    session.Flush();
    EXPECT_THAT(heard, ::testing::Each(Pair(nullptr, ::testing::_)));
    EXPECT_FALSE(heard.empty());
}

TEST_F(Editor, APreviewLeavesNoTrace)
{
    Object& cube = CreateCube();
    ForgetHistory();
    session.Preview(&cube, Change::Transform, [&] { cube.SetTranslate(2, 0, 0); });
    EXPECT_THAT(WorldPosition(cube), IsAt(2, 0, 0));
    EXPECT_FALSE(Doc().IsModified());
    EXPECT_FALSE(Stack().CanUndo());
}

TEST_F(Editor, AMoveRebuildsOnlyTheCamerasThatFollow)
{
    Group& group = CreateGroup();
    Object& cube = CreateCube(&group);
    auto& following = Create<Camera>(ObjectType::Camera);
    auto& fixed = Create<Camera>(ObjectType::Camera);
    following.SetLookAtObject(&cube);
    const auto followingWire = following.GetCurrentWire().GetRevision();
    const auto fixedWire = fixed.GetCurrentWire().GetRevision();

    Place(group, {0, 0, 2});
    EXPECT_THAT(WorldPosition(cube), IsAt(0, 0, 2));
    EXPECT_NE(following.GetCurrentWire().GetRevision(), followingWire);
    EXPECT_EQ(fixed.GetCurrentWire().GetRevision(), fixedWire);
}

TEST_F(Editor, MembersInheritAChangedColor)
{
    Group& group = CreateGroup();
    Object& cube = CreateCube(&group);
    session.Edit(&group, Change::Color, [&] { group.SetOwnColor(0x123456); });
    EXPECT_EQ(cube.GetCachedColor(), 0x123456u);
}

TEST_F(Editor, TakingAwayTheSelectedMaterialLinkDeselectsIt)
{
    Object& cube = CreateCube();
    session.AssignMaterial(cube, "Gold");
    session.SelectObject(cube.GetTextureLink());
    std::vector<BaseObject*> selections;
    QObject::connect(&session, &EditSession::selectionChanged, [&](BaseObject* o) { selections.push_back(o); });

    session.AssignMaterial(cube, "");
    session.AssignMaterial(cube, "Silver");
    EXPECT_THAT(selections, ElementsAre(nullptr));
    EXPECT_EQ(session.GetSelectedObject(), nullptr);
}

TEST_F(Editor, SelectingAMemberUnevaluatesTheCsgAroundIt)
{
    auto& csg = Create<CSG>(ObjectType::CSG);
    Object& cube = CreateCube(&csg);
    csg.GetCurrentWire().EditMesh() = cube.GetCurrentWire().GetMesh();
    session.SelectObject(&csg);
    EXPECT_TRUE(csg.IsEvaluated());
    session.SelectObject(&cube);
    EXPECT_FALSE(csg.IsEvaluated());
}

TEST_F(Editor, MovingAnObjectUnevaluatesTheCsgsThatShowIt)
{
    Object& cube = CreateCube();
    auto& csg = Create<CSG>(ObjectType::CSG);
    Object& reference = CreateReference(cube);
    SceneStructure(session).AddObjectToGroup(reference, csg);
    csg.Evaluate();
    Place(csg, {1, 0, 0});
    session.SelectObject(&cube);
    EXPECT_TRUE(csg.IsEvaluated());
    Place(cube, {1, 0, 0});
    EXPECT_FALSE(csg.IsEvaluated());
}

TEST_F(Editor, ACsgStaysEvaluatedAsLongAsTheFacesOfItsMeshKeepTheirPlaces)
{
    auto& mesh = Create<Mesh>(ObjectType::Mesh);
    MeshData shape = CreateCube().GetFirstWire().GetMesh();
    shape.faces.front().material = 1;
    mesh.SetControlMesh(std::move(shape));
    auto& csg = Create<CSG>(ObjectType::CSG);
    const SceneStructure structure(session);
    structure.AddObjectToGroup(CreateReference(mesh), csg);
    csg.Evaluate();
    structure.AssignMaterial(mesh, "Ash");
    structure.AssignMaterial(mesh, "Oak");
    structure.MoveMaterial(mesh, 0, 1);
    session.Undo();
    EXPECT_TRUE(csg.IsEvaluated());
    structure.RemoveMaterial(mesh, 0);
    EXPECT_FALSE(csg.IsEvaluated());
}

TEST_F(Editor, SelectingChoosesTheOnlyModeThatTheLimitsLeave)
{
    using Limit = ObjectConstraints::Limit;
    const struct {
        Limit scale, rotation, translation;
        MouseMode mode;
    } cases[] = {
        {{true, 1, 1}, {true, 0, 90}, {true, 0, 0}, MouseMode::Rotate},
        {{true, 1, 2}, {true, 0, 0}, {true, 0, 0}, MouseMode::Scale},
        {{true, 1, 1}, {true, 0, 0}, {false, 0, 0}, MouseMode::Move},
        {{true, 1, 2}, {true, 0, 90}, {true, 0, 0}, MouseMode::UniformScale},
        {{true, 1, 1}, {true, 0, 0}, {true, 0, 0}, MouseMode::UniformScale},
    };
    for (const auto& c : cases) {
        Object& cube = CreateCube();
        ObjectConstraints limits;
        limits.FreezeFrom(cube);
        limits.scale[0] = c.scale;
        limits.rotation[2] = c.rotation;
        limits.translation[1] = c.translation;
        cube.SetConstraints(&limits);
        session.GetTools().SetMode(MouseMode::UniformScale);
        session.SelectObject(&cube);
        EXPECT_EQ(session.GetTools().GetSwitches().mouseMode, c.mode) << cube.GetName();
    }
    session.SelectObject(&Create(ObjectType::Camera));
    EXPECT_EQ(session.GetTools().GetSwitches().mouseMode, MouseMode::Move);
}

TEST_F(Editor, InverseKinematicsAndLocalCoordinatesExcludeEachOther)
{
    EditCommands commands(session);
    const auto checked = [&] {
        std::vector<CommandId> ids;
        for (CommandId id = CommandId::LocalCoordinates; id <= CommandId::ModeInverseKinematics; id = id + 1) {
            if (commands.Query(id)->checked)
                ids.push_back(id);
        }
        return ids;
    };
    Object& cube = CreateCube();
    session.SelectObject(&cube);

    commands.Execute(CommandId::ModeInverseKinematics);
    commands.Execute(CommandId::LocalCoordinates);
    EXPECT_THAT(checked(), ElementsAre(CommandId::LocalCoordinates, CommandId::ModeTranslate));
    EXPECT_NE(cube.GetCoordinates(), nullptr);
    commands.Execute(CommandId::ModeInverseKinematics);
    EXPECT_THAT(checked(), ElementsAre(CommandId::ModeInverseKinematics));
    commands.Execute(CommandId::ModeRotate);
    commands.Execute(CommandId::LocalCoordinates);

    session.SelectObject(&CreateReference(cube));
    commands.Execute(CommandId::LocalCoordinates);
    EXPECT_THAT(checked(), ElementsAre(CommandId::ModeRotate));
}

TEST_F(Editor, VisibilityCommandsSetTheLevel)
{
    EditCommands commands(session);
    for (const auto& [id, level] : {std::pair{5120, 999}, {5121, 1}, {5129, 9}}) {
        commands.Execute(static_cast<CommandId>(id));
        EXPECT_EQ(Doc().GetVisibilityLevel(), level);
    }
}

TEST_F(Editor, TheUserMayNameANewObjectOrDropIt)
{
    preferences.Change([](GlobalState& state) { state.AutoNameOnCreate = false; });
    EXPECT_EQ(session.CreateNewObject(ObjectType::SpotLight), nullptr);
    EXPECT_EQ(Doc().GetCameraList().GetCount() + Doc().CountTopLevelObjects() + Stack().GetCount(), 0);
    EXPECT_FALSE(Doc().IsModified());

    user.name = "Table";
    EXPECT_EQ(CreateCube().GetName(), "Table");
    EXPECT_EQ(session.CreateNewObject(ObjectType::Cube, {.mayAskName = false})->GetName(), "Cube001");
}

TEST_F(Editor, ABlobFileThatCannotBeReadMakesNothing)
{
    EXPECT_EQ(session.CreateNewObject(ObjectType::Blob, {.file = "/nowhere/a.blb"}), nullptr);
    EXPECT_THAT(user.messages, ElementsAre("Cannot import /nowhere/a.blb.\n\nThe file cannot be opened."));
    EXPECT_EQ(Doc().CountTopLevelObjects(), 0);
}

TEST_F(Editor, TheCheckFindsBareObjectsAndMissingFiles)
{
    auto& field = Create<HeightField>(ObjectType::HeightField);
    EXPECT_FALSE(session.CheckScene(true));
    EXPECT_EQ(session.GetSelectedObject(), &field);

    session.AssignMaterial(field, "Grass");
    EXPECT_TRUE(session.CheckScene(true));

    field.SetImageFile("hills.png");
    user.agrees = false;
    EXPECT_FALSE(session.CheckScene(true));
    EXPECT_THAT(user.listed, ElementsAre("hills.png"));
    EXPECT_THAT(user.messages,
                ElementsAre("This object has no material. It has been selected.",
                            "The scene was checked. No problems were found.", "The check was cancelled."));
}

TEST_F(Editor, TheCheckBeginsWithMissingDescriptions)
{
    auto& lamp = Create<UserObject>(ObjectType::UserObject);
    lamp.SetSource("lamp.udo", "Lamp");
    lamp.ResolveLinks();
    const Object& bare = CreateCube();
    user.agrees = false;
    EXPECT_FALSE(session.CheckScene(true));
    EXPECT_THAT(user.listed, ElementsAre("lamp.udo"));

    user.agrees = true;
    EXPECT_FALSE(session.CheckScene(true));
    EXPECT_EQ(session.GetSelectedObject(), &bare);
}

} // namespace
} // namespace zelto::test
