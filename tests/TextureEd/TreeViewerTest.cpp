#include "TextureEd/viewers/CTreeCtrlViewer.h"
#include "materials/Trees.h"

namespace zelto::test {

namespace {

TEST(TreeViewer, ItsHolderShowsAndHidesRowsAndSilencesTheSelection)
{
    CTextureModel model;
    model.AddTopItem(MakePlainMaterial("Red", {}));
    model.AddTopItem(MakePlainMaterial("Blue", {}));
    CTreeCtrlViewer tree;
    model.AddViewer(tree);
    model.Refresh();

    tree.OnHideItem(CTreePosition(0));
    EXPECT_EQ(tree.topLevelItem(0)->text(0), "Blue");
    tree.OnShowItem(CTreePosition(0));
    EXPECT_EQ(tree.topLevelItem(0)->text(0), "Red");
    EXPECT_EQ(tree.topLevelItem(0)->childCount(), 0);

    tree.DisableSelectionNotify();
    tree.setCurrentItem(tree.topLevelItem(1));
    EXPECT_EQ(tree.GetSelectedTreeItem(), model.FindMaterial("Blue"));
    EXPECT_FALSE(model.HasCurrentPosition());
    tree.EnableSelectionNotify();
    tree.setCurrentItem(tree.topLevelItem(0));
    EXPECT_EQ(model.GetCurrentItem(), model.FindMaterial("Red"));
}

TEST(TreeViewer, OpenRowsAreOpenAgainWhenTheModelComesBack)
{
    CTextureModel scene, library;
    for (const char* name : {"Red", "Green", "Blue"})
        scene.AddTopItem(MakePlainMaterial(name, {}));
    library.AddTopItem(MakePlainMaterial("Gold", {}));
    CTreeCtrlViewer tree;
    const auto show = [&tree](CTextureModel& model) {
        tree.OnModelCleared();
        if (tree.GetModel())
            tree.GetModel()->RemoveViewer(tree);
        model.AddViewer(tree);
        model.Refresh();
    };
    const auto isOpen = [&tree](int row) { return tree.topLevelItem(row)->isExpanded(); };
    show(scene);
    tree.topLevelItem(1)->setExpanded(true);
    tree.topLevelItem(1)->child(0)->child(0)->setExpanded(false);

    show(library);
    EXPECT_FALSE(isOpen(0));
    const TreeItemPtr red = scene.RemoveItem(CTreePosition(0));
    show(scene);
    EXPECT_TRUE(isOpen(0) && !isOpen(1));
    EXPECT_TRUE(tree.topLevelItem(0)->child(0)->isExpanded());
    EXPECT_FALSE(tree.topLevelItem(0)->child(0)->child(0)->isExpanded());

    tree.topLevelItem(0)->setExpanded(false);
    scene.Refresh();
    EXPECT_FALSE(isOpen(0));
}

TEST(TreeViewer, ExpandingBringsWhatIsBelowIntoView)
{
    CTextureModel model;
    for (int index = 0; index < 50; ++index)
        model.AddTopItem(MakePlainMaterial(std::to_string(index), {}));
    CTreeCtrlViewer tree;
    model.AddViewer(tree);
    model.Refresh();
    tree.resize(200, 300);
    tree.show();
    for (const int row : {30, 49}) {
        model.SetCurrentPosition(CTreePosition(row));
        model.Expand(CTreePosition(row));
        QTreeWidgetItem* material = tree.topLevelItem(row);
        for (QTreeWidgetItem* shown : {material, material->child(0)->child(1)})
            EXPECT_TRUE(tree.viewport()->rect().contains(tree.visualItemRect(shown))) << row;
    }
}

} // namespace

} // namespace zelto::test
