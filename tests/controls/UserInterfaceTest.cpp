/*
 * Checks how the desktop user interface asks questions and shows progress, using real windows.
 * Dialogs block their caller, so each answer is queued with InNextDialog before the call that
 * opens the dialog. Progress is tested through scopes: creating a ProgressScope announces work,
 * and its destructor ends it, which is why the braces inside the tests matter. The last tests use
 * ProgressWindow directly, for its title and its remembered position.
 */
#include "controls/user/DesktopUserInterface.h"
#include "controls/user/ProgressWindow.h"
#include "controls/user/StatusProgress.h"
#include "foundation/files/FileSelectorType.h"
#include "foundation/settings/GlobalState.h"
#include "support/TestFiles.h"
#include "support/window/FormDriver.h"

#include <QDialogButtonBox>
#include <QListWidget>
#include <QMessageBox>
#include <QProgressBar>
#include <QPushButton>

#include <gtest/gtest.h>

namespace zelto::test {
namespace {

TEST(DesktopUser, AnswersWithTheButtonThatWasPressed)
{
    DesktopUserInterface user;
    InNextDialog([](QDialog& box) { static_cast<QMessageBox&>(box).button(QMessageBox::Yes)->click(); });
    EXPECT_EQ(user.ShowMessage(MessageIcon::Question, MessageButtons::YesNo, "Go?"), MessageAnswer::Yes);
    // Closing the box without pressing a button must count as No, so that nothing is done without
    // consent.
    InNextDialog([](QDialog& box) { box.close(); });
    EXPECT_EQ(user.ShowMessage(MessageIcon::Question, MessageButtons::YesNo, "Go?"), MessageAnswer::No);

    InNextDialog([](QDialog& dialog) {
        FindEditor<QListWidget>(dialog, "paths").setCurrentRow(1);
        dialog.accept();
    });
    EXPECT_EQ(user.ChoosePath("Which?", {"/a/x.png", "/b/x.png"}), 1);
    // Nothing is chosen here, and the result must test as false rather than name a path.
    InNextDialog([](QDialog&) {});
    EXPECT_FALSE(user.ChoosePath("Which?", {"/a/x.png", "/b/x.png"}));
}

TEST(DesktopUser, ANameGetsTheExtensionOfItsKindAndIsFoundByItsStart)
{
    const TempFolder folder;
    const FileSelectorType scenes(FileKind::Scene, GlobalState());
    const auto ask = [&](const QString& typed, FileFlags flags) {
        InNextDialog([&](QDialog& dialog) {
            dialog.findChild<QLineEdit*>("fileNameEdit")->setText(typed);
            dialog.findChild<QDialogButtonBox*>()->buttons().front()->click();
        });
        return DesktopUserInterface().AskFile("Title", scenes, folder.Path(), flags);
    };
    EXPECT_EQ(ask("room", SaveDialog), folder.File("room.mdl"));
    for (const char* name : {"room.mdl", "v1.2.mdl"})
        WriteFile(folder.File(name), "");
    EXPECT_EQ(ask("room", FileMustExist), folder.File("room.mdl"));
    // The ".2" must not pass for an extension: "v1.2" still gets ".mdl" appended and so finds
    // "v1.2.mdl".
    EXPECT_EQ(ask("v1.2", FileMustExist), folder.File("v1.2.mdl"));
}

TEST(DesktopUser, TheStatusBarShowsTheNewestWork)
{
    QWidget window;
    auto* status = new StatusProgress(&window);
    window.show();
    DesktopUserInterface user;
    user.SetStatusProgress(status);
    const auto shown = [&] {
        return std::pair(status->findChild<QLabel*>()->text().toStdString(),
                         status->findChild<QProgressBar*>()->value());
    };
    {
        ProgressScope outer(user.GetProgress(), 4, "Outer");
        outer.Step();
        {
            const ProgressScope inner(user.GetProgress(), 2, "Inner");
            EXPECT_EQ(shown(), std::pair(std::string("Inner"), 0));
        }
        // One step of four gives 250, so the bar counts in thousandths. The end of the inner scope
        // has to bring back both the label and the value of the outer one.
        EXPECT_EQ(shown(), std::pair(std::string("Outer"), 250));
        EXPECT_TRUE(status->isVisible());
    }
    EXPECT_FALSE(status->isVisible());
}

TEST(DesktopUser, WorkElsewhereLeavesThePaintingToTheEventLoop)
{
    // Counts its own paint events. The status widget is a child of it, so a repaint of the status
    // shows up here.
    struct Bar : QWidget {
        void paintEvent(QPaintEvent*) override { ++paintings; }
        int paintings = 0;
    } bar;
    auto* status = new StatusProgress(&bar);
    bar.show();
    status->ShowProgress("Render", 1);
    ASSERT_TRUE(QTest::qWaitForWindowExposed(&bar));
    // The paint events from showing the window must be used up before the count is taken, or they
    // would be mistaken for the effect of the later call.
    QApplication::processEvents();
    const int before = bar.paintings;
    status->ShowProgressLater("Render", 900);
    EXPECT_EQ(bar.paintings, before);
    EXPECT_TRUE(QTest::qWaitFor([&] { return bar.paintings > before; }));
}

TEST(DesktopUser, CancelStopsWorkThatKeepsTheEventLoopToItself)
{
    DesktopUserInterface user;
    Progress& progress = user.GetProgress();
    // Plays the user's hand. The loop below never returns to the event loop, so this timer can
    // fire only while KeepAlive lets events through.
    QTimer hand;
    QObject::connect(&hand, &QTimer::timeout, [] {
        // There is no modal window until the progress window has appeared; ticks before that do
        // nothing.
        if (QWidget* window = QApplication::activeModalWidget())
            QTest::mouseClick(window->findChild<QPushButton*>(), Qt::LeftButton);
    });
    hand.start(1);
    {
        const ProgressScope work(progress, 10, "Working", "Long Work");
        // Ends the test after 60 seconds instead of hanging if the click never takes effect.
        const QDeadlineTimer limit(60000);
        while (progress.KeepAlive())
            ASSERT_FALSE(limit.hasExpired());
        // Progress reported after the cancel must not overwrite the waiting text. The window stays
        // up until the scope ends.
        progress.Set(progress.GetEntries().back().number, 5);
        const QWidget* window = QApplication::activeModalWidget();
        ASSERT_TRUE(window);
        EXPECT_EQ(window->findChild<QLabel*>()->text(), "Please wait ...");
    }
    EXPECT_FALSE(QApplication::activeModalWidget());
    // A cancel holds only for the work it stopped; the next scope starts afresh and its step
    // returns true.
    EXPECT_TRUE(ProgressScope(progress, 10, "Working", "Next Work").Step());
}

TEST(ProgressWindowTest, TellsThePercentageInItsTitle)
{
    ProgressWindow window("Work", nullptr);
    // Zero steps must not lead to a division by zero. In the last case 1500000000 * 100 would
    // overflow a 32-bit integer, yet the title has to say 75%.
    for (const auto& [done, steps, title] :
         {std::tuple{50, 200, "Work [25%]"}, {5, 0, "Work [0%]"}, {1500000000, 2000000000, "Work [75%]"}}) {
        window.SetProgress(done, steps);
        EXPECT_EQ(window.windowTitle().toStdString(), title);
    }
}

TEST(ProgressWindowTest, ReturnsToItsPlaceUnlessThatIsOffTheScreen)
{
    // Each temporary window is destroyed at the end of its statement, so the next one can learn
    // the position only from what was stored.
    ProgressWindow("Work", nullptr).move(40, 50);
    EXPECT_EQ(ProgressWindow("Work", nullptr).pos(), QPoint(40, 50));
    ProgressWindow("Work", nullptr).move(30000, 50);
    EXPECT_NE(ProgressWindow("Work", nullptr).x(), 30000);
}

} // namespace
} // namespace zelto::test
