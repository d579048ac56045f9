/*
 * Covers the material document: merging another document, deleting unused materials, indexing
 * names and working out a display color, and with them the history and the task groups beneath.
 * The rule behind many of the cases is that names stay unique while materials come and go. One
 * that returns through undo or redo must therefore take a new name if its old one was given away
 * meanwhile, and thumbnails have to follow that choice.
 */
#include "Trees.h"
#include "imaging/color/ColorMap.h"
#include "materials/library/Thumbnails.h"
#include "materials/undo/CTaskGroup.h"
#include "materials/undo/ModelTasks.h"
#include "support/TestFiles.h"

namespace zelto::test {
namespace {

using testing::ElementsAre;
using testing::Pair;

// The share of red serves as a mark: read back through GetMaterialColor, it tells which material
// ended up under a name.
void AddPlain(CTextureDoc& doc, const std::vector<std::pair<std::string, double>>& reds)
{
    for (const auto& [name, red] : reds)
        doc.GetModel().AddTopItem(MakePlainMaterial(name, {.color = {red, 0, 0}}));
}

TEST(TextureDoc, AMergeRenamesWhatDiffersAndAsksAboutWhatIsEqual)
{
    for (const bool useExisting : {true, false}) {
        CTextureDoc doc, other;
        AddPlain(doc, {{"Red", 1}, {"Same", 1}});
        doc.GetModel().AddTopItem(Node(Material, "Holder", {Texture({}, "Inner")}));
        // Red differs from the document's own and cannot become Red_1, a name that arrives in the
        // same merge, so it becomes Red_2. Same is equal and leads to the question. Inner clashes
        // with a texture inside Holder, as names are compared across node kinds.
        AddPlain(other, {{"Red", 0.5}, {"Red_1", 0.25}, {"Same", 1}, {"Inner", 1}});

        std::vector<std::string> asked;
        const auto ask = [&](const std::string& name) { return asked.push_back(name), useExisting; };
        const RenameList renames = doc.MergeMaterials(other, {ask});

        EXPECT_THAT(asked, ElementsAre("Same"));
        if (useExisting)
            EXPECT_THAT(renames, ElementsAre(Pair("Red", "Red_2"), Pair("Inner", "Inner_1")));
        else
            EXPECT_THAT(renames, ElementsAre(Pair("Red", "Red_2"), Pair("Same", "Same_1"), Pair("Inner", "Inner_1")));
        // Three materials of its own and four arriving make seven, or six when the existing Same
        // is used.
        EXPECT_EQ(doc.GetMaterialNames().size(), useExisting ? 6 : 7);
        EXPECT_EQ(doc.GetMaterialColor("Red")->red, 1);
        EXPECT_EQ(doc.GetMaterialColor("Red_1")->red, 0.25);
        EXPECT_EQ(doc.GetMaterialColor("Red_2")->red, 0.5);
        EXPECT_EQ(doc.GetMaterialOfItem("Inner"), "Holder");
    }
}

TEST(TextureDoc, TheIndexHoldsTheFirstMaterialOfEachNameAndNoOtherNode)
{
    CTextureDoc doc;
    // The texture b comes first in the tree but is no material, so the index entry goes to the b
    // inside the folder, ahead of the last one.
    const TreeItemPtr a = Node(Material, "a", {Texture({}, "b"), Node(Interior, "c")}), b = Node(Material, "b");
    for (const TreeItemPtr& item : {a, Node(Root, "folder", {b}), Node(Material, "b")})
        doc.GetModel().AddTopItem(item);
    EXPECT_THAT(doc.IndexMaterials(), testing::UnorderedElementsAre(Pair("a", a.get()), Pair("b", b.get())));
}

TEST(TextureDoc, DeletingTheUnusedCanBeUndone)
{
    CTextureDoc doc;
    AddPlain(doc, {{"a", 1}, {"b", 1}, {"c", 1}, {"d", 1}});
    doc.DeleteUnusedMaterials({"a", "b", "c", "d"});
    // Nothing was unused, so the document must not count as changed.
    EXPECT_FALSE(doc.IsModified());

    doc.DeleteUnusedMaterials({"c"});
    EXPECT_THAT(doc.GetMaterialNames(), ElementsAre("c"));
    EXPECT_TRUE(doc.IsModified());
    // This addition makes no step, so the undo below concerns the deletion: a, b and d return
    // around c, and e stays through both undo and redo.
    doc.AddSimpleMaterial("e");
    doc.GetForeman().Undo();
    EXPECT_THAT(doc.GetMaterialNames(), ElementsAre("a", "b", "c", "d", "e"));
    doc.GetForeman().Redo();
    EXPECT_THAT(doc.GetMaterialNames(), ElementsAre("c", "e"));
}

TEST(TextureDoc, TheUnusedComeBackInFrontOfAPartThatWasSelectedSince)
{
    CTextureDoc doc;
    doc.GetModel().AddTopItem(Node(Material, "empty"));
    AddPlain(doc, {{"used", 1}});
    doc.DeleteUnusedMaterials({"used"});
    // At this moment index 0 is "used", as "empty" has been deleted. Undo puts "empty" back at
    // index 0, where the selected path leads to no node, so the current item must be null.
    doc.GetModel().SetCurrentPosition(CTreePosition(0).Child(0).Child(0));
    doc.GetForeman().Undo();
    EXPECT_EQ(doc.GetModel().GetCurrentItem(), nullptr);
}

TEST(TextureDoc, AMaterialThatComesBackLeavesItsNameToOneThatWasMergedMeanwhile)
{
    using Step = std::function<void(CTextureDoc&)>;
    const Step undo = [](CTextureDoc& doc) { doc.GetForeman().Undo(); };
    const Step redo = [](CTextureDoc& doc) { doc.GetForeman().Redo(); };
    const Step remove = [](CTextureDoc& doc) {
        doc.GetForeman().AddTask(std::make_unique<CTaskRemoveItem>(doc.GetModel(), CTreePosition(0), ""));
    };
    const Step removeUnused = [](CTextureDoc& doc) { doc.DeleteUnusedMaterials({}); };

    // Each pair is a way for the material to leave and the way it returns: an insertion undone and
    // redone, a removal undone, and a cleanup undone.
    for (const auto& [leave, comeBack] : {std::pair{undo, redo}, {remove, undo}, {removeUnused, undo}}) {
        for (const bool mergesAgain : {false, true}) {
            CTextureDoc doc;
            const TempFolder folder;
            doc.SetPath(folder.File("scene.mdl"));
            const ThumbnailFolder pictures = ThumbnailFolder::Of(doc);
            // The merge finds the name Gold free, because the first Gold has left the document by
            // then.
            const auto merge = [&](const std::string& name) {
                CTextureDoc pasted;
                AddPlain(pasted, {{name, 0.5}});
                doc.MergeMaterials(pasted, {});
            };
            doc.GetForeman().AddTask(
                std::make_unique<CTaskInsertItem>(doc.GetModel(), CTreePosition(), MakePlainMaterial("Gold", {}), ""));
            WriteFile(pictures.PathOf("Gold"), "picture");
            leave(doc);
            merge("Gold");
            if (mergesAgain)
                merge("Gold_1");
            comeBack(doc);
            // The merged Gold holds the name. The returning one becomes Gold_1, or Gold_2 if
            // Gold_1 was merged too.
            const std::string name = mergesAgain ? "Gold_2" : "Gold_1";
            EXPECT_EQ(doc.GetMaterialNames().at(0), name);
            EXPECT_EQ(doc.GetMaterialColor("Gold")->red, 0.5);
            EXPECT_FALSE(pictures.Has("Gold"));
            // After an undo there is something to redo, so CanRedo marks the two cases where a
            // deletion was taken back. A redone insertion returns without a picture.
            EXPECT_EQ(pictures.Has(name), doc.GetForeman().CanRedo()) << "a deleted one's picture comes back with it";
            // Goes the opposite way once more; the material must be found and removed under its
            // new name.
            doc.GetForeman().CanRedo() ? redo(doc) : undo(doc);
            EXPECT_FALSE(doc.HasMaterial(name));
        }
    }
}

TEST(TextureDoc, TheDisplayColorLaysTheLayersOverEachOther)
{
    CTextureDoc doc;
    // The later layer lies on top and lets a quarter through: 0.75 of its blue and 0.25 of the red
    // below give {0.25, 0, 0.75}.
    const TreeItemPtr layers = Node(LayeredTexture, "", {Texture({1, 0, 0}), Texture({0, 0, 1, 0, 0.25})});
    doc.GetModel().AddTopItem(Node(Material, "Coat", {layers}));
    doc.GetModel().AddTopItem(Node(Material, "Bare", {Node(Finish, "", {Node(AmbientColor)})}));
    EXPECT_TRUE(doc.GetMaterialColor("Coat")->IsEqual({0.25, 0, 0.75}));
    EXPECT_FALSE(doc.GetMaterialColor("Bare") || doc.GetMaterialColor("Unknown"));
}

TEST(TextureDoc, TheDisplayColorOfAPatternIsItsMean)
{
    const TreeItemPtr ramp = Node(ColormapNoisePattern);
    // The first half is plain red and adds 0.5. The second half fades from red to blue and adds
    // 0.25 of each, so the mean is {0.75, 0, 0.25}.
    GetItemNode(*ramp).GetColorMap()->entries = {{{1, 0, 0}, 0.0}, {{1, 0, 0}, 0.5}, {{0, 0, 1}, 1.0}};
    const TreeItemPtr checker = Node(BlockPatternSolidColor, "", {ColorNode({1, 1, 0}), ColorNode({0, 1, 0})});
    EXPECT_TRUE(GetDisplayColor(*Node(Pigment, "", {ramp}))->IsEqual({0.75, 0, 0.25}));
    EXPECT_TRUE(GetDisplayColor(*Node(Pigment, "", {checker}))->IsEqual({0.5, 1, 0}));
    // The same ramp under a density gives no display color.
    EXPECT_FALSE(GetDisplayColor(*Node(Interior, "", {Node(Media, "", {Node(Density, "", {ramp})})})));
}

TEST(Foreman, WalksTheHistoryOfAModel)
{
    CTextureModel model;
    CForeman foreman;
    EXPECT_FALSE(foreman.Undo() || foreman.Redo());
    foreman.AddTask(std::make_unique<CTaskInsertItem>(model, CTreePosition(), Node(Material, "a"), "first"));
    foreman.AddTask(std::make_unique<CTaskInsertItem>(model, CTreePosition(), Node(Material, "b"), "second"));
    foreman.AddTask(
        std::make_unique<CTaskChangeData>(model, CTreePosition(1), Node(Material, "c")->GetData().Clone(), "x"));
    foreman.AddTask(std::make_unique<CTaskRemoveItem>(model, CTreePosition(0), "remove"));

    // The tree is "c" after the four tasks; each undo takes back one, from the removal of a to the
    // insertion of a.
    for (const char* outline : {"a c", "a b", "a", ""}) {
        EXPECT_TRUE(foreman.Undo());
        EXPECT_EQ(Outline(model.GetRoot()), outline);
    }
    // Back at the start of the history, which counts as unmodified without a call to SetSaved.
    EXPECT_FALSE(foreman.IsModified());
    for (const char* outline : {"a", "a b", "a c"}) {
        EXPECT_TRUE(foreman.Redo());
        EXPECT_EQ(Outline(model.GetRoot()), outline);
    }
    EXPECT_EQ(foreman.GetUndoName(), "Data Changed (x)");
    EXPECT_EQ(foreman.GetRedoName(), "remove");
}

/// Notes "+name" when done and "-name" when undone.
struct NotingTask : CTask {
    // With failsAt at 0 neither direction fails, since Note is called with '+' or '-'.
    NotingTask(std::string& notes, std::string name, char failsAt = 0) : notes(notes), name(name), failsAt(failsAt) {}
    bool Do() override { return Note('+'); }
    bool Undo() override { return Note('-'); }
    bool Note(char what) { return notes += what + name, what != failsAt; }
    std::string GetName() const override { return name; }
    TaskType GetType() const override { return TaskType::ChangeData; }

    std::string& notes;
    std::string name;
    char failsAt;
};

TEST(Foreman, AnotherChangeInPlaceOfTheSavedOneIsAModification)
{
    std::string notes;
    CForeman foreman;
    foreman.AddTask(std::make_unique<NotingTask>(notes, "a"));
    foreman.SetSaved();
    foreman.Undo();
    EXPECT_TRUE(foreman.IsModified());
    foreman.Redo();
    EXPECT_FALSE(foreman.IsModified());

    foreman.Undo();
    // The history is again one step long, as when it was saved, but with b in place of a.
    // Comparing lengths alone would miss the change.
    foreman.AddTask(std::make_unique<NotingTask>(notes, "b"));
    EXPECT_TRUE(foreman.IsModified());
    EXPECT_FALSE(foreman.CanRedo());
}

TEST(TaskGroup, RollsBackWhenAMemberFails)
{
    // If b fails on the way forward, a is undone and the && skips Undo. If b fails on the way
    // back, c, already undone, is done again, so the group ends as it was before Undo.
    for (const auto& [failsAt, expected] : {std::pair{'+', "+a+b-a"}, {'-', "+a+b+c-c-b+c"}}) {
        std::string notes;
        CTaskGroup group("group");
        group.AddTask(std::make_unique<NotingTask>(notes, "a"));
        group.AddTask(std::make_unique<NotingTask>(notes, "b", failsAt));
        group.AddTask(std::make_unique<NotingTask>(notes, "c"));
        EXPECT_FALSE(group.Do() && group.Undo());
        EXPECT_EQ(notes, expected);
    }
}

} // namespace
} // namespace zelto::test
