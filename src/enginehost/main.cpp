// pvengine stands for POV-Ray's own window: it loads the GUI extensions, runs the installed povray
// for them and shows what it prints.

#include "enginehost/Engine.h"
#include "enginehost/EngineWindow.h"
#include "enginehost/InstanceServer.h"
#include "extension/link/EngineContract.h"
#include "foundation/files/ProfileFile.h"

#include <QApplication>
#include <QSocketNotifier>

#include <sys/signalfd.h>

#include <clocale>
#include <csignal>

using namespace zelto;

namespace {

constexpr char kNoDisplay[] = "offscreen";

/// Turns the signals that ask a program to end into something to read. Before any thread starts.
FileDescriptor CatchEndSignals()
{
    sigset_t endSignals;
    sigemptyset(&endSignals);
    for (int number : {SIGINT, SIGTERM, SIGHUP})
        sigaddset(&endSignals, number);
    // Blocked signals stay pending for the descriptor instead of ending the program at once.
    // Threads inherit the mask, so one started earlier could still take the signal in the default
    // way.
    sigprocmask(SIG_BLOCK, &endSignals, nullptr);
    return FileDescriptor(signalfd(-1, &endSignals, SFD_CLOEXEC));
}

// The end of the input makes a descriptor readable too, so for stdin it is enough that the other
// side closes it.
void QuitWhenReadable(int descriptor, QObject& owner)
{
    auto* notifier = new QSocketNotifier(descriptor, QSocketNotifier::Read, &owner);
    QObject::connect(notifier, &QSocketNotifier::activated, notifier, [notifier] {
        // Nothing reads the descriptor, which therefore stays readable and would activate the
        // notifier again and again.
        notifier->setEnabled(false);
        QCoreApplication::exit();
    });
}

bool IsOn(const ProfileFile& settings, engine::Setting setting)
{
    // A missing key counts as off, and any text other than "0" as on.
    return settings.Get(setting.section, setting.key, "0") != "0";
}

void LoadExtensions(const ProfileFile& settings, const QDir& settingsFolder, Engine& engine, EngineWindow& window)
{
    for (int number = engine::kFirstExtension; number <= engine::kLastExtension; ++number) {
        const std::string library = settings.Get(engine::kUseExtensions.section, engine::ExtensionKey(number));
        if (library.empty())
            continue;
        // A relative path starts at the folder of the settings, an absolute one stays as it is.
        const QString path = settingsFolder.absoluteFilePath(QString::fromStdString(library));
        if (const LoadedExtension* extension = engine.LoadExtension(path, std::uint32_t(window.winId())))
            window.AddExtension(*extension);
    }
}

} // namespace

int main(int argc, char** argv)
{
    const FileDescriptor endSignals = CatchEndSignals();
    // Without a display Qt's usual platforms cannot start. The last argument keeps a platform that
    // the user has chosen.
    if (!std::getenv("DISPLAY") && !std::getenv("WAYLAND_DISPLAY"))
        setenv("QT_QPA_PLATFORM", kNoDisplay, false);
    QApplication application(argc, argv);
    // QApplication has just taken over the user's locale, in which a number may have a decimal
    // comma. Set any earlier, this would be undone.
    std::setlocale(LC_NUMERIC, "C");

    const QStringList arguments = QApplication::arguments();
    const qsizetype exitOption = arguments.indexOf(engine::kExitOption);
    // Index 0 is the program itself, and -1 means that the option is missing.
    const bool rendersOnce = exitOption > 0;
    const bool attends = arguments.contains(engine::kAttendOption);

    const QFileInfo settingsFile(QApplication::applicationDirPath() + "/../" + engine::kSettingsFile);
    const ProfileFile settings(settingsFile.absoluteFilePath().toStdString());

    // Outlives the engine: a successor that came before the extensions are unloaded would get no requests.
    InstanceServer instance;
    Engine engine;
    EngineWindow window(engine);
    instance.SetTitleSource([&] { return engine.GetTitle(); });
    QObject::connect(&instance, &InstanceServer::raiseRequested, &window, &EngineWindow::BringToFront);

    // A single render may run beside the one instance, but leaves the extensions to it.
    const bool isSecond = !instance.IsFirst() && IsOn(settings, engine::kOneInstance);
    if (isSecond && !rendersOnce) {
        if (!attends)
            InstanceServer::RaiseFirst();
        return 0;
    }
    if (!isSecond && IsOn(settings, engine::kUseExtensions))
        LoadExtensions(settings, settingsFile.absoluteDir(), engine, window);

    // The window owns the notifiers, which work only once the event loop below runs.
    QuitWhenReadable(endSignals.Get(), window);
    if (attends)
        QuitWhenReadable(STDIN_FILENO, window);

    int exitCode = 0;
    if (rendersOnce) {
        // Stays the result if a signal or the end of stdin quits the loop before the render has
        // ended.
        exitCode = ZLT_EXIT_STOPPED;
        // Connected before the render starts, so that even an early end is noticed.
        QObject::connect(&engine, &Engine::renderEnded, &window, [&](const RenderResult& result) {
            fmt::print("{}\n", (result.picture + result.messages.join('\n')).toStdString());
            exitCode = result.exitCode;
            QCoreApplication::exit();
        });
        // An option without a value behind it gives an empty string here.
        engine.RenderInBackground(arguments.value(exitOption + 1));
    }

    // An attended program starts in the background unless it renders once; otherwise the settings
    // decide.
    const bool minimised =
        (attends && !rendersOnce) ||
        settings.Get(engine::kShowCommand.section, engine::kShowCommand.key) == engine::kShowMinimised;
    if (QApplication::platformName() != kNoDisplay)
        minimised ? window.ShowInBackground() : window.show();
    QApplication::exec();
    return exitCode;
}
