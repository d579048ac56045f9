#include "shell/help/HelpPages.h"
#include "support/AppDriver.h"

#include <QDesktopServices>
#include <QMessageBox>
#include <QTest>
#include <QUrl>

#include <filesystem>
#include <gmock/gmock.h>

namespace zelto {

/// Stands in for the user's browser.
class Browser : public QObject {
    Q_OBJECT

public:
    Browser() { QDesktopServices::setUrlHandler("file", this, "Open"); }
    ~Browser() override { QDesktopServices::unsetUrlHandler("file"); }

    Q_INVOKABLE void Open(const QUrl& page) { pages.push_back(page.toLocalFile().toStdString()); }

    std::vector<std::string> pages;
};

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct Help : testing::Test {
    test::AppDriver app;
    Browser browser;
    const std::string index = app.Home().File("help/index.html");
};

TEST_F(Help, TheKeyWorksInTheWindowAndInADialog)
{
    app.PressKey(Qt::Key_F1);
    app.AnswerDialog([](QDialog& dialog) { QTest::keyClick(dialog.focusWidget(), Qt::Key_F1); });
    app.Run(CommandId::WindowLayout);
    EXPECT_THAT(browser.pages, ElementsAre(index, index));
}

TEST_F(Help, ATopicHasItsOwnPageOnceThereIsOne)
{
    HelpPages help(app.Frame(), app.Home().Path(), app.Services().commandList);
    help.Show(HelpPages::Topic::Panes);
    test::WriteFile(app.Home().File("help/38.html"), "Panes");
    help.Show(HelpPages::Topic::Panes);
    EXPECT_THAT(browser.pages, ElementsAre(index, app.Home().File("help/38.html")));
}

TEST_F(Help, AMissingPageIsToldOnce)
{
    std::filesystem::remove(index);
    app.AnswerDialog([&](QDialog& dialog) {
        EXPECT_THAT(static_cast<QMessageBox&>(dialog).text().toStdString(), HasSubstr(index));
        QTest::keyClick(&dialog, Qt::Key_F1);
    });
    app.Run(CommandId::Help);
    EXPECT_THAT(browser.pages, ElementsAre());
}

} // namespace
} // namespace zelto

#include "HelpTest.moc"
