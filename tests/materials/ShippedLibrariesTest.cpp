/*
 * Opens the libraries in the build's share folder and puts their materials through three checks:
 * the child rules, the limits of the color map page, and a rendering that must differ from the
 * others. One pass over the libraries checks the trees and queues a ball for each material;
 * rendering and comparing follow once the queue is complete.
 */
#include "Trees.h"
#include "imaging/color/ColorMap.h"
#include "materials/library/MaterialLibraries.h"
#include "support/MaterialBalls.h"
#include "support/RecordingUser.h"

namespace zelto::test {
namespace {

/// Whether the editor's Add menu could have built it.
void ExpectChildRulesKept(const CTreeItem& item, NodeKind parentKind)
{
    // The copy is emptied and refilled child by child, so AcceptsChild judges each child against
    // the siblings before it, as when a user adds them in turn.
    const TreeItemPtr rebuilt = item.Clone();
    rebuilt->ReleaseAll();
    for (const TreeItemPtr& child : item.GetChildren()) {
        EXPECT_TRUE(GetItemNode(*rebuilt).AcceptsChild(GetItemNode(*child), parentKind))
            << GetKindName(child->GetKind()) << " in " << GetKindName(item.GetKind());
        rebuilt->AddChild(child->Clone());
        ExpectChildRulesKept(*child, item.GetKind());
    }
}

/// The page of color maps fixes the outer entries at 0 and 1, and has room for 25.
void ExpectColorMapsEditable(const CTreeItem& material)
{
    material.Accept([](const CTreeItem& item) {
        const ColorMap* map = GetItemNode(item).GetColorMap();
        if (!map)
            return;
        EXPECT_EQ(map->entries.front().GetPosition(), 0);
        EXPECT_EQ(map->entries.back().GetPosition(), 1);
        EXPECT_LE(map->GetCount(), 25);
    });
}

TEST(ShippedLibraries, EveryMaterialReadsBackRendersAndLooksLikeNoOther)
{
    RecordingUser user;
    MaterialLibraries libraries(BuildFile("share/zelto/TexLibs/"), user);
    ASSERT_EQ(libraries.GetRoot().libraries.size(), 7u);
    MaterialBalls balls(24);
    std::vector<std::string> names;
    for (CTextureDoc* library : libraries.GetRoot().libraries) {
        ASSERT_TRUE(libraries.Open(*library));
        for (const CTreeItem* material : library->GetMaterialItems()) {
            // Names and balls are appended in step, so an index into the pictures is also the
            // index of the material's name.
            SCOPED_TRACE(names.emplace_back(GetItemNode(*material).GetName()));
            ExpectChildRulesKept(*material, Root);
            ExpectColorMapsEditable(*material);
            balls.Add(*material, names.back());
        }
    }

    const std::vector<MaterialBalls::Picture> pictures = balls.Render();
    // Starting below the diagonal compares each pair once and no picture with itself.
    for (size_t one = 0; one < pictures.size(); ++one)
        for (size_t other = 0; other < one; ++other)
            EXPECT_TRUE(Differ(pictures[one], pictures[other])) << names[one] << " and " << names[other];
}

} // namespace
} // namespace zelto::test
