#pragma once

#include "foundation/UserInterface.h"
#include "foundation/files/Paths.h"
#include "shell/CMainFrame.h"
#include "shell/CZeltoView.h"
#include "shell/ProgramServices.h"
#include "views/BaseView.h"

#include <QApplication>
#include <QTemporaryDir>
#include <QWindow>

#include <fmt/format.h>

namespace zelto {

/// The `main` of a program that takes a home folder and measures in the real window, with private settings.
/// The panes are switched off, so that their painting does not count.
template <class Measure>
int MeasureWithoutPanes(int argc, char** argv, Measure measure)
{
    if (argc != 2) {
        fmt::print(stderr, "Usage: {} <home folder>\n", FileNameOf(argv[0]));
        return EXIT_FAILURE;
    }
    const QTemporaryDir settings;
    qputenv("XDG_CONFIG_HOME", settings.path().toUtf8());
    ViewController::PrepareOpenGL(false);
    QApplication application(argc, argv);
    UserInterface user;
    ProgramServices services(AddBackslash(argv[1]), argv[0], user);
    CMainFrame frame(services);
    frame.ActivateFrame();
    while (!frame.windowHandle()->isExposed())
        QApplication::processEvents(QEventLoop::WaitForMoreEvents);
    ViewController& panes = frame.GetView().GetMainViewController();
    for (int index = 0; index < panes.GetViewCount(); ++index)
        panes.GetViewByIndex(index).SetDisabled(true);
    measure(frame);
    return EXIT_SUCCESS;
}

} // namespace zelto
