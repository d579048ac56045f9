/*
 * Walks at random through edits of a scene's materials and compares the stored thumbnails with a
 * small model of its own. A step changes both the scene and the model; FollowLooks then moves the
 * model's pictures along with any changed look, and ExpectOwnPictures compares the two. The model
 * holds pictures by shared pointer, so a preview that ends late reaches each look that shares it.
 * A running preview is kept as a function, which a later step may call, replace or drop.
 */
#include "MaterialEditsFixture.h"
#include "TextureEd/NodeEdits.h"
#include "materials/PlainMaterial.h"
#include "materials/tree/CTreeFabrik.h"
#include "materials/undo/CTaskGroup.h"
#include "materials/undo/ModelTasks.h"
#include "support/Dice.h"
#include "support/MemoryStreams.h"

#include <fmt/format.h>

namespace zelto::test {
namespace {

constexpr int kSteps = 50;

/// Random edits, previews that end at any moment, merges, Undo and Redo. After each step every material shows the
/// picture that was last rendered for its look, or else what it showed before.
class PictureWalk : public MaterialEditsFixture, public testing::WithParamInterface<unsigned> {
protected:
    /// The same for all looks that show it. While it is rendered, it is what the material showed before.
    using Picture = std::shared_ptr<ThumbnailPicture>;
    struct Rendered {
        TreeItemPtr material; ///< a copy
        std::string picture;
    };

    CTextureDoc& Doc() { return edits.GetDoc(); }
    CTextureModel& Model() { return Doc().GetModel(); }
    const std::vector<TreeItemPtr>& Items() { return Model().GetRoot().GetChildren(); }
    ThumbnailPicture PictureOf(const CTreeItem& item)
    {
        return ThumbnailFolder::Of(Doc()).Read(GetItemNode(item).GetName());
    }
    // Writes the children only, not the item's own node, so a new name leaves the look as it is.
    static std::string LookOf(const CTreeItem& item)
    {
        return BytesWritten([&](Stream& out) {
            for (const TreeItemPtr& part : item.GetChildren())
                CTreeFabrik::WriteSubtree(out, *part);
        });
    }

    // The counter gives each new material a red of its own, 0.001, 0.002 and so on, so no two
    // start with the same look.
    TreeItemPtr Make(const std::string& name) { return MakePlainMaterial(name, {.color = {++looks / 1e3, 0, 0}}); }
    std::string MakePictureOf(const CTreeItem& material)
    {
        // The clone keeps the look as it was when rendering began, whatever is done to the
        // material later.
        pictures.push_back({material.Clone(), fmt::format("picture {}", pictures.size())});
        return pictures.back().picture;
    }
    void Own(const TreeItemPtr& material, ThumbnailPicture picture)
    {
        own[material] = std::make_shared<ThumbnailPicture>(std::move(picture));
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
        // `own` keeps deleted materials as well, so a twin need not be in the scene any more.
        // Without a twin the copy is expected to have no picture, and a wrong one shows up in the
        // next comparison.
        const bool isOfTwin = std::ranges::any_of(
            own, [&](const auto& known) { return *known.second == present && LookOf(*known.first) == LookOf(*copy); });
        Own(copy, isOfTwin ? present : std::nullopt);
    }

    /// To one of a few colors, so that looks come again, and maybe by way of another.
    void ChangeColor()
    {
        Select();
        const CTreePosition color = Model().GetCurrentPosition()->Child(0).Child(0).Child(0);
        auto group = std::make_unique<CTaskGroup>("Color");
        // With two changes in the group, the look in between is passed over within one step and
        // must leave no trace in the pictures.
        for (int count = dice.Between(1, 2); count > 0; --count) {
            const TreeItemPtr other = MakePlainMaterial("", {.color = {0, dice.Below(3) / 2., 0}});
            const CTreeData& data = other->GetChild(0).GetChild(0).GetChild(0).GetData();
            group->AddTask(std::make_unique<CTaskChangeData>(Model(), color, data.Clone(), "Color"));
        }
        edits.AddTask(std::move(group));
    }

    /// Whatever renders is stopped.
    void BeginPreview()
    {
        const TreeItemPtr item = Select();
        const PictureKeeper keep = Doc().GetPictures().Expect(*item);
        // A new shared picture with the old content. Earlier looks keep the previous one, so the
        // result of this preview does not reach them.
        Own(item, *own[item]);
        // Replacing the function drops a preview that has not ended, so its picture never arrives.
        endPreview = [this, keep, picture = MakePictureOf(*item), rendered = own[item]] {
            *rendered = picture;
            EXPECT_TRUE(keep(picture));
        };
    }
    /// As "Render Thumbnails" does.
    void RenderAll()
    {
        endPreview = nullptr;
        for (const TreeItemPtr& item : Items()) {
            Own(item, MakePictureOf(*item));
            ThumbnailFolder::Of(Doc()).Store(GetItemNode(*item).GetName(), **own[item]);
        }
    }
    void EndPreview()
    {
        log += "end ";
        // Emptied before the call, so that a preview delivers its picture once.
        if (const auto end = std::exchange(endPreview, nullptr))
            end();
    }

    void Step()
    {
        const std::string name = dice.Pick({"Gold", "Oak", "Elm"});
        // In an empty scene only creating, merging and Undo are possible, since the other steps
        // need a material to select or name. Kinds 8 and 9 have no case and fall to Undo.
        const int kind = Items().empty() ? dice.Pick({0, 1, 8, 9}) : dice.Below(19);
        log += fmt::format("{}{} ", kind, name[0]);
        switch (kind) {
        case 0: {
            const TreeItemPtr material = Make(name);
            Own(material, dice.OneIn(2) ? ThumbnailPicture(MakePictureOf(*material)) : std::nullopt);
            edits.CreateMaterial(material, *own[material]);
            break;
        }
        case 1: {
            CTextureDoc other;
            const TreeItemPtr material = Make(name);
            // The model is keyed by the item itself, so merging has to put this same item into the
            // scene and not a copy.
            Own(material, std::nullopt);
            other.GetModel().AddTopItem(material);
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
            // Cloned before the deletion, so the copy comes back after its original has gone and
            // may find that one's picture.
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
        case 7:
        case 12: BeginPreview(); break;
        case 13: EndPreview(); break;
        case 18: RenderAll(); break;
        case 14:
        case 15:
        case 16: ChangeColor(); break;
        case 10:
        case 17: edits.Redo(); break;
        case 11:
            edits.Change([](CTextureDoc& doc) { doc.DeleteUnusedMaterials({doc.GetMaterialNames().front()}); });
            break;
        default: edits.Undo();
        }
        FollowLooks();
    }

    void FollowLooks()
    {
        for (const TreeItemPtr& item : Items()) {
            const std::string look = LookOf(*item);
            // A new item is entered with its present look, so it counts as unchanged the first
            // time.
            const std::string before = std::exchange(present.try_emplace(item, look).first->second, look);
            if (before == look)
                continue;
            // Say a material shows P with green 0 and turns to green 1. P is noted for green 0 and
            // stays on show, as green 1 has no picture yet. If a preview then gives Q, Undo brings
            // back P and Redo brings Q.
            earlier[{item, before}] = own[item];
            own[item] = earlier.try_emplace({item, look}, own[item]).first->second;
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
            EXPECT_EQ(PictureOf(*item), *own[item]) << GetItemNode(*item).GetName() << " after " << log;
    }

    void SaveAs(const std::string& name)
    {
        log += "save ";
        // Puts a foreign picture where the saved scene will keep its own. If saving left it there,
        // a material named Gold would show it.
        WriteFile(ThumbnailFolder::OfScene(home.File(name)).PathOf("Gold"), "of another scene");
        ASSERT_TRUE(session.GetFiles().SaveScene(home.File(name)));
        ExpectOwnPictures();
    }

    Dice dice{GetParam()};
    int looks = 0;
    std::string log;
    std::map<TreeItemPtr, Picture> own;
    std::map<TreeItemPtr, std::string> present;                     ///< looks
    std::map<std::pair<TreeItemPtr, std::string>, Picture> earlier; ///< by look
    std::function<void()> endPreview;
    std::vector<Rendered> pictures; ///< all
};

TEST_P(PictureWalk, EachMaterialShowsThePictureOfItsLook)
{
    preferences.Change([this](GlobalState& state) { state.ModelPath = home.Path(); });
    session.GetFiles().NewScene();
    Walk();
    SaveAs("Room.mdl");

    // Holds the picture as it was on saving and also the shared one, which a preview still running
    // may fill later.
    std::vector<std::tuple<TreeItemPtr, ThumbnailPicture, Picture>> saved;
    for (const TreeItemPtr& item : Items())
        saved.emplace_back(item->Clone(), *own[item], own[item]);
    Walk();
    if (dice.OneIn(2))
        SaveAs("Hall.mdl");
    session.GetFiles().OpenScene(home.File("Room.mdl"));
    // A preview begun before the scene was opened may end only now, and its picture must still be
    // accepted.
    EndPreview();
    for (const auto& [material, picture, whenItCame] : saved) {
        const ThumbnailPicture present = PictureOf(*material);
        // A picture rendered after saving also counts, as long as it was made for the same look.
        const bool isNewer = std::ranges::any_of(pictures, [&](const Rendered& made) {
            return made.picture == present && LookOf(*made.material) == LookOf(*material);
        });
        EXPECT_TRUE(present == picture || present == *whenItCame || isNewer)
            << GetItemNode(*material).GetName() << " has " << present.value_or("none") << " for "
            << picture.value_or("none") << " after " << log;
    }

    // Opening the scene made new items, so the model starts again from the pictures they have.
    // FollowLooks must note their looks before the next walk, or the first change of look would go
    // unnoticed.
    for (const TreeItemPtr& item : Items())
        Own(item, PictureOf(*item));
    FollowLooks();
    Walk();
    EXPECT_THAT(user.messages, testing::IsEmpty());
}

// The parameter seeds the dice, so a failing walk can be repeated by its number, from 0 to 39.
INSTANTIATE_TEST_SUITE_P(, PictureWalk, testing::Range(0u, 40u));

} // namespace
} // namespace zelto::test
