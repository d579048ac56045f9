#include "support/window/EditorFixture.h"

#include "model/file/SceneFile.h"
#include "model/objects/meshes/Mesh.h"

#include <sys/mount.h>

namespace zelto::test {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;

struct SceneFiles : EditorFixture {
    const std::string path = folder.File("room.mdl");
};

TEST_F(SceneFiles, ASavedSceneComesBackWithItsSelectionAndItsExtras)
{
    SceneExtras::Bytes view;
    QObject::connect(&session.GetFiles(), &zelto::SceneFiles::sceneSaving, [](SceneExtras& extras) {
        extras.view = {1, 2, 3};
    });
    QObject::connect(&session, &EditSession::sceneReplaced, [&](const SceneExtras& extras) { view = extras.view; });
    session.SelectObject(&CreateCube());
    Place(*session.GetSelectedObject(), {1, 2, 3});
    session.DeleteObject(CreateCube());
    ASSERT_TRUE(session.GetFiles().SaveScene(path));
    EXPECT_FALSE(Doc().IsModified());

    session.GetFiles().NewScene();
    EXPECT_EQ(Doc().CountTopLevelObjects() + Stack().GetCount(), 0);
    EXPECT_EQ(Doc().GetScenePath(), "");

    ASSERT_EQ(session.GetFiles().OpenScene(path), OpenResult::Opened);
    EXPECT_EQ(Doc().GetScenePath(), path);
    EXPECT_FALSE(Doc().IsModified());
    EXPECT_THAT(WorldPosition(*session.GetSelectedObject()), IsAt(1, 2, 3));
    EXPECT_THAT(view, ElementsAre(1, 2, 3));
}

TEST_F(SceneFiles, AFailedSaveKeepsPathAndMark)
{
    session.GetFiles().SaveScene(path);
    CreateCube();
    EXPECT_FALSE(session.GetFiles().SaveScene(path + "/below a file.mdl"));
    EXPECT_EQ(Doc().GetScenePath(), path);
    EXPECT_TRUE(Doc().IsModified());
    EXPECT_THAT(user.messages, ElementsAre(HasSubstr("while writing the file below a file.mdl")));
}

TEST_F(SceneFiles, ASceneThatIsLongerThanTheRoomOnTheDiskIsToldSo)
{
    const TempFolder disk;
    if (mount("tmpfs", disk.Path().c_str(), "tmpfs", 0, "size=3m") != 0)
        GTEST_SKIP() << "This user can mount no disk.";
    MeshData large;
    large.vertices.resize(300'000);
    static_cast<Mesh&>(Create(ObjectType::Mesh)).SetControlMesh(large);
    EXPECT_FALSE(session.GetFiles().SaveScene(disk.File("room.mdl")));
    umount(disk.Path().c_str());
    EXPECT_THAT(user.messages, ElementsAre(HasSubstr("no room left on the disk")));
}

TEST_F(SceneFiles, AnUnreadableFileLeavesTheOpenScene)
{
    Object& cube = CreateCube();
    session.GetFiles().SaveScene(path);
    session.SelectObject(&cube);
    for (const char* header : {"MDLX44", "MDLX99", "MDLQ77", "MD"}) {
        WriteFile(folder.File("bad.mdl"), header);
        EXPECT_EQ(session.GetFiles().OpenScene(folder.File("bad.mdl")), OpenResult::Failed);
        EXPECT_EQ(Doc().GetScenePath(), path);
        EXPECT_EQ(session.GetSelectedObject(), &cube);
    }
    EXPECT_EQ(user.messages.size(), 4u);
    EXPECT_TRUE(Stack().CanUndo());
}

TEST_F(SceneFiles, AFileCutAnywhereNeverLendsItsNameAndMergesNothing)
{
    CreateReference(CreateCube(&CreateGroup()));
    session.SelectObject(&Create(ObjectType::SpotLight));
    session.GetFiles().SaveScene(path);
    const std::string whole = ReadFile(path);

    int damaged = 0;
    for (std::size_t length = 0; length < whole.size(); length += 13) {
        WriteFile(path, whole.substr(0, length));
        session.GetFiles().NewScene();
        ASSERT_FALSE(session.GetFiles().MergeScene(path)) << length;
        ASSERT_EQ(Doc().CountTopLevelObjects(), 0);
        ASSERT_FALSE(Doc().IsModified());

        damaged += session.GetFiles().OpenScene(path) == OpenResult::Damaged;
        ASSERT_EQ(Doc().GetScenePath(), "") << length;
    }
    EXPECT_GT(damaged, 0);
}

TEST_F(SceneFiles, MergingAddsUnderNewNamesWithoutARecord)
{
    session.SelectObject(&CreateCube());
    session.GetFiles().SaveScene(path);
    ForgetHistory();

    ASSERT_TRUE(session.GetFiles().MergeScene(path));
    EXPECT_EQ(session.GetSelectedObject()->GetName(), "Cube002");
    EXPECT_TRUE(Doc().IsModified());
    EXPECT_FALSE(Stack().CanUndo());
}

TEST_F(SceneFiles, UndoingAPasteIntoAGroupTakesTheLightAndItsCamera)
{
    const QByteArray bytes = session.GetFiles().CopyObject(Create(ObjectType::SpotLight));
    Group& group = CreateGroup();
    ASSERT_NE(session.GetFiles().PasteObject(bytes, &group), nullptr);
    EXPECT_EQ(group.GetChildCount(), 1);
    EXPECT_EQ(Doc().GetCameraList().GetCount(), 2);
    EXPECT_EQ(Stack().GetMenuText(), "Undo Paste SpotLight002\tCtrl-Z");

    session.Undo();
    EXPECT_EQ(group.GetChildCount(), 0);
    EXPECT_EQ(Doc().GetCameraList().GetCount(), 1);
    EXPECT_EQ(session.GetSelectedObject(), &group);
}

TEST_F(SceneFiles, APastedCameraStaysOutOfGroups)
{
    const QByteArray bytes = session.GetFiles().CopyObject(Create(ObjectType::Camera));
    Object* pasted = session.GetFiles().PasteObject(bytes, &CreateGroup());
    EXPECT_EQ(Doc().GetCameraList().GetAt(1), pasted);
    EXPECT_EQ(session.GetSelectedObject(), pasted);
    session.Undo();
    EXPECT_EQ(Doc().GetCameraList().GetCount(), 1);
}

TEST_F(SceneFiles, ReferencesThatLostTheirTargetAreTheUsersChoice)
{
    Group& group = CreateGroup();
    CreateCube(&group);
    Object& reference = CreateReference(CreateCube());
    const QByteArray lone = session.GetFiles().CopyObject(reference);
    SceneStructure(session).AddObjectToGroup(reference, group);
    const QByteArray bytes = session.GetFiles().CopyObject(group);
    ForgetHistory();

    EXPECT_EQ(session.GetFiles().PasteObject(lone), nullptr);
    user.agrees = false;
    EXPECT_EQ(session.GetFiles().PasteObject(bytes), nullptr);
    EXPECT_THAT(user.listed, ElementsAre("Reference001"));
    EXPECT_FALSE(Doc().IsModified());
    EXPECT_FALSE(Stack().CanUndo());

    user.agrees = true;
    EXPECT_EQ(session.GetFiles().PasteObject(bytes)->AsGroup()->GetChildCount(), 1);
}

} // namespace
} // namespace zelto::test
