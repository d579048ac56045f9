#include "support/window/AppDriver.h"
#include "support/window/FormDriver.h"
#include "support/window/LinkCatcher.h"

#include <QDesktopServices>
#include <QMessageBox>
#include <QTest>
#include <QTextBrowser>

#include <filesystem>
#include <gmock/gmock.h>

namespace zelto {

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct Help : testing::Test {
    test::AppDriver app;
    test::LinkCatcher browser{"file"};
    const std::string index = app.Home().File("help/index.html");
};

TEST_F(Help, TheKeyWorksInTheWindowAndInADialog)
{
    app.PressKey(Qt::Key_F1);
    app.AnswerDialog([](QDialog& dialog) { QTest::keyClick(dialog.focusWidget(), Qt::Key_F1); });
    app.Run(CommandId::Dependencies);
    EXPECT_THAT(browser.links, ElementsAre(testing::StartsWith(app.Home().File("help/")), index));
}

TEST_F(Help, TheFocusedWidgetNamesTheTopic)
{
    app.Create(CommandId::CreateTorus);
    test::FindEditor(app.Frame(), "inner").setFocus();
    app.PressKey(Qt::Key_F1);
    app.AnswerDialog([](QDialog& dialog) { QTest::keyClick(dialog.focusWidget(), Qt::Key_F1); });
    app.Run(CommandId::RenderOptions);
    app.AnswerDialog([](QDialog& dialog) { QTest::keyClick(dialog.focusWidget(), Qt::Key_F1); });
    app.Run(CommandId::EditLayers);
    EXPECT_THAT(browser.links, ElementsAre(testing::EndsWith("#torus"), testing::EndsWith("rendering.html#options"),
                                           testing::EndsWith("structure.html#layers")));
}

TEST_F(Help, AHelpFileOfTheUsersChoiceStandsForThePages)
{
    test::WriteFile(app.Home().File("Mine.html"), "<h1>Mine</h1>");
    app.ChangeOptions([](GlobalState& options) { options.HelpFile = "Mine.html"; });
    app.Restart();
    app.Run(CommandId::Help);
    EXPECT_THAT(browser.links, ElementsAre(testing::StartsWith(app.Home().File("Mine.html"))));
}

TEST_F(Help, AMissingPageIsToldOnce)
{
    std::filesystem::remove_all(app.Home().File("help"));
    app.AnswerDialog([&](QDialog& dialog) {
        EXPECT_THAT(static_cast<QMessageBox&>(dialog).text().toStdString(), HasSubstr(app.Home().File("help/")));
        QTest::keyClick(&dialog, Qt::Key_F1);
    });
    app.Run(CommandId::Help);
    EXPECT_THAT(browser.links, ElementsAre());
}

TEST(HelpViewer, StandsInForABrowserAndFollowsLinks)
{
    test::AppDriver app;
    QObject noBrowser;
    QDesktopServices::setUrlHandler("file", &noBrowser, "CannotOpen");
    app.Run(CommandId::Help);
    QDesktopServices::unsetUrlHandler("file");
    auto* viewer = app.Frame().findChild<QTextBrowser*>();
    ASSERT_TRUE(viewer);
    viewer->setSource(QUrl("tutorial.html"));
    QTest::keyClick(viewer, Qt::Key_Tab); // to the first link
    QTest::keyClick(viewer, Qt::Key_Return);
    EXPECT_EQ(viewer->source().fileName().toStdString(), "index.html");
    viewer->window()->close();
}

TEST(HelpViewer, OpensFromTheAboutBoxToo)
{
    test::AppDriver app;
    QObject noBrowser;
    QDesktopServices::setUrlHandler("file", &noBrowser, "CannotOpen");
    app.AnswerDialog([](QDialog& about) {
        QTest::keyClick(&test::FindEditor(about, "link"), Qt::Key_Return);
        EXPECT_TRUE(about.findChild<QTextBrowser*>());
    });
    app.Run(CommandId::About);
    QDesktopServices::unsetUrlHandler("file");
    EXPECT_THAT(app.TakeMessages(), ElementsAre());
}

} // namespace
} // namespace zelto
