#include "MaterialEditsFixture.h"
#include "foundation/files/Stream.h"
#include "materials/PlainMaterial.h"
#include "materials/PluginMaterials.h"
#include "materials/library/LibraryFile.h"
#include "materials/library/MaterialLibraries.h"
#include "materials/nodes/PluginParamRecord.h"
#include "materials/undo/ModelTasks.h"
#include "model/file/SceneFile.h"

#include <filesystem>
#include <functional>
#include <utility>

namespace zelto::test {
namespace {

/// "Room.mdl" has a material "Gold", whose picture is "gold".
class SavedPictures : public MaterialEditsFixture {
protected:
    void SetUp() override
    {
        preferences.Change([this](GlobalState& state) { state.ModelPath = state.TextureLibraryPath = home.Path(); });
        session.GetFiles().NewScene();
        edits.CreateMaterial(MakePlainMaterial("Gold", {}), "gold");
        Save("Room.mdl");
    }

    void Save(const std::string& name) { ASSERT_TRUE(session.GetFiles().SaveScene(home.File(name))); }
    std::string PictureIn(const std::string& scene)
    {
        return ThumbnailFolder::OfScene(home.File(scene)).Read("Gold").value_or("none");
    }

    PictureKeeper ExpectGold()
    {
        CTextureDoc& doc = edits.GetDoc();
        return doc.GetPictures().Expect(*doc.GetModel().FindMaterial("Gold"));
    }

    void ChangeAndPreview()
    {
        CTextureModel& model = edits.GetDoc().GetModel();
        const CTreePosition color = CTreePosition(0).Child(0).Child(0).Child(0);
        const TreeItemPtr red = MakePlainMaterial("Gold", {.color = {1, 0, 0}});
        const CTreeItem& redColor = red->GetChild(0).GetChild(0).GetChild(0);
        edits.AddTask(std::make_unique<CTaskChangeData>(model, color, redColor.GetData().Clone(), "Color"));
        EXPECT_TRUE(ExpectGold()("red"));
    }

    void ChangeByPlugin()
    {
        CTextureDoc& doc = edits.GetDoc();
        const CTreeItem& color = doc.GetModel().FindMaterial("Gold")->GetChild(0).GetChild(0).GetChild(0);
        PluginParamRecord record;
        PluginMaterials::GetNodeInfo(color, record);
        record.color.green = 1;
        PluginMaterials::GetNodeParam(doc, color, record);
        EXPECT_TRUE(ExpectGold()("green"));
    }
};

TEST_F(SavedPictures, ComeBackWithUndoAndThoseOfTheChangeWithRedo)
{
    session.CreateNewObject(ObjectType::Sphere);
    edits.CreateMaterial(MakePlainMaterial("Silver", {}), "silver");
    for (const char* before : {"gold", "none"}) {
        ChangeAndPreview();
        for (int time = 0; time < 2; ++time) {
            edits.Undo();
            EXPECT_EQ(PictureIn("Room.mdl"), before);
            edits.Redo();
            EXPECT_EQ(PictureIn("Room.mdl"), "red");
        }
        edits.Undo();
        ThumbnailFolder::Of(edits.GetDoc()).Take("Gold");
    }
    ChangeByPlugin();
    ChangeAndPreview();
    edits.Undo();
    EXPECT_EQ(PictureIn("Room.mdl"), "green");

    CTextureModel metals;
    metals.AddTopItem(MakePlainMaterial("Gold", {}));
    ASSERT_TRUE(WriteTextureLibrary(home.File("Metals.ztx"), metals));
    const auto pictures = ThumbnailFolder::OfLibrary(home.File("Metals.ztx"));
    WriteFile(pictures.PathOf("Gold"), "gold");
    CTextureDoc* library = edits.GetLibraries().Find(home.File("Metals.ztx"));
    ASSERT_TRUE(library && edits.GetLibraries().Open(*library));
    edits.SelectDocument(library);
    ChangeAndPreview();
    edits.Undo();
    EXPECT_EQ(pictures.Read("Gold"), "gold");
}

TEST_F(SavedPictures, GiveWayToWhatIsRenderedForTheSavedLook)
{
    session.CreateNewObject(ObjectType::Sphere);
    ChangeAndPreview();
    edits.Undo();
    ExpectGold()("newer");
    session.GetFiles().OpenScene(home.File("Room.mdl"));
    EXPECT_EQ(PictureIn("Room.mdl"), "newer");

    const PictureKeeper keep = ExpectGold();
    ChangeAndPreview();
    keep("late");
    EXPECT_EQ(PictureIn("Room.mdl"), "red");
    session.GetFiles().NewScene();
    EXPECT_EQ(PictureIn("Room.mdl"), "late");
}

TEST_F(SavedPictures, StayWhenTheSceneIsSavedFromADamagedFileOrACopy)
{
    session.CreateNewObject(ObjectType::Sphere);
    Save("Room.mdl");
    std::filesystem::copy_file(home.File("Room.mdl"), home.File("Copy.mdl"));
    std::filesystem::resize_file(home.File("Room.mdl"), std::filesystem::file_size(home.File("Room.mdl")) - 10);
    EXPECT_EQ(session.GetFiles().OpenScene(home.File("Room.mdl")), OpenResult::Damaged);
    edits.CreateMaterial(MakePlainMaterial("Oak", {}), "oak");
    Save("Room.mdl");
    EXPECT_EQ(PictureIn("Room.mdl"), "gold");

    session.GetFiles().OpenScene(home.File("Copy.mdl"));
    Save("Room.mdl");
    EXPECT_EQ(PictureIn("Room.mdl"), "gold");
}

TEST_F(SavedPictures, ComeBackWhenTheSceneIsClosed)
{
    const std::function<void()> changes[] = {
        [&] { ChangeAndPreview(); },
        [&] { // another material takes the name of a deleted one
            edits.DeleteUnusedMaterials();
            edits.CreateMaterial(MakePlainMaterial("Gold", {}), {});
            ChangeAndPreview();
        },
        [&] { ChangeByPlugin(); },
        [&] { // another comes with a merged scene
            edits.DeleteUnusedMaterials();
            CZeltoDoc other(session.GetContext());
            other.GetMaterials()->AddSimpleMaterial("Gold");
            Stream stream;
            stream.SetFileName(home.File("Other.mdl"));
            SaveScene(stream, other, {});
            session.GetFiles().MergeScene(home.File("Other.mdl"));
        },
        [&] { // their folder lies elsewhere
            std::filesystem::remove_all(home.File("elsewhere"));
            std::filesystem::rename(home.File("Thumbnails"), home.File("elsewhere"));
            std::filesystem::create_directory_symlink("elsewhere", home.File("Thumbnails"));
            ChangeAndPreview();
        },
        [&] { // the scene has got another name, but there is no place for its pictures
            ChangeAndPreview();
            WriteFile(home.File("full/Thumbnails"), "");
            Save("full/Room.mdl");
            EXPECT_EQ(std::exchange(user.messages, {}).size(), 1u);
        },
    };
    for (const char* saved : {"gold", "none"}) {
        for (const auto& change : changes) {
            session.GetFiles().OpenScene(home.File("Room.mdl"));
            change();
            session.GetFiles().NewScene();
            EXPECT_EQ(PictureIn("Room.mdl"), saved) << &change - changes;
        }
        ThumbnailFolder::OfScene(home.File("Room.mdl")).Take("Gold");
    }
    EXPECT_THAT(user.messages, testing::IsEmpty());
}

} // namespace
} // namespace zelto::test
