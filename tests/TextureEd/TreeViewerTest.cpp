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

} // namespace

} // namespace zelto::test
