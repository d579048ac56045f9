// How long events wait in the main window while a 1600 x 1200 picture of the start scene grows in it,
// and how soon the first lines are there. Needs a display.

#include "extension/link/LinkName.h"
#include "foundation/UserInterface.h"
#include "foundation/files/HomeFolder.h"
#include "foundation/files/Paths.h"
#include "foundation/log/ProfileTimer.h"
#include "shell/CMainFrame.h"
#include "shell/CZeltoView.h"
#include "shell/ProgramServices.h"

#include <QApplication>
#include <QDir>
#include <QTemporaryDir>
#include <QWindow>

#include <fmt/format.h>

#include <algorithm>

using namespace zelto;

namespace {

// Renders the start scene several times in the real main window and prints one line for each
// render. A short timer shares the event loop with the window, so whatever holds up the loop also
// delays the ticks, and the gap between two ticks stands for the wait of an event. Signals of the
// render commands give the time of the first progress and stop the loop after the end. The folders
// in the environment have to be set before the home folder and the services are made, and the
// window has to be exposed before the first measurement.
constexpr int kRenders = 5;
constexpr int kTickMs = 2;
constexpr int kAfterEndMs = 300; // for the finished picture to be painted
constexpr double kNoticeableMs = 50;

bool MeasureRender(RenderCommands& render)
{
    // The loop is also the context object of the two connections below. They end with it when the
    // function returns; otherwise the next render would call lambdas whose captured locals are
    // gone.
    QEventLoop loop;
    const ProfileTimer clock;
    double firstLines = 0;
    bool succeeded = false;
    QObject::connect(&render, &RenderCommands::renderProgress, &loop, [&] {
        if (firstLines == 0)
            firstLines = clock.ElapsedMilliseconds();
    });
    QObject::connect(&render, &RenderCommands::renderEnded, &loop, [&](const RenderOutcome& outcome) {
        succeeded = outcome.Succeeded();
        // The loop runs on for a while, so that ticks also catch the delay from painting the
        // finished picture.
        QTimer::singleShot(kAfterEndMs, &loop, &QEventLoop::quit);
    });

    // An event that comes just after one tick waits until the next.
    struct Wait {
        double length;
        double from;
    };
    std::vector<Wait> waits;
    double lastTick = 0;
    QTimer ticks;
    QObject::connect(&ticks, &QTimer::timeout, [&] {
        const double now = clock.ElapsedMilliseconds();
        // Ticks at 100 and 163 ms record a length of 63 from 100, which counts as noticeable.
        waits.push_back({now - lastTick, lastTick});
        lastTick = now;
    });
    ticks.start(kTickMs);

    // The loop is left only through the end signal, so a render that was not submitted must return
    // here instead of waiting for it.
    if (render.OnRaytrace("scene") != RaytraceResult::Submitted)
        return false;
    loop.exec();

    // max needs at least one element. The delay before quitting leaves time for many ticks, even
    // after a very short render.
    const Wait longest = std::ranges::max(waits, {}, &Wait::length);
    // The end is worked out from the last tick: 4300 ms there is printed as an end at 4000 ms,
    // exact to about one tick.
    fmt::print("first lines at {:.0f} ms, end at {:.0f} ms; longest wait {:.0f} ms (at {:.0f} ms), {} above {} ms\n",
               firstLines, lastTick - kAfterEndMs, longest.length, longest.from,
               std::ranges::count_if(waits, [](const Wait& wait) { return wait.length > kNoticeableMs; }),
               kNoticeableMs);
    return succeeded;
}

} // namespace

int main(int argc, char** argv)
{
    const QTemporaryDir folder;
    qputenv("XDG_CONFIG_HOME", folder.path().toUtf8());
    qputenv(kLinkVariable, folder.path().toUtf8());

    ViewController::PrepareOpenGL(false);
    QApplication application(argc, argv);
    UserInterface user;
    const std::string build = AddBackslash(QDir::cleanPath(application.applicationDirPath() + "/../..").toStdString());
    qputenv("XDG_DATA_HOME", folder.path().toUtf8());
    const std::string home = PrepareHomeFolder(build);
    ProgramServices services(home, build + "ZeltoWin", user);
    if (!services.commandList.LoadCommandList(home, user))
        return EXIT_FAILURE;
    CMainFrame frame(services);
    frame.ActivateFrame();
    frame.GetView().GetFileCommands().OpenScene(home + "MDL/ZeltoStart.mdl");
    services.preferences.Change([&](GlobalState& options) {
        options.Resolution = {1600, 1200};
        options.UseCamAspect = false;
        options.PrintPathPOV = AddBackslash(folder.path().toStdString());
    });
    while (!frame.windowHandle()->isExposed())
        QApplication::processEvents(QEventLoop::WaitForMoreEvents);
    frame.repaint();
    QApplication::processEvents();

    // The first render also starts POV-Ray.
    for (int i = 0; i < kRenders; ++i) {
        if (!MeasureRender(frame.GetView().GetRenderCommands())) {
            fmt::print(stderr, "The render failed.\n");
            return EXIT_FAILURE;
        }
    }
}
