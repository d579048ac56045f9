// What plugins cost that only listen: a drag step in the real window with twenty of them and without, how soon a call
// from a thread is answered, and the processor time at rest. The window is hidden: its painting would cover any
// difference. Needs a display. Usage: listeners <home folder>

#include "Timing.h"
#include "foundation/UserInterface.h"
#include "foundation/files/Paths.h"
#include "model/Object.h"
#include "plugins/PluginHost.h"
#include "shell/CMainFrame.h"
#include "shell/CZeltoView.h"
#include "shell/ProgramServices.h"
#include "views/projection/PaneProjection.h"

#include <QApplication>
#include <QTemporaryDir>

#include <ctime>
#include <fmt/format.h>
#include <thread>

using namespace zelto;

namespace {

constexpr int kListeners = 20;

void RunLoopBeside(const std::function<void()>& work)
{
    QEventLoop loop;
    const std::jthread thread([&] {
        work();
        QMetaObject::invokeMethod(&loop, &QEventLoop::quit, Qt::QueuedConnection);
    });
    loop.exec();
}

double ProcessorMilliseconds(const std::function<void()>& work)
{
    const std::clock_t start = std::clock();
    work();
    return 1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
}

/// Processor milliseconds for one step with all that it posts, in the best of several drags.
double MeasureDragStep(EditSession& session)
{
    constexpr int kSteps = 100;
    double best = std::numeric_limits<double>::infinity();
    for (int round = 0; round < 15; ++round) {
        CSubController mode(session);
        mode.StartDrag(PaneProjection{}, {});
        best = std::min(best, ProcessorMilliseconds([&] {
                            for (int step = 0; step < kSteps; ++step) {
                                mode.Drag({step + 1, step}, {});
                                QApplication::processEvents();
                                QApplication::processEvents();
                            }
                        }));
        mode.EndDrag();
    }
    return best / kSteps;
}

} // namespace

int main(int argc, char** argv)
{
    if (argc != 2) {
        fmt::print(stderr, "Usage: listeners <home folder>\n");
        return EXIT_FAILURE;
    }
    const QTemporaryDir folder;
    qputenv("XDG_CONFIG_HOME", folder.path().toUtf8());
    ViewController::PrepareOpenGL(false);
    QApplication application(argc, argv);
    UserInterface user;
    ProgramServices services(AddBackslash(argv[1]), argv[0], user);
    services.preferences.Change([&](GlobalState& state) { state.PluginsPath = folder.path().toStdString(); });
    CMainFrame frame(services);

    EditSession& session = frame.GetView().GetEditor();
    session.SelectObject(session.CreateNewObject(ObjectType::Cube));
    frame.GetCommands().Execute(CommandId::ModifyTab);
    const double without = MeasureDragStep(session);
    for (int index = 0; index < kListeners; ++index)
        QFile::copy(application.applicationDirPath() + "/listener.so", folder.filePath(QString("%1.so").arg(index)));
    frame.GetPluginHost().LoadPlugins();
    const double with = MeasureDragStep(session);
    fmt::print("drag step: {:.3f} ms alone, {:.3f} ms with {} plugins, ratio {:.2f} (goal: at most 1.1)\n", without,
               with, services.plugins.GetDllCount(), with / without);

    RunLoopBeside([] {
        const double call = timing::BestMilliseconds(20, [] { CallHost([](PluginHost&) { return 0; }); });
        fmt::print("call from a thread: {:.3f} ms\n", call);
        std::this_thread::sleep_for(std::chrono::seconds(1));
        const double rest = ProcessorMilliseconds([] { std::this_thread::sleep_for(std::chrono::seconds(2)); });
        fmt::print("processor time in two seconds at rest: {:.1f} ms\n", rest);
    });
}
