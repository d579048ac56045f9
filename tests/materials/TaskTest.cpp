/*
 * Drives undoable tasks through a history and checks that undo and redo restore trees, names,
 * selection and thumbnail files. The first tests work on groups and single model tasks. The later
 * ones use a fixture that is itself the host the library tasks call back, with a library on the
 * left and a second document on the right. That document can be addressed as a plain pane or as
 * the scene, and in the latter case its own history has to keep step with the manager's.
 */
#include "LibraryFixture.h"
#include "foundation/text/QtText.h"
#include "materials/spare/CTaskReplaceItem.h"
#include "materials/undo/CTaskGroup.h"
#include "materials/undo/LibraryTasks.h"
#include "materials/undo/ModelTasks.h"

#include <QFile>

namespace zelto::test {
namespace {

using testing::IsEmpty;

/// Writes "+name" and "-name" into a log.
struct LoggedTask : CTask {
    LoggedTask(std::string& log, std::string name, bool works = true) : log(log), name(std::move(name)), works(works) {}
    // The comma writes the log entry first and then returns works, so a failing step is logged
    // too.
    bool Do() override { return log += "+" + name, works; }
    bool Undo() override { return log += "-" + name, true; }
    std::string GetName() const override { return name; }
    TaskType GetType() const override { return TaskType::RenameMaterial; }

    std::string& log;
    std::string name;
    bool works;
};

TEST(Tasks, AGroupThatWasRolledBackIsNotUndoneOnceMore)
{
    std::string log;
    auto group = std::make_unique<CTaskGroup>("");
    group->AddTask(std::make_unique<LoggedTask>(log, "a"));
    group->AddTask(std::make_unique<LoggedTask>(log, "b", false));
    CForeman history;
    EXPECT_FALSE(history.AddTask(std::move(group)));
    history.Undo();
    // b fails, so the group takes back a alone. The later Undo adds nothing to the log, yet the
    // history counts the step as undone and offers it for redo.
    EXPECT_EQ(log, "+a+b-a");
    EXPECT_TRUE(history.CanRedo());
}

TEST(Tasks, AMapEntryMovesToItsNewValueAndBack)
{
    CTextureDoc doc;
    CTextureModel& model = doc.GetModel();
    const TreeItemPtr map =
        Node(PigmentmapNoisePattern, "",
             {Entry(0.2, ColorNode({}, SolidColor, "a")), Entry(0.5, ColorNode({}, SolidColor, "b"))});
    model.AddTopItem(map);
    const TreeItemPtr before = map->Clone();

    // The target names just the map; the new value 0.7 decides the place. It lies above the 0.5 of
    // b, so a goes from index 0 to index 1, and the selection follows.
    doc.GetForeman().AddTask(std::make_unique<CTaskMoveItem>(model, CTreePosition(0).Child(0), CTreePosition(0),
                                                             CTexFabrik::CreateMapEntry(0.7)->GetData().Clone(), ""));
    // The first round checks the move as first done, the second as redone.
    for (int round = 0; round < 2; ++round) {
        EXPECT_EQ(Outline(*map), "(b) (a)");
        EXPECT_EQ(model.GetCurrentPosition(), CTreePosition(0).Child(1));
        doc.GetForeman().Undo();
        EXPECT_TRUE(map->Equals(*before));
        doc.GetForeman().Redo();
    }
}

TEST(Tasks, InsertingNeedNotSelectAndReplacingCanBeUndone)
{
    CTextureDoc doc;
    CTextureModel& model = doc.GetModel();
    doc.GetForeman().AddTask(std::make_unique<CTaskInsertItem>(model, CTreePosition(), Node(Material, "a"), "",
                                                               InsertFlags{.select = false}));
    EXPECT_FALSE(model.HasCurrentPosition());
    doc.GetForeman().AddTask(std::make_unique<CTaskReplaceItem>(model, CTreePosition(0), Node(Material, "b"), ""));
    EXPECT_EQ(Outline(model.GetRoot()), "b");
    doc.GetForeman().Undo();
    EXPECT_EQ(Outline(model.GetRoot()), "a");
}

class ManagerTasks : public LibraryFixture, public LibraryTaskHost {
protected:
    ManagerTasks()
    {
        // The number stays with a material when its name changes, so "b_2:1" in a listing is the
        // library's b under a new name.
        Fill(library, {{"a", 0}, {"b", 1}, {"c", 2}, {"d", 3}, {"e", 4}});
        for (const char* name : {"a", "b", "c", "d", "e"})
            WriteFile(left.thumbnails.PathOf(name), name);
        Fill(other.GetModel(), {{"b", 7}, {"b_1", 8}});
    }

    UserInterface& GetUser() override { return user; }
    void OnModelChanged(const CTextureModel&) override {}
    void AddSceneTask(std::unique_ptr<CTask> task) override { other.GetForeman().AddTask(std::move(task)); }
    bool UndoSceneTask() override { return other.GetForeman().Undo(); }
    void RedoSceneTask() override { other.GetForeman().Redo(); }
    InsertFlags WithSceneThumbnail(ThumbnailReader read) override
    {
        // The picture is read while the flags are made, before the task runs. The lambda keeps it
        // between calls and is mutable because Exchange may put the picture it displaces in its
        // place, ready for the next undo or redo.
        return {.exchangeThumbnail = [picture = read(), this](const std::string& name) mutable {
            right.thumbnails.Exchange(name, picture, user);
        }};
    }
    std::unique_ptr<CTask> MakeRenameTask(const CTreePosition& position, std::unique_ptr<CTreeData> node) override
    {
        const std::string from = GetItemNode(other.GetModel().GetItemAt(position)).GetName();
        auto group = std::make_unique<CTaskGroup>("");
        // The new name has to be read here, since the next line moves the node away. Logging
        // inside the group records undo and redo of the rename as well.
        group->AddTask(std::make_unique<LoggedTask>(renames, from + ">" + static_cast<CTexData&>(*node).GetName()));
        group->AddTask(std::make_unique<CTaskChangeData>(other.GetModel(), position, std::move(node), ""));
        return group;
    }

    // Copying comes first because the indexes refer to the source pane as it is before the
    // deletion. One group makes the move a single step, undone in reverse order.
    void Move(const PaneMaterials& from, const PaneMaterials& to, const std::vector<int>& indexes)
    {
        auto group = std::make_unique<CTaskGroup>("");
        group->AddTask(std::make_unique<CTaskLibCopy>(*this, from, to, indexes, ""));
        group->AddTask(std::make_unique<CTaskLibDelete>(*this, from, indexes, ""));
        history.AddTask(std::move(group));
    }

    void ExpectLibraryAsAtFirst()
    {
        EXPECT_EQ(Listed(library), "a:0 b:1 c:2 d:3 e:4");
        for (const char* name : {"a", "b", "c", "d", "e"})
            EXPECT_EQ(ReadFile(left.thumbnails.PathOf(name)), name);
        EXPECT_THAT(user.messages, IsEmpty());
    }

    CTextureModel library;
    CTextureDoc other;
    const PaneMaterials left{library, {folder.File("left.thn/")}};
    const PaneMaterials right{other.GetModel(), {folder.File("right.thn/")}};
    // Shares model and thumbnail folder with right and differs in the flag alone. It copies from
    // right, so it has to be declared after it.
    const PaneMaterials scene{other.GetModel(), right.thumbnails, true};
    CForeman history;
    std::string renames;
};

TEST_F(ManagerTasks, DeletedMaterialsComeBackInOrderWithTheirPictures)
{
    // The indexes are out of order on purpose: b, c and d must go, whichever is removed first, and
    // return to their old places.
    history.AddTask(std::make_unique<CTaskLibDelete>(*this, left, std::vector{3, 1, 2}, ""));
    EXPECT_EQ(Listed(library), "a:0 e:4");
    EXPECT_FALSE(left.thumbnails.Has("b"));
    // The picture is kept beside its old place under another ending, which lets undo bring it
    // back.
    EXPECT_EQ(ReadFile(folder.File("left.thn/b.bak")), "b");
    EXPECT_TRUE(history.IsModelModified(library));
    EXPECT_FALSE(history.IsModelModified(other.GetModel()));

    history.Undo();
    ExpectLibraryAsAtFirst();
    EXPECT_FALSE(history.IsModelModified(library));
}

TEST_F(ManagerTasks, MovesToAndFroAreAllTakenBack)
{
    Move(left, right, {1, 2});
    // b and b_1 are taken in the target, so the arriving b becomes b_2, while c keeps its name.
    EXPECT_EQ(Listed(other.GetModel()), "b:7 b_1:8 b_2:1 c:2");
    EXPECT_EQ(ReadFile(right.thumbnails.PathOf("b_2")), "b");
    // Here c, at index 3 on the right, goes back. The library then holds four materials again, so
    // index 3 exists for the third move.
    Move(right, left, {3});
    Move(left, right, {3});
    EXPECT_TRUE(history.IsModelModified(other.GetModel()));

    while (history.Undo()) {
    }
    ExpectLibraryAsAtFirst();
    EXPECT_EQ(Listed(other.GetModel()), "b:7 b_1:8");
    EXPECT_FALSE(right.thumbnails.Has("b_2"));
}

TEST_F(ManagerTasks, WhatArrivesTakesOverNoPictureOfItsNameAndUndoFindsEachAgain)
{
    const auto pictureOf = [](const PaneMaterials& pane, const char* name) {
        return pane.thumbnails.Has(name) ? ReadFile(pane.thumbnails.PathOf(name)) : "none";
    };
    for (const PaneMaterials& target : {right, scene}) {
        // Leaves a picture under the name c that belongs to no present material, while the c that
        // arrives has none of its own.
        WriteFile(target.thumbnails.PathOf("c"), "of one that was deleted");
        QFile::remove(ToQString(left.thumbnails.PathOf("c")));
        history.AddTask(std::make_unique<CTaskLibCopy>(*this, left, target, std::vector{2}, ""));
        EXPECT_EQ(pictureOf(target, "c"), "none");
        // Stands for a picture made after the copy. Undo must put it aside for the older one, and
        // redo must fetch it again.
        WriteFile(target.thumbnails.PathOf("c"), "rendered");
        history.Undo();
        EXPECT_EQ(pictureOf(target, "c"), "of one that was deleted");
        history.Redo();
        EXPECT_EQ(pictureOf(target, "c"), "rendered");
        history.Undo();
    }

    WriteFile(left.thumbnails.PathOf("x"), "of one that was deleted");
    for (const char* name : {"c", "d"}) { // the first has no picture
        const std::string own = pictureOf(left, name);
        // The letter gives the position: c is 2 and d is 3 in the library.
        history.AddTask(std::make_unique<CTaskLibProperties>(*this, left, CTreePosition(name[0] - 'a'), "x", ""));
        EXPECT_EQ(pictureOf(left, "x"), own);
        history.Undo();
        EXPECT_EQ(pictureOf(left, "x"), "of one that was deleted");
        EXPECT_EQ(pictureOf(left, name), own);
    }
    EXPECT_THAT(user.messages, IsEmpty());
}

TEST_F(ManagerTasks, WhatHappensToTheSceneIsInTheScenesHistoryToo)
{
    Move(left, scene, {1});
    // Position 2 is the material that has just arrived as b_2, behind b and b_1.
    history.AddTask(std::make_unique<CTaskLibProperties>(*this, scene, CTreePosition(2), "x", ""));
    EXPECT_EQ(other.GetForeman().GetUndoName(), "Texture properties");
    history.Undo();
    history.Undo();
    EXPECT_EQ(Listed(other.GetModel()), "b:7 b_1:8");
    // The manager's undo also stepped the scene's history back, so the scene is at its saved state
    // again.
    EXPECT_FALSE(other.IsModified());
    ExpectLibraryAsAtFirst();

    history.Redo();
    history.Redo();
    EXPECT_EQ(Listed(other.GetModel()), "b:7 b_1:8 x:1");
    // The rename was done, undone and redone once each through MakeRenameTask.
    EXPECT_EQ(renames, "+b_2>x-b_2>x+b_2>x");
}

TEST_F(ManagerTasks, RenamingInALibraryTakesThePictureAlongAndLeavesTheSceneAlone)
{
    history.AddTask(std::make_unique<CTaskLibProperties>(*this, left, CTreePosition(1), "../x", ""));
    EXPECT_TRUE(library.FindMaterial("../x"));
    // The slash in the name is written as %2F, so the picture stays inside the thumbnail folder.
    EXPECT_EQ(ReadFile(folder.File("left.thn/..%2Fx.png")), "b");
    history.Undo();
    ExpectLibraryAsAtFirst();
    // An empty log shows that renaming in a library does not go through the scene's rename task.
    EXPECT_EQ(renames, "");
}

} // namespace
} // namespace zelto::test
