#include "MaterialEditsFixture.h"
#include "TextureEd/NodeEdits.h"
#include "materials/PlainMaterial.h"
#include "support/Dice.h"

#include <fmt/format.h>

namespace zelto::test {
namespace {

constexpr int kSteps = 40;

/// Random edits, merges, Undo and Redo, after each of which every material has its own picture.
class PictureWalk : public MaterialEditsFixture, public testing::WithParamInterface<unsigned> {
protected:
    using Pictures = std::vector<std::pair<TreeItemPtr, ThumbnailPicture>>;

    CTextureDoc& Doc() { return edits.GetDoc(); }
    CTextureModel& Model() { return Doc().GetModel(); }
    const std::vector<TreeItemPtr>& Items() { return Model().GetRoot().GetChildren(); }
    ThumbnailPicture PictureOf(const CTreeItem& item)
    {
        return ThumbnailFolder::Of(Doc()).Read(GetItemNode(item).GetName());
    }

    TreeItemPtr Make(const std::string& name) { return MakePlainMaterial(name, {.color = {++looks / 1e6, 0, 0}}); }
    std::string MakePictureOf(const CTreeItem& material)
    {
        pictures.emplace_back(material.Clone(), fmt::format("picture {}", pictures.size()));
        return *pictures.back().second;
    }

    TreeItemPtr Select()
    {
        const int index = dice.Below(std::ssize(Items()));
        Model().SetCurrentPosition(CTreePosition(index));
        return Items()[index];
    }

    /// It may have the picture of a deleted one that looks the same.
    void Paste(const TreeItemPtr& copy)
    {
        NodeEdits(edits).PasteAsTopLevel(copy);
        const ThumbnailPicture present = PictureOf(*copy);
        const bool isOfTwin = std::ranges::any_of(
            own, [&](const auto& known) { return known.second == present && known.first->Equals(*copy); });
        own[copy] = isOfTwin ? present : std::nullopt;
    }

    void Step()
    {
        const std::string name = dice.Pick({"Gold", "Oak", "Elm"});
        const int kind = Items().empty() ? dice.Pick({0, 1, 8, 9}) : dice.Below(12);
        log += fmt::format("{}{} ", kind, name[0]);
        switch (kind) {
        case 0: {
            const TreeItemPtr material = Make(name);
            own[material] = dice.OneIn(2) ? ThumbnailPicture(MakePictureOf(*material)) : std::nullopt;
            edits.CreateMaterial(material, own[material]);
            break;
        }
        case 1: {
            CTextureDoc other;
            other.GetModel().AddTopItem(Make(name));
            edits.Change([&](CTextureDoc& doc) {
                doc.MergeMaterials(other, {});
                doc.GetForeman().SetModified();
            });
            break;
        }
        case 2:
            Select();
            edits.DeleteItem(*Model().GetCurrentPosition());
            break;
        case 3: {
            const TreeItemPtr copy = Select()->Clone();
            edits.DeleteItem(*Model().GetCurrentPosition());
            Paste(copy);
            break;
        }
        case 4: Paste(Select()->Clone()); break;
        case 5:
        case 6:
            Select();
            if (!Model().IsNameUsed(name))
                NodeEdits(edits).ChangeProperties(name, false);
            break;
        case 7: {
            const TreeItemPtr item = Select();
            own[item] = MakePictureOf(*item);
            WriteFile(ThumbnailFolder::Of(Doc()).PathOf(GetItemNode(*item).GetName()), *own[item]);
            break;
        }
        case 10: edits.Redo(); break;
        case 11:
            edits.Change([](CTextureDoc& doc) { doc.DeleteUnusedMaterials({doc.GetMaterialNames().front()}); });
            break;
        default: edits.Undo();
        }
    }

    void Walk()
    {
        for (int i = 0; i < kSteps && !HasFailure(); ++i) {
            Step();
            ExpectOwnPictures();
        }
    }

    void ExpectOwnPictures()
    {
        for (const TreeItemPtr& item : Items())
            EXPECT_EQ(PictureOf(*item), own[item]) << GetItemNode(*item).GetName() << " after " << log;
    }

    void SaveAs(const std::string& name)
    {
        log += "save ";
        WriteFile(ThumbnailFolder::OfScene(home.File(name)).PathOf("Gold"), "of another scene");
        ASSERT_TRUE(session.GetFiles().SaveScene(home.File(name)));
        ExpectOwnPictures();
    }

    Dice dice{GetParam()};
    int looks = 0;
    std::string log;
    std::map<TreeItemPtr, ThumbnailPicture> own;
    Pictures pictures; ///< All that were made, each with a copy of its material.
};

TEST_P(PictureWalk, EachMaterialKeepsItsPicture)
{
    preferences.Change([this](GlobalState& state) { state.ModelPath = home.Path(); });
    session.GetFiles().NewScene();
    Walk();
    SaveAs("Room.mdl");

    Pictures saved;
    for (const TreeItemPtr& item : Items())
        saved.emplace_back(item->Clone(), own[item]);
    Walk();
    if (dice.OneIn(2))
        SaveAs("Hall.mdl");
    session.GetFiles().OpenScene(home.File("Room.mdl"));
    for (const auto& [material, picture] : saved) {
        const ThumbnailPicture present = PictureOf(*material);
        const std::string& name = GetItemNode(*material).GetName();
        const bool isNewer = std::ranges::any_of(pictures, [&](const auto& made) {
            GetItemNode(*made.first).SetName(name);
            return made.second == present && made.first->Equals(*material);
        });
        EXPECT_TRUE(present == picture || isNewer) << name << " after " << log;
    }
    EXPECT_THAT(user.messages, testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(, PictureWalk, testing::Range(0u, 40u));

} // namespace
} // namespace zelto::test
