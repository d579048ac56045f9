#include "controls/lists/CNewListCtrl.h"
#include "controls/lists/CObjectTree.h"
#include "controls/user/DesktopUserInterface.h"
#include "controls/widgets/CCreditStatic.h"
#include "controls/widgets/CHyperLink.h"
#include "foundation/files/FileSelector.h"
#include "imaging/CPixelBitmap.h"
#include "model/file/ScenePreview.h"
#include "shell/help/Banner.h"
#include "shell/help/CDlgCredits.h"
#include "shell/help/CDlgPluginList.h"
#include "support/window/AppDriver.h"
#include "support/window/FormDriver.h"
#include "support/window/LinkCatcher.h"

#include <QFileDialog>

#include <gmock/gmock.h>

namespace zelto::test {
namespace {

using testing::ElementsAre;

struct Information : testing::Test {
    AppDriver app;
};

TEST_F(Information, TheAboutBoxLeadsToTheHelpAndTheMenuToTheWebSite)
{
    LinkCatcher files("file"), web("https");
    app.AnswerDialog([](QDialog& dialog) {
        EXPECT_EQ(dialog.size(), QSize(468, 281));
        EXPECT_EQ(TextOf(dialog, "build"), "Build 9330");
        QTest::keyClick(&FindEditor(dialog, "link"), Qt::Key_Return);
        EXPECT_TRUE(dialog.isVisible());
        Click(dialog, "close");
        EXPECT_EQ(dialog.result(), QDialog::Accepted);
    });
    app.Run(CommandId::About);
    app.Run(CommandId::OpenWebPage);
    EXPECT_THAT(files.links, ElementsAre(app.Home().File("help/index.html")));
    EXPECT_THAT(web.links, ElementsAre("https://www.povray.org"));
}

TEST(Banner, HasTheSizeOfItsPicture)
{
    EXPECT_EQ(Banner("splash", {9, 9}).size(), QSize(472, 206));
    EXPECT_EQ(Banner("about", {9, 9}).size(), QSize(468, 281));
    EXPECT_EQ(Banner("missing", {9, 9}).grab().size(), QSize(9, 9));
}

TEST(Credits, TheLastLineOfTextRisesIntoView)
{
    CDlgCredits credits(nullptr);
    auto& pane = FindEditor<CCreditStatic>(credits, "credits");
    while (pane.IsScrolling())
        pane.Step();
    const QImage picture = pane.grab().toImage();
    int lowest = 0;
    for (int y = 0; y < picture.height(); ++y)
        for (int x = 0; x < picture.width(); ++x)
            lowest = qGray(picture.pixel(x, y)) > 100 ? y : lowest;
    EXPECT_NEAR(lowest, picture.height() - 4 * 14 - 7, 7);
}

TEST(PluginList, ShowsALineForEachFactAndInterface)
{
    const PluginCredits plugin{
        .fileName = "/a/gear.so", .name = "%2 Gears", .description = "Teeth", .contact = "me", .site = "here"};
    const CDlgPluginList dialog({{plugin, {"\tObject"}}, {}}, nullptr);
    const auto& list = FindEditor<CObjectTree>(dialog, "plugins");
    ASSERT_EQ(list.count(), 2);
    EXPECT_EQ(list.item(0)->text().toStdString(),
              "%2 Gears  (in gear.so)\nContact me  here\nTeeth\nInterfaces : \n\tObject");
}

TEST_F(Information, DependenciesListEachFileOnceAndMarkTheMissing)
{
    WriteFile(app.Home().File("hill.png"), "");
    app.Services().context.files.GetType(FileKind::HeightField)->searchPath = app.Home().Path();
    for (const char* file : {"hill.png", "lost.png", "hill.png"}) {
        Object* field = app.Document().AddTail(app.Document().MakeObject(ObjectType::HeightField));
        static_cast<HeightField*>(field)->SetImageFile(file);
    }
    app.AnswerDialog([&](QDialog& dialog) {
        const auto& list = FindEditor<CNewListCtrl>(dialog, "files");
        ASSERT_EQ(list.GetItemCount(), 2);
        EXPECT_EQ(list.GetItemText(0, 1).toStdString(),
                  app.Services().context.files.GetTypeName(FileKind::HeightField));
        EXPECT_EQ(list.GetItemText(0, 2).toStdString(), app.Home().File("hill.png"));
        EXPECT_EQ(list.GetItemText(1, 2), "Missing");
    });
    app.Run(CommandId::Dependencies);
}

TEST_F(Information, TheOpenDialogShowsThePictureOfTheSceneUnderItsCursor)
{
    app.ChangeOptions([](GlobalState& state) { state.MDLSaveThumbnails = true; });
    app.Create(CommandId::CreateCamera);
    const std::string scene = app.Home().File("a.mdl"), foreign = app.Home().File("b.mdl");
    app.Editor().GetFiles().SaveScene(scene);
    WriteFile(foreign, "no scene");

    DesktopUserInterface desktop;
    desktop.SetScenePreviewReader(ReadScenePreview);
    const FileSelectorType& scenes = *app.Services().context.files.GetType(FileKind::Scene);
    app.AnswerDialog([&](QDialog& dialog) {
        for (const std::string& path : {scene, foreign}) {
            emit static_cast<QFileDialog&>(dialog).currentChanged(QString::fromStdString(path));
            EXPECT_EQ(FindEditor<FilePreview>(dialog, "preview").HasPicture(), path == scene);
        }
        emit FindEditor<QLineEdit>(dialog, "fileNameEdit").textEdited(QString::fromStdString(scene));
        EXPECT_TRUE(FindEditor<FilePreview>(dialog, "preview").HasPicture());
    });
    desktop.AskFile("Open", scenes, app.Home().Path(), FileMustExist);
    app.AnswerDialog([](QDialog& dialog) { EXPECT_EQ(dialog.findChild<FilePreview*>(), nullptr); });
    desktop.AskFile("Save", scenes, app.Home().Path(), SaveDialog);
}

} // namespace
} // namespace zelto::test
