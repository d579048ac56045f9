// From a shipped library to the rendered scene, with previews by the real POV-Ray.

#include "TextureEd/CDlgTextureEditor.h"
#include "controls/widgets/CCtrlBitmapDisplay.h"
#include "foundation/text/QtText.h"
#include "materials/Trees.h"
#include "materials/library/LibraryFile.h"
#include "materials/library/Thumbnails.h"
#include "materials/nodes/structure/TextNodes.h"
#include "support/window/AppDriver.h"
#include "support/window/MaterialEditorDriver.h"

#include <QFile>

namespace zelto::test {

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class Libraries : public testing::Test {
protected:
    Libraries()
    {
        app.Run(CommandId::MaterialEditor);
        ShowActive(Editor());
    }

    CDlgTextureEditor& Editor() { return app.Frame().GetView().GetMaterialCommands().GetEditor(); }
    CTextureDoc& Scene() { return *AsTextureDoc(app.Document().GetMaterials()); }
    QTreeWidget& Tree() { return FindEditor<QTreeWidget>(Editor(), "materials"); }
    bool Run(CommandId command) { return Editor().GetCommands().Execute(command); }
    std::string ThumbnailOf(std::string_view material) { return ThumbnailFolder::Of(Scene()).PathOf(material); }

    std::string SelectFirstWood()
    {
        ShowLibrary(Editor(), "Woods");
        Tree().setCurrentItem(Tree().topLevelItem(0));
        return Tree().currentItem()->text(0).toStdString();
    }

    void Rename(const QString& name)
    {
        app.AnswerDialog([&](QDialog& dialog) { Enter(dialog, "name", name); });
        Run(CommandId::MaterialRename);
    }

    bool ShowsThumbnailOf(std::string_view material)
    {
        auto& viewer = FindEditor<CCtrlBitmapDisplay>(Editor(), "thumbnail");
        const QImage shown = viewer.grab(viewer.contentsRect()).toImage();
        const QImage stored(ToQString(ThumbnailOf(material)));
        if (shown.size() != stored.size())
            return false;
        for (int y = 0; y < shown.height(); ++y)
            for (int x = 0; x < shown.width(); ++x)
                if (shown.pixel(x, y) != stored.pixel(x, y))
                    return false;
        return true;
    }

    AppDriver app;
    const std::string woods = app.Home().File("TexLibs/Woods.ztx");
};

TEST_F(Libraries, AWoodBecomesTheScenesOwnWithItsPictureAndIsTakenBack)
{
    Object& floor = app.Create(CommandId::CreatePlane);
    const std::string library = ReadFile(woods), wood = SelectFirstWood();
    Click(Editor(), "assign");
    EXPECT_THAT(Scene().GetMaterialNames(), ElementsAre(wood));
    EXPECT_EQ(floor.GetOwnTextureName(), wood);

    QFile::remove(ToQString(ThumbnailOf(wood)));
    QTest::keyClick(&Tree(), Qt::Key_F9);
    ASSERT_TRUE(WaitUntil([&] { return ShowsThumbnailOf(wood); }));

    app.AnswerFile(app.Home().File("Room.mdl"));
    ASSERT_TRUE(app.Run(CommandId::FileSaveAs));
    const auto has = [&](const std::string& name) {
        return QFile::exists(ToQString(app.Home().File("Thumbnails/Room.thn/" + name + ".png")));
    };
    EXPECT_TRUE(has(wood));
    Rename("Parquet");
    EXPECT_TRUE(has("Parquet") && !has(wood));

    Run(CommandId::MaterialUndo);
    EXPECT_TRUE(has(wood));
    Run(CommandId::MaterialUndo);
    EXPECT_THAT(Scene().GetMaterialNames(), IsEmpty());
    EXPECT_EQ(floor.GetOwnTextureName(), "");
    EXPECT_EQ(ReadFile(woods), library);
}

TEST_F(Libraries, ALibrarysCommandsLeaveTheSceneAloneAndQuittingAsksForIt)
{
    Object& ball = app.Create(CommandId::CreateSphere);
    const std::string wood = SelectFirstWood();
    Click(Editor(), "assign");
    app.AnswerFile(app.Home().File("Room.mdl"));
    ASSERT_TRUE(app.Run(CommandId::FileSaveAs));

    SelectFirstWood();
    EXPECT_FALSE(IsEnabled(Editor(), "clear") || IsEnabled(Editor(), "usedBy"));
    Rename("Mine");
    Run(CommandId::MaterialUndo);
    Run(CommandId::MaterialDelete);
    EXPECT_EQ(ball.GetOwnTextureName(), wood);
    EXPECT_THAT(Scene().GetMaterialNames(), ElementsAre(wood));
    EXPECT_FALSE(app.Document().IsModified());

    app.AnswerMessage(MessageAnswer::Cancel);
    EXPECT_FALSE(app.Frame().close());
    EXPECT_TRUE(LoadTextureLibrary(woods)->FindMaterial(wood));
    app.AnswerMessage(MessageAnswer::Yes);
    app.Restart();
    EXPECT_FALSE(LoadTextureLibrary(woods)->FindMaterial(wood));
    EXPECT_EQ(app.TakeMessages().size(), 2u);
}

TEST_F(Libraries, ADamagedOneIsToldAndTriedAgain)
{
    const std::string whole = ReadFile(woods);
    WriteFile(woods, whole.substr(0, whole.size() / 2));
    ShowLibrary(Editor(), "Woods");
    EXPECT_THAT(app.TakeMessages(), ElementsAre("Error loading " + woods));
    EXPECT_EQ(Tree().topLevelItemCount(), 0);
    WriteFile(woods, whole);
    ShowLibrary(Editor(), "Woods");
    EXPECT_GT(Tree().topLevelItemCount(), 0);
}

TEST_F(Libraries, WhatIsExportedCanBeMergedIntoTheScene)
{
    const std::string wood = SelectFirstWood();
    app.AnswerFile(app.Home().File("Own.ztx"));
    app.AnswerDialog([](QDialog& dialog) {
        FindEditor<QListWidget>(dialog, "materials").setCurrentRow(0);
        Click(dialog, "export");
    });
    Run(CommandId::MaterialExport);

    app.AnswerFile(app.Home().File("Own.ztx"));
    app.AnswerMessage(MessageAnswer::Ok);
    Run(CommandId::MaterialImportMerge);
    EXPECT_THAT(app.TakeMessages(), ElementsAre(HasSubstr("'merge'")));
    EXPECT_THAT(Scene().GetMaterialNames(), ElementsAre(wood));
    EXPECT_EQ(Tree().topLevelItemCount(), 1);
    EXPECT_TRUE(app.Document().IsModified());
}

TEST_F(Libraries, AMistakeInAPreviewIsToldAndARunGoesOnPastIt)
{
    const TreeItemPtr code = Node(DirectCode);
    As<TextNode>(*code).text = "texture { nonsense }";
    Scene().GetModel().AddTopItem(Node(Material, "Bad", {code}));
    Scene().GetModel().AddTopItem(MakePlainMaterial("Good", {}));
    ClickPart(Editor(), "Bad");
    Click(Editor(), "preview");
    std::vector<std::string> told;
    ASSERT_TRUE(WaitUntil([&] { return !told.empty() || !(told = app.TakeMessages()).empty(); }));
    EXPECT_THAT(told, ElementsAre(HasSubstr("nonsense")));

    app.AnswerDialog([](QDialog& dialog) {
        Click(dialog, "start");
        EXPECT_TRUE(WaitUntil([&] { return !dialog.isVisible(); }));
    });
    Run(CommandId::MaterialRenderThumbnails);
    EXPECT_THAT(app.TakeMessages(), ElementsAre(HasSubstr("for: Bad")));
    EXPECT_TRUE(ShowsThumbnailOf("Good"));
}

TEST_F(Libraries, CreateMakesAnEmptyTextureOfTheChosenKind)
{
    app.AnswerDialog([](QDialog& dialog) {
        Click(dialog, "kind3");
        Click(dialog, "interior");
        dialog.accept();
    });
    Run(CommandId::MaterialCreate);
    EXPECT_TRUE(Scene().GetModel().GetRoot().GetChild(0).Equals(
        *Node(Material, "Material1",
              {Node(LayeredTexture, "", {Node(StandardTexture), Node(StandardTexture)}), Node(Interior)})));
}

} // namespace

} // namespace zelto::test
