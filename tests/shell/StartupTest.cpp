/*
 * Tests what happens between the command line and the first window, partly by calling the classes
 * directly and partly by running the built ZeltoWin as a process of its own. That process is
 * judged from outside, by exit status, output, pictures and the log Zelto.ERR. The log and home
 * folder below XDG_DATA_HOME and the lock in the runtime folder are shared with the test process,
 * so a test that changes them has to put them back.
 */
#include "foundation/UserInterface.h"
#include "shell/ProgramServices.h"
#include "shell/app/CSplashWnd.h"
#include "shell/app/CZeltoCommandLineInfo.h"
#include "shell/app/Platform.h"
#include "shell/app/SingleInstance.h"
#include "support/TestFiles.h"

#include <QDialog>
#include <QDir>
#include <QImage>
#include <QLocalSocket>
#include <QProcess>
#include <QSignalSpy>
#include <QStandardPaths>
#include <QTest>
#include <QTimer>
#include <csignal>
#include <filesystem>

#include <gmock/gmock.h>

namespace zelto {
namespace {

using testing::HasSubstr;

constexpr int kPatienceMs = 200'000;

// Runs the program to its end within the constructor. The status stays -1 when it does not start,
// takes too long or crashes, so a comparison with 0 or 1 fails in these cases too.
struct ProgramRun {
    explicit ProgramRun(const QStringList& arguments)
    {
        QProcess program;
        program.start(QString::fromStdString(test::BuildFile("ZeltoWin")), arguments);
        if (program.waitForFinished(kPatienceMs) && program.exitStatus() == QProcess::NormalExit)
            status = program.exitCode();
        output = program.readAllStandardOutput().toStdString();
        errors = program.readAllStandardError().toStdString();
    }

    int status = -1;
    std::string output;
    std::string errors;
};

TEST(CommandLine, TellsSwitchesFromTheScene)
{
    // Case and a leading mark do not matter for a switch, while /scenes/log.mdl is a scene in
    // spite of its slash. LOG is the value of --pictures here, not a switch.
    const auto info = CZeltoCommandLineInfo::Parse({"/StartLog", "/scenes/log.mdl", "pluglog", "--pictures", "LOG"});
    EXPECT_TRUE(info.errorLog && info.startLog && info.pluginLog);
    EXPECT_EQ(info.scene, "/scenes/log.mdl");
    EXPECT_EQ(info.picturesFolder, "LOG");
    EXPECT_EQ(info.error, "");
    EXPECT_FALSE(CZeltoCommandLineInfo::Parse({"-log"}).startLog);
    const auto trace = CZeltoCommandLineInfo::Parse({"--tracelog"});
    EXPECT_TRUE(trace.errorLog && trace.traceLog);
    EXPECT_NE(CZeltoCommandLineInfo::Parse({"--pictures"}).error, "");
    EXPECT_NE(CZeltoCommandLineInfo::Parse({"--fast"}).error, "");
}

TEST(Platform, IsNamedAndAcceptedOrRefused)
{
    using enum PlatformId;
    // The version counts beside the system: Windows NT is refused at 3.51 and accepted at 4.0. An
    // unknown system is refused, and its number appears in the text.
    const std::tuple<PlatformId, int, int, const char*, bool> cases[] = {
        {Linux, 6, 1, "Linux 6.1", true},
        {Win32s, 3, 1, "Win32s on Windows 3.1", false},
        {WindowsNT, 3, 51, "Windows NT 3.51", false},
        {WindowsNT, 4, 0, "Windows NT 4.0", true},
        {WindowsNT, 5, 1, "Windows XP", true},
        {PlatformId{7}, 1, 0, "Unrecognized OS [ID7] ", false},
    };
    for (const auto& [id, major, minor, name, accepted] : cases) {
        EXPECT_EQ(ClassifyPlatform(id, major, minor).name, name);
        EXPECT_EQ(ClassifyPlatform(id, major, minor).accepted, accepted) << name;
    }
}

TEST(SplashWindow, GivesWayToWhateverDialogOpens)
{
    CSplashWnd splash;
    EXPECT_TRUE(splash.isVisible());
    QDialog question;
    question.open();
    splash.SetSplashStatus("Loading ...");
    EXPECT_FALSE(splash.isVisible());
}

TEST(ProgramServices, PathsFollowAHomeFolderThatIsGone)
{
    UserInterface user;
    {
        // Declared before the services, so that the folder is still there when they are destroyed.
        // The preferences outlive both: the next services object reads /exports/ again, but has
        // its other paths in the new home.
        const test::TempHome old;
        ProgramServices services(old.Path(), "", user);
        services.preferences.Change([](GlobalState& state) { state.PrintPathPOV = "/exports/"; });
    }
    const test::TempHome home;
    const ProgramServices services(home.Path(), "", user);
    EXPECT_EQ(services.preferences.Get().StartupScene, home.File("MDL/ZeltoStart.mdl"));
    EXPECT_EQ(services.preferences.Get().IncludeFilePOV, home.File("ZeltoPOV.INC"));
    EXPECT_EQ(services.preferences.Get().PrintPathPOV, "/exports/");
    EXPECT_EQ(services.files.ResolveFile(FileKind::Blob, "Dumbbell.blb"), home.File("Blobs/Dumbbell.blb"));
    EXPECT_EQ(services.files.GetType(FileKind::Scene)->lastFolder, home.File("MDL/"));
}

TEST(ProgramServices, TheUsersWorkLeavesABuildFolderOnce)
{
    UserInterface user;
    const test::TempHome build, home;
    {
        ProgramServices services(build.Path(), "", user);
        services.recentFiles.Add("/elsewhere.mdl");
        services.recentFiles.Add(build.File("MDL/a.mdl"));
    }
    test::WriteFile(build.File("share/zelto/tips.txt"), test::ReadFile(home.File("tips.txt")));
    std::filesystem::last_write_time(build.File("share/zelto/tips.txt"),
                                     std::filesystem::file_time_type::clock::now() - std::chrono::hours(1));
    for (const char* name : {"CMakeCache.txt", "MDL/a.mdl", "Maps/b.png", "tips.txt", "ViewDef.ini"})
        test::WriteFile(build.File(name), "mine");
    {
        const ProgramServices services(home.Path(), "", user);
        EXPECT_EQ(services.preferences.Get().PrintPathPOV, home.File("POVSCN/"));
        EXPECT_EQ(services.files.ResolveFile(FileKind::HeightField, "b.png"), home.File("Maps/b.png"));
        // The path added last comes first, and only the one inside the build folder is turned
        // towards the new home.
        EXPECT_EQ(services.recentFiles.GetAt(0), home.File("MDL/a.mdl"));
        EXPECT_EQ(services.recentFiles.GetAt(1), "/elsewhere.mdl");
    }
    for (const char* name : {"MDL/a.mdl", "tips.txt", "ViewDef.ini.old"})
        EXPECT_EQ(test::ReadFile(home.File(name)), "mine") << name;
    EXPECT_FALSE(std::filesystem::exists(home.File("CMakeCache.txt")));

    std::filesystem::remove(home.File("MDL/a.mdl"));
    const ProgramServices services(home.Path(), "", user);
    // Starting once more must not bring back a file that was deleted after the move.
    EXPECT_FALSE(std::filesystem::exists(home.File("MDL/a.mdl")));
}

TEST(SingleInstance, TheLockIsFreeAgainDespiteASocketLeftBehind)
{
    const test::TempFolder folder;
    const QString path = QString::fromStdString(folder.Path());
    {
        SingleInstance first(path);
        EXPECT_TRUE(first.Claim());
        EXPECT_FALSE(SingleInstance(path).Claim());
    }
    // An ordinary file stands for the socket that an ended program can leave. Claim has to succeed
    // over it, and HandOver below shows that the new instance can be reached.
    test::WriteFile(folder.File("ZeltoSingleMutex"), "");
    SingleInstance next(path);
    EXPECT_TRUE(next.Claim());
    EXPECT_TRUE(SingleInstance(path).HandOver({}));
}

TEST(Program, ASecondStartHandsItsFileToAFirstThatIsStillBusy)
{
    SingleInstance first(QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation));
    ASSERT_TRUE(first.Claim());
    QSignalSpy started(&first, &SingleInstance::startedAgain);
    QObject::connect(&first, &SingleInstance::startedAgain, [&] {
        // As the question about unsaved changes does, this outlasts the connection.
        QEventLoop dialog;
        QTimer poll;
        QObject::connect(&poll, &QTimer::timeout, [&] {
            // The nested loop ends only when the socket of the second program is gone, so the
            // handler returns after that connection has been deleted.
            if (!first.findChild<QLocalSocket*>())
                dialog.quit();
        });
        poll.start();
        dialog.exec();
    });

    // Each Küche/ has 6 characters but 7 bytes in UTF-8, so the name comes to 605 characters and
    // 705 bytes.
    const QString name = QString("Küche/").repeated(100) + "a.mdl";
    // No event loop runs here during the wait, so the second program has to finish while the first
    // cannot react. The signal comes only in the wait below.
    EXPECT_EQ(ProgramRun({name}).status, 0);
    ASSERT_TRUE(started.wait(kPatienceMs));
    EXPECT_EQ(started[0][0].toString(), QDir::current().absoluteFilePath(name));
}

TEST(Program, MayBeStartedAgainBeforeItsWindowIsThereAndASignalToEndClosesIt)
{
    QProcess program;
    program.start(QString::fromStdString(test::BuildFile("ZeltoWin")), {"/STARTLOG"});
    const std::string log = qgetenv("XDG_DATA_HOME").toStdString() + "/Harnwick/ZeltoWin/Zelto.ERR";
    const auto hasLogged = [&](const char* step) { return test::ReadFile(log).find(step) != std::string::npos; };
    const SingleInstance again(QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation));
    // HandOver fails until the program listens and is then repeated until the window is logged, so
    // several requests may arrive during the start.
    const auto showsWindow = [&] { return again.HandOver({}) && hasLogged("Showing Main Window"); };
    ASSERT_TRUE(QTest::qWaitFor(showsWindow, kPatienceMs));
    ASSERT_TRUE(QTest::qWaitFor([&] { return hasLogged("Zelto has started"); }, kPatienceMs));
    // The second signal may arrive while the first is still closing the program. Without a handler
    // SIGHUP would end the process at once, and the exit status would not be NormalExit.
    for (int time = 0; time < 2; ++time)
        kill(pid_t(program.processId()), SIGHUP); // as a closing terminal may
    ASSERT_TRUE(program.waitForFinished(kPatienceMs));
    EXPECT_EQ(program.exitStatus(), QProcess::NormalExit);
    EXPECT_TRUE(hasLogged("<- ExitInstance done."));
}

TEST(Program, AsksNothingAboutWhatAPluginDidBeforeTheFirstScene)
{
    const std::string home = qgetenv("XDG_DATA_HOME").toStdString() + "/Harnwick/ZeltoWin/";
    const std::string plugin = home + "Plugins/early.so";
    test::WriteFile(plugin, test::ReadFile(test::BuildFile("tests/plugins/fixtures/early.so")));
    std::filesystem::remove(home + "Zelto.ERR");
    QProcess program;
    program.start(QString::fromStdString(test::BuildFile("ZeltoWin")), {"/STARTLOG"});
    const auto hasStarted = [&] {
        return test::ReadFile(home + "Zelto.ERR").find("Zelto has started") != std::string::npos;
    };
    // A question would hold up the start, and the line would not be logged. A failure here does
    // not end the test, because the plugin still has to be removed for programs started later.
    EXPECT_TRUE(QTest::qWaitFor(hasStarted, kPatienceMs));
    std::filesystem::remove(plugin);
}

TEST(Program, LeavesPicturesOfTheStartScene)
{
    const test::TempFolder folder;
    const ProgramRun run({"--pictures", QString::fromStdString(folder.File("new"))});
    ASSERT_EQ(run.status, 0) << run.errors;
    for (const std::string& path : {folder.File("new/window.png"), folder.File("new/render.png")}) {
        EXPECT_THAT(run.output, HasSubstr(path));
        const QImage picture(QString::fromStdString(path));
        // A blank picture in black, white or gray counts as allGray, so colour shows that
        // something was drawn.
        EXPECT_TRUE(picture.width() >= 320 && !picture.allGray()) << path;
    }
}

TEST(Program, LogsItsStepsWhenAskedTo)
{
    const test::TempFolder folder;
    const ProgramRun run({"/STARTLOG", "--pictures", QString::fromStdString(folder.Path()), "missing.mdl"});
    const std::string log = test::ReadFile(qgetenv("XDG_DATA_HOME").toStdString() + "/Harnwick/ZeltoWin/Zelto.ERR");
    std::size_t position = 0;
    for (const char* step :
         {"-> InitInstance entered", "Opening New Scene", "Creating Tool bar.", "Loading Plugins", "Notifying plugins.",
          "<- CZeltoView dtor done.", "deleting Browser.", "<- ExitInstance done."}) {
        // Each search starts where the last step was found, so the steps must appear in this
        // order.
        position = log.find(step, position);
        ASSERT_NE(position, std::string::npos) << step << " is not in its place in\n" << log;
    }
}

TEST(Program, TellsItsUsageWithoutADisplay)
{
    // Qt gives up when it cannot load the named platform, so the help has to be printed before the
    // application object is made.
    const ProgramRun run({"--help", "-platform", "none-such"});
    EXPECT_EQ(run.status, 0);
    EXPECT_THAT(run.output, HasSubstr("--pictures"));
}

TEST(Program, TellsWhyThereAreNoPictures)
{
    const test::TempFolder folder;
    const ProgramRun run({"--pictures", QString::fromStdString(folder.Path()), "missing.mdl"});
    EXPECT_EQ(run.status, 1);
    EXPECT_THAT(run.errors, HasSubstr("File Not Found"));
    EXPECT_EQ(run.output, "");
}

TEST(Program, TellsThatItCannotWriteToItsHomeFolder)
{
    const QByteArray before = qgetenv("XDG_DATA_HOME");
    // Nothing can be created below /dev/null, which is no folder. The program inherits the
    // variable, which is set back before the checks because other tests read it.
    qputenv("XDG_DATA_HOME", "/dev/null");
    const ProgramRun run({"--pictures", "none"});
    qputenv("XDG_DATA_HOME", before);
    EXPECT_EQ(run.status, 1);
    EXPECT_THAT(run.errors, HasSubstr("/dev/null/Harnwick/ZeltoWin"));
}

} // namespace
} // namespace zelto
