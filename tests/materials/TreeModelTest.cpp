/*
 * Tests the tree model under the material editor: shared items, positions, viewers, moves, name
 * searches and the rules for children. Most cases start from the small tree a(x) b c(y) and
 * compare outlines or positions after a change. Since a position is a path of indexes, inserting
 * or removing shifts the positions of later siblings, and the model has to report places as they
 * are after the change.
 */
#include "Trees.h"
#include "materials/tree/CTreeViewer.h"

namespace zelto::test {
namespace {

using testing::ElementsAre;

// A default position already names a top-level place, so GoUp takes that level off before the
// indexes are added one by one.
CTreePosition At(std::initializer_list<int> indexes)
{
    CTreePosition position;
    position.GoUp();
    for (const int index : indexes)
        position = position.Child(index);
    return position;
}

struct Diary : CTreeViewer {
    void OnShowItem(const CTreePosition& at) override { entries.push_back("show " + at.BuildText()); }
    void OnHideItem(const CTreePosition& at) override { entries.push_back("hide " + at.BuildText()); }
    void OnCurrentChanged(const CTreePosition& at) override { entries.push_back("current " + at.BuildText()); }
    void OnCurrentCleared() override { entries.push_back("cleared"); }
    void OnItemInserted(const CTreePosition& at) override { entries.push_back("inserted " + at.BuildText()); }
    void OnItemRemoved(const CTreePosition& at) override { entries.push_back("removed " + at.BuildText()); }
    std::vector<std::string> entries;
};

class TreeModel : public testing::Test {
protected:
    TreeModel()
    {
        model.AddTopItem(Node(Root, "a", {Node(Root, "x")}));
        model.AddTopItem(Node(Root, "b"));
        model.AddTopItem(Node(Root, "c", {Node(Root, "y")}));
    }
    std::string CurrentName() const { return GetItemNode(*model.GetCurrentItem()).GetName(); }

    CTextureModel model;
};

TEST(TreeItem, ASharedItemLivesAsLongAsOneParentAndCopiesAreNotShared)
{
    TreeItemPtr first = Node(Root, "", {Texture({1, 0, 0})});
    // A weak pointer lets the test watch the texture without keeping it alive.
    const std::weak_ptr<CTreeItem> shared = first->GetChildren().front();
    TreeItemPtr second = Node(Root, "", {shared.lock()});
    EXPECT_TRUE(shared.lock()->GetChild(0).IsShared());

    const TreeItemPtr copy = second->Clone();
    EXPECT_TRUE(copy->Equals(*second));
    EXPECT_FALSE(copy->GetChild(0).IsShared());
    // So small a difference must still count, so Equals allows no such tolerance; it also shows
    // that the copy's color is its own.
    As<tdSolidColor>(copy->GetChild(0).GetChild(0).GetChild(0)).color.green = 0.00001;
    EXPECT_FALSE(copy->Equals(*second));

    first.reset();
    EXPECT_EQ(shared.lock()->GetParentCount(), 1);
    second.reset();
    EXPECT_TRUE(shared.expired());
}

TEST_F(TreeModel, RemovalMakesANeighbourCurrent)
{
    // Without b, its successor c slides into index 1 and becomes current. Removing the only child
    // of c selects the parent c. With c gone there is no successor, so a is next.
    const std::pair<CTreePosition, const char*> steps[] = {{At({1}), "c"}, {At({1, 0}), "c"}, {At({1}), "a"}};
    for (const auto& [position, current] : steps) {
        EXPECT_EQ(model.RemoveItem(position)->GetParentCount(), 0);
        EXPECT_EQ(CurrentName(), current);
    }
    model.RemoveItem(At({0}));
    EXPECT_FALSE(model.HasCurrentPosition());
}

TEST_F(TreeModel, ViewersHearRealPositions)
{
    Diary diary;
    model.AddViewer(diary);
    CTreePosition end = At({2, CTreePosition::kLast});
    model.InsertItem(end, Node(Root, "z"));
    // InsertItem replaces kLast in the caller's position with the real index, 1 behind y.
    EXPECT_EQ(end, At({2, 1}));
    model.SetCurrentPosition(CTreePosition());
    model.RemoveItem(end);
    // A default position stands for the last top-level item, so viewers hear index 2. The leading
    // 0 is the root, and removing z makes its sibling y current.
    EXPECT_THAT(diary.entries, ElementsAre("inserted 0,2, 1", "current 0, 2", "removed 0,2, 1", "current 0,2, 0"));
}

TEST(TreeViewer, TheLongFormsOfShowAndHideFallBackOnTheShortOnes)
{
    Diary diary;
    diary.OnShowItemEx(At({2, 0}), 1);
    diary.OnHideItemEx(At({1}));
    EXPECT_THAT(diary.entries, ElementsAre("show 0,2, 0", "hide 0, 1"));
}

TEST(TexFabrik, TheSampleTreeHoldsFourColors)
{
    CTextureModel model;
    model.AddTopItem(CTexFabrik::MakeSampleTree());
    EXPECT_EQ(Outline(model.GetRoot()), "Root(0 1 2)");
    EXPECT_EQ(model.CollectItemsOfKind(SolidColor).size(), 4);
}

TEST_F(TreeModel, ViewersAndModelsLetGoOfEachOther)
{
    auto viewers = std::make_unique<std::array<Diary, CTreeModel::kMaxViewers>>();
    for (Diary& viewer : *viewers)
        EXPECT_TRUE(model.AddViewer(viewer));
    Diary late;
    EXPECT_FALSE(model.AddViewer(late));
    // Destroying the viewers frees their places in the model, so the late one is now accepted.
    viewers.reset();
    EXPECT_TRUE(model.AddViewer(late));
    // Joining another model takes the viewer off the first. The temporary model dies at the end of
    // this statement and must clear the viewer's pointer to it.
    CTextureModel().AddViewer(late);
    EXPECT_FALSE(late.GetModel() || model.HasViewer(late));
}

TEST_F(TreeModel, AMoveAllowsForTheGapItLeaves)
{
    std::unique_ptr<CTreeData> noData;
    // Taking b out shifts c from index 2 to 1, so the target {2, 0} becomes {1, 0} and b ends at
    // {1, 0, 0}. The null data leaves b with its own.
    EXPECT_EQ(model.MoveItem(At({1}), At({2, 0}), noData, CTreePosition::kLast), At({1, 0, 0}));
    EXPECT_EQ(Outline(model.GetRoot()), "a(x) c(y(b))");

    std::unique_ptr<CTreeData> data = Node(Root, "new")->GetData().Clone();
    EXPECT_EQ(model.MoveItem(At({0}), At({1}), data, 0), At({0, 0}));
    EXPECT_EQ(Outline(model.GetRoot()), "c(new(x) y(b))");
    EXPECT_EQ(CurrentName(), "new");
    // The data is exchanged, not copied: the caller gets back what the item held before, which is
    // what an undo needs.
    EXPECT_EQ(static_cast<CTexData&>(*data).GetName(), "a");
}

TEST_F(TreeModel, FindsEveryOccurrence)
{
    const TreeItemPtr shared = model.GetItemAt(At({2})).GetChildren().front();
    // The item c holds now also hangs under x, so one object has two positions, reported in tree
    // order.
    model.GetItemAt(At({0, 0})).AddChild(shared);
    EXPECT_THAT(model.GetAllPositionsOf(*shared), ElementsAre(At({0, 0, 0}), At({2, 0})));
    EXPECT_EQ(model.FindPositionOf(*shared), At({0, 0, 0}));
    EXPECT_FALSE(model.FindPositionOf(*Node(Root)));
}

TEST_F(TreeModel, OnlyTheSearchForAnyItemTrimsNames)
{
    model.GetItemAt(At({1})).AddChild(Node(Material, "Gold", {Texture({}, "Material1")}));
    EXPECT_EQ(model.FindItemByName("  Gold "), model.FindMaterial("Gold"));
    // These two compare names exactly, and the top-level search misses Gold because it lies under
    // b.
    EXPECT_FALSE(model.FindMaterial(" Gold") || model.IsNameUsed(" Gold") || model.FindTopLevelItem("Gold"));
    // Nodes without a name make the empty name count as used, yet searching for it finds nothing.
    EXPECT_TRUE(model.IsNameUsed("") && !model.FindItemByName(""));
    // The name of the texture counts as well, so Material1 is taken and the number goes on to 2.
    EXPECT_EQ(model.MakeUniqueName("Material"), "Material2");
    EXPECT_EQ(model.GetMaterialAt(At({1, 0, 0, 0})), model.FindMaterial("Gold"));
    EXPECT_FALSE(model.GetMaterialAt(At({0, 0})));

    // The name holds format marks, which must come through renaming as plain text.
    model.AddTopItem(Node(Material, "50%s{}"));
    const TreeItemPtr incoming = Node(Root, "", {Node(Material, "50%s{}", {Node(Interior, "x"), Node(Interior, "w")})});
    model.RenameClashingNames(*incoming);
    // The fixture already has an x, so the arriving one becomes x_1, while w is free and stays.
    EXPECT_EQ(Outline(*incoming), "50%s{}_1(x_1 w)");
}

TEST_F(TreeModel, NewNamesStayAsShortAsFilesKeepThem)
{
    const std::string longest(CTextureModel::kMaxNameBytes, 'x');
    model.AddTopItem(Node(Material, longest));
    const TreeItemPtr incoming = Node(Material, longest);
    const RenameList renames = model.RenameClashingNames(*incoming);
    ASSERT_EQ(renames.size(), 1);
    // The name is at the limit, so two of its characters make room for "_1" and the length stays
    // the same.
    EXPECT_EQ(renames[0].second, longest.substr(2) + "_1");
    EXPECT_LE(model.MakeUniqueName(longest + "_").size(), longest.size());
}

TEST(ChildRules, OfferWhatIsMissingAndKeepTheOrder)
{
    const TreeItemPtr texture = Texture({});
    const TreeItemPtr material = Node(Material, "", {texture});
    const auto offered = [](const CTreeItem& item) { return GetItemNode(item).CollectChildKinds(None); };
    EXPECT_EQ(offered(*Node(Material)).size(), 10);
    EXPECT_THAT(offered(*material), ElementsAre(Interior, Trafo));
    EXPECT_THAT(offered(*texture), ElementsAre(Normal, Finish, Trafo, Comment));
    EXPECT_THAT(offered(texture->GetChild(0)), ElementsAre(QuickColor, NoiseModifiers, Warp, Trafo));

    // Each row is a parent, the kind to add and the index it should get. Index 0 puts the new
    // child before the present one, as with a pigment before a finish. The -1 is no refusal:
    // QuickColor is on offer for a pigment with a color, as seen above, and still gets it.
    const std::tuple<TreeItemPtr, NodeKind, int> places[] = {
        {Node(StandardTexture, "", {Node(Finish)}), Pigment, 0},
        {texture, Finish, CTreeData::kAppend},
        {Node(Material, "", {Node(Interior)}), LayeredTexture, 0},
        {Node(Finish, "", {Node(ReflectionColor)}), AmbientColor, 0},
        {Node(Finish, "", {Node(AmbientColor)}), ReflectionColor, -1},
        {Node(Pigment, "", {Node(SolidColor)}), QuickColor, -1},
    };
    for (const auto& [parent, kind, index] : places)
        EXPECT_EQ(parent->GetData().ChildInsertIndex(Node(kind)->GetData(), None), index) << GetKindName(kind);
}

} // namespace
} // namespace zelto::test
