// What a key stroke costs on its way to its command, and how long the main window takes to come up.
// Needs a display. Usage: commands <home folder>

#include "Timing.h"
#include "foundation/UserInterface.h"
#include "foundation/files/Paths.h"
#include "shell/CMainFrame.h"
#include "shell/CZeltoView.h"
#include "shell/ProgramServices.h"

#include <QApplication>
#include <QElapsedTimer>
#include <QKeyEvent>
#include <QTemporaryDir>
#include <QWindow>

#include <fmt/format.h>

using namespace zelto;

namespace {

// Times the start of the program up to the first painted frame, then the mean cost of a key
// stroke, first with the shipped command list and again after the list has grown. A stroke is a
// ShortcutOverride followed by a KeyPress, R and T in turn, sent straight to the window without
// passing the event queue. The difference between the two key figures shows what the length of the
// list costs.
double MillisecondsPerKey(QWidget& window)
{
    constexpr int kStrokes = 1000;
    const auto strike = [&] {
        for (int i = 0; i < kStrokes; ++i) {
            for (const QEvent::Type type : {QEvent::ShortcutOverride, QEvent::KeyPress}) {
                QKeyEvent event(type, i % 2 ? Qt::Key_T : Qt::Key_R, {});
                QApplication::sendEvent(&window, &event);
            }
        }
    };
    return timing::Milliseconds(strike) / kStrokes;
}

} // namespace

int main(int argc, char** argv)
{
    if (argc != 2) {
        fmt::print(stderr, "Usage: commands <home folder>\n");
        return EXIT_FAILURE;
    }
    const QTemporaryDir settings;
    // Set before the services exist, so that whatever follows this variable finds an empty
    // temporary folder and not the user's own settings.
    qputenv("XDG_CONFIG_HOME", settings.path().toUtf8());

    QElapsedTimer timer;
    timer.start();
    ViewController::PrepareOpenGL(false);
    QApplication application(argc, argv);
    UserInterface user;
    const std::string home = AddBackslash(argv[1]);
    ProgramServices services(home, argv[0], user);
    if (!services.commandList.LoadCommandList(home, user))
        return EXIT_FAILURE;
    CMainFrame frame(services);
    frame.ActivateFrame();
    while (!frame.windowHandle()->isExposed())
        QApplication::processEvents(QEventLoop::WaitForMoreEvents);
    // repaint draws at once, where update would only queue a paint event and leave the frame out
    // of the time.
    frame.repaint();
    fmt::print("start to first frame      {:8} ms\n", timer.elapsed());

    fmt::print("key, the shipped list     {:8.3f} ms\n", MillisecondsPerKey(frame));
    // The new entries share Ctrl+F20, which no stroke here sends, so they lengthen the list
    // without being run.
    for (int i = 0; i < 400; ++i) {
        services.commandList.AddCommand({.id = static_cast<CommandId>(30000 + i),
                                         .name = fmt::format("Extra{}", i),
                                         .first = ParseShortcut("Ctrl+F20"),
                                         .second = {}});
    }
    fmt::print("key, 400 entries more     {:8.3f} ms\n", MillisecondsPerKey(frame));
}
