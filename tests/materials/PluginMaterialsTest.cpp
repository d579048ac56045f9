/*
 * Checks the way of a material that a plug-in builds node by node: it is staged first, reaches the
 * scene at the commit, and can later be taken out of the scene again. Until the commit the scene
 * counts as unmodified, even when a staged node's values change. Removing through the plug-in and
 * adding a simple material both mark the scene as modified without leaving an undo step.
 */
#include "materials/PluginMaterials.h"
#include "Trees.h"
#include "materials/nodes/PluginParamRecord.h"

namespace zelto::test {
namespace {

TEST(PluginMaterials, NodesAreStagedByTheChildRulesAndJoinTheSceneUnderFreeNames)
{
    CTextureDoc scene;
    scene.GetModel().AddTopItem(Node(Material, "Red"));
    PluginMaterials plugin;
    const CTreeItem* material = plugin.PluginAddNode(scene, Material, " Red ", nullptr);
    const CTreeItem* texture = plugin.PluginAddNode(scene, StandardTexture, "t", material);
    const CTreeItem* finish = plugin.PluginAddNode(scene, Finish, "f", texture);
    plugin.PluginAddNode(scene, Pigment, "p", texture);
    plugin.PluginAddNode(scene, Material, "Red", nullptr);

    EXPECT_FALSE(plugin.PluginAddNode(scene, Material, " ", nullptr));
    EXPECT_FALSE(plugin.PluginAddNode(scene, Material, "m", material));
    EXPECT_FALSE(plugin.PluginAddNode(scene, NodeKind(53), "", nullptr));
    EXPECT_FALSE(plugin.PluginAddNode(scene, Finish, "", texture));
    // This parent stands in the scene and was never staged, so it gets no child; the refusals
    // above come from a blank name, an unfit kind or a second finish.
    EXPECT_FALSE(plugin.PluginAddNode(scene, Interior, "", scene.GetModel().FindMaterial("Red")));
    EXPECT_EQ(plugin.FindTreeItem(scene, finish), finish);
    EXPECT_FALSE(plugin.FindTreeItem(scene, &scene));

    PluginParamRecord record;
    PluginMaterials::GetNodeInfo(*texture, record);
    EXPECT_EQ(record.childCount, 2);
    record.finish.phong = 0.5;
    PluginMaterials::GetNodeParam(scene, *finish, record);
    // GetNodeParam carries values from the record to the node, so the 0.5 set above arrives in the
    // finish.
    EXPECT_EQ(As<tdFinish>(*finish).values.phong, 0.5);
    EXPECT_FALSE(scene.IsModified());

    plugin.PluginCommitNodes(scene);
    plugin.PluginCommitNodes(scene);
    // "Red" is taken, so the staged " Red " is trimmed and becomes Red_1, and the next one Red_2.
    // The pigment stands before the finish although it was added later, and the second commit adds
    // nothing.
    EXPECT_EQ(Outline(scene.GetModel().GetRoot()), "Red Red_1(t(p f)) Red_2");
    EXPECT_TRUE(scene.IsModified());
}

TEST(PluginMaterials, RemovingSparesWhatIsSharedAndLeavesNoTaskThatPointsAtTheWrongItem)
{
    CTextureDoc scene;
    const TreeItemPtr shared = Texture({});
    for (const char* name : {"a", "b", "c"})
        scene.GetModel().AddTopItem(Node(Material, name, {shared}));
    scene.RemoveMaterial("c");
    scene.SetSaved();

    // Both a and b still hold this texture, so removing it for one would change the other.
    EXPECT_FALSE(PluginMaterials::PluginRemoveItem(scene, *shared));
    EXPECT_TRUE(PluginMaterials::PluginRemoveItem(scene, *scene.GetModel().FindMaterial("a")));
    EXPECT_THAT(scene.GetMaterialNames(), testing::ElementsAre("b"));
    EXPECT_FALSE(scene.GetForeman().CanUndo());
    EXPECT_TRUE(scene.IsModified());
}

TEST(PluginMaterials, ASimpleMaterialIsAModificationWithoutAStep)
{
    CTextureDoc scene;
    scene.AddSimpleMaterial("Gold");
    EXPECT_TRUE(scene.IsModified());
    EXPECT_FALSE(scene.GetForeman().CanUndo());
}

} // namespace
} // namespace zelto::test
