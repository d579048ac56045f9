/*
 * Takes the program from process settings through start-up to an orderly end. Run chooses between
 * three courses: taking pictures, handing a file to an instance that is already running, or a
 * normal session with an event loop. A normal session builds the services and then the main
 * window, and leaves the remaining steps to a queued FinishStartup. `m_started` marks the time in
 * which passed files may be opened. ExitInstance takes things down in reverse, the window before
 * the services it refers to.
 */
#include "shell/app/CZeltoApp.h"

#include "controls/Icons.h"
#include "controls/user/DesktopUserInterface.h"
#include "extension/link/LinkName.h"
#include "foundation/Product.h"
#include "foundation/files/HomeFolder.h"
#include "foundation/files/Paths.h"
#include "foundation/files/WriteFailure.h"
#include "foundation/log/LifeLog.h"
#include "foundation/settings/RegistryKey.h"
#include "foundation/text/QtText.h"
#include "foundation/text/Text.h"
#include "imaging/CPixelBitmap.h"
#include "model/CZeltoDoc.h"
#include "model/file/ScenePreview.h"
#include "plugins/OpenDialog.h"
#include "plugins/PluginHost.h"
#include "shell/CMainFrame.h"
#include "shell/CZeltoView.h"
#include "shell/ProgramServices.h"
#include "shell/app/CSplashWnd.h"
#include "shell/app/Platform.h"
#include "shell/app/SessionEnd.h"
#include "shell/app/SingleInstance.h"
#include "shell/app/TakePictures.h"
#include "shell/help/CDlgTips.h"
#include "shell/notices/CDlgPlatform.h"
#include "shell/notices/CDlgResolution.h"
#include "shell/plugins/PluginDialogs.h"
#include "shell/window/CZeltoStatusBar.h"

#include <QFileInfo>
#include <QMessageBox>
#include <QScreen>
#include <QStandardPaths>
#include <QWindow>

#include <clocale>

namespace zelto {
namespace {

constexpr int kLeastColorDepth = 16;
constexpr int kUsageStatus = 2;
constexpr int kBusyRetryMs = 200;
constexpr char kPlatformVariable[] = "QT_QPA_PLATFORM";

} // namespace

// Qt picks its platform plugin while the application object is constructed, so a later change of
// the variable would have no effect. A value set by the user is kept. With "xcb;wayland", Qt tries
// X11 first and falls back to Wayland.
void CZeltoApp::PrepareProcess()
{
    setOrganizationName("Harnwick");
    setApplicationName("ZeltoWin");
    setDesktopFileName("zeltowin");
    // Wayland itself lets no program place, raise or minimise its windows, and tells of no logout. POV-Ray's window
    // follows this choice.
    if (!qEnvironmentVariableIsSet(kPlatformVariable) && qEnvironmentVariableIsSet("DISPLAY"))
        qputenv(kPlatformVariable, "xcb;wayland");

    bool software = false;
    RegistryKey options;
    options.Open(RegistryKeyPath("Options"));
    options.ReadBool("ForceOpenGLSoftware", software);
    ViewController::PrepareOpenGL(software);
}

CZeltoApp::CZeltoApp(int& argc, char** argv)
    : QApplication(argc, argv), m_commandLine(CZeltoCommandLineInfo::Parse(arguments().mid(1)))
{
    // On Unix, QApplication takes over the locale of the environment, so this has to follow its
    // construction. Under a German locale, C functions such as strtod would expect a decimal comma
    // and read "1.5" as 1.
    std::setlocale(LC_NUMERIC, "C");
    setWindowIcon(Icon("zelto"));
    ErrorLogEnabled = m_commandLine.errorLog;
    StartupTraceEnabled = m_commandLine.startLog;
    ShutdownTraceEnabled = m_commandLine.startLog;
    TraceLogEnabled = m_commandLine.traceLog;
    PluginLogEnabled = m_commandLine.pluginLog;
}

// Defined here because the unique_ptr members need the complete types, which the header merely
// declares.
CZeltoApp::~CZeltoApp() = default;

int CZeltoApp::Run()
{
    // Nothing has been created yet, so this way out needs no ExitInstance.
    if (!m_commandLine.error.isEmpty()) {
        fmt::print(stderr, "{}\n\n{}", m_commandLine.error.toStdString(), CZeltoCommandLineInfo::Usage().toStdString());
        return kUsageStatus;
    }

    m_homeFolder = PrepareHomeFolder(applicationDirPath().toStdString());
    SetLogFolder(m_homeFolder);
    StartupLog("-> InitInstance entered");

    int status = EXIT_FAILURE;
    // Taking pictures skips the check for a first instance, so it can run beside an open session.
    // It enters no event loop here and queues no FinishStartup.
    if (!m_commandLine.picturesFolder.isEmpty()) {
        qputenv(kLinkVariable, QByteArray::number(applicationPid())); // leave a running modeller's POV-Ray alone
        m_user = std::make_unique<UserInterface>();
        if (CreateMainFrame() && TakePictures(*m_frame, m_commandLine.scene, m_commandLine.picturesFolder))
            status = EXIT_SUCCESS;
    } else if (!IsFirstInstance()) {
        status = EXIT_SUCCESS;
    } else if (InitInstance()) {
        status = exec();
    }
    // Failed starts come through here too. Pointers that were not filled yet are null, and
    // resetting them does nothing.
    ExitInstance();
    return status;
}

bool CZeltoApp::IsFirstInstance()
{
    m_singleInstance =
        std::make_unique<SingleInstance>(QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation));
    if (!m_singleInstance->Claim()) {
        if (!m_singleInstance->HandOver(m_commandLine.scene))
            QMessageBox::warning(
                nullptr, applicationName(),
                tr("ZeltoWin is running already, but does not answer. End it before you start again."));
        return false;
    }
    connect(m_singleInstance.get(), &SingleInstance::startedAgain, this, &CZeltoApp::OnStartedAgain);
    return true;
}

bool CZeltoApp::InitInstance()
{
    // The services take a reference to the user interface, so it has to exist before
    // CreateMainFrame. `desktop` keeps the derived type at hand for the calls that need the
    // finished window.
    auto user = std::make_unique<DesktopUserInterface>();
    DesktopUserInterface* desktop = user.get();
    desktop->SetScenePreviewReader(ReadScenePreview);
    m_user = std::move(user);
    StartupLog("Our executable is called {}", applicationFilePath().toStdString());
    if (!CheckPlatform() || !CheckDisplay())
        return false;

    StartupLog("Starting SplashScreen Thread");
    m_splash = std::make_unique<CSplashWnd>();
    if (!CreateMainFrame())
        return false;
    desktop->SetMainWindow(m_frame.get());
    desktop->SetStatusProgress(&m_frame->GetStatusBar().GetProgress());
    new SessionEnd(*m_frame);

    SetSplashStatus(tr("Starting OpenGL ..."));
    StartupLog("Showing Main Window");
    m_frame->ActivateFrame();
    SetSplashStatus(tr("Starting Zelto ..."));
    // Runs once the event loop gets to it. It is queued after the last splash text because
    // SetSplashStatus processes pending events and would otherwise run it before this method is
    // done.
    QMetaObject::invokeMethod(this, &CZeltoApp::FinishStartup, Qt::QueuedConnection);
    StartupLog("<- InitInstance done.");
    return true;
}

bool CZeltoApp::CheckPlatform()
{
    StartupLog("Checking Windows Version");
    const Platform platform = CurrentPlatform();
    StartupLog("\nRunning on {}\n", platform.name);
    if (!platform.accepted)
        CDlgPlatform(ToQString(platform.name), nullptr).exec();
    return platform.accepted;
}

bool CZeltoApp::CheckDisplay()
{
    StartupLog("Checking display resolution and color depth...");
    const QSize size = primaryScreen()->size();
    const int depth = primaryScreen()->depth();
    StartupLog("Running in {}x{} at {} bpp", size.width(), size.height(), depth);
    if (depth >= kLeastColorDepth)
        return true;
    const QString text =
        tr("You are attempting to run it at %1x%2 with %3 bits.").arg(size.width()).arg(size.height()).arg(depth);
    // On a display with a palette, Qt leaves the dialog black.
    fmt::print(stderr, "Zelto needs a display with at least 16 bits of color.\n{}\n", text.toStdString());
    CDlgResolution(text, nullptr).exec();
    return false;
}

// The order is fixed: the services need the user interface and the home folder, and the frame
// expects the plugin prompts and a loaded command list. The frame keeps using the services, so
// they must outlive it.
bool CZeltoApp::CreateMainFrame()
{
    StartupLog("Reading Registry");
    m_services = std::make_unique<ProgramServices>(m_homeFolder, applicationFilePath().toStdString(), *m_user);
    if (m_commandLine.picturesFolder.isEmpty()) {
        m_services->pluginPrompts =
            std::make_unique<PluginDialogs>([this](const QString& text) { SetSplashStatus(text); });
    } else {
        m_services->pluginPrompts = std::make_unique<PluginPrompts>();
    }

    StartupLog("Setting up accelerators");
    if (!m_services->commandList.LoadCommandList(m_homeFolder, *m_user)) {
        const QString home = ToQString(m_homeFolder);
        // The message depends on the folder: if it is writable, the list itself is reported with
        // the likely write failure, otherwise the folder is blamed.
        const QString text =
            QFileInfo(home).isWritable()
                ? tr("Incorrect Installation. Please re-install Zelto\n\n(unable to find CommandList.txt)\n") +
                      ToQString(ExplainWriteFailure(m_homeFolder + "CommandList.txt"))
                : tr("Zelto keeps its files in %1, but cannot write there.").arg(home);
        m_user->Tell(text.toStdString(), MessageIcon::Error);
        return false;
    }

    StartupLog("Opening New Scene");
    StartupLog("Main Frame being created.");
    m_frame = std::make_unique<CMainFrame>(*m_services);
    StartupLog("Leaving Mainframe creation");
    return true;
}

// The initial scene is loaded and the installation checked while the splash is still up.
// `m_started` is set before the tips, whose exec() returns only when the user closes them.
void CZeltoApp::FinishStartup()
{
    NoteInstalledBuild();
    m_frame->GetView().GetEditor().GetDocument().SetModified(false); // what plugins did while they were loaded
    OnLoadInitialScene();
    StartupLog("Checking Installation");
    m_frame->GetView().GetRenderCommands().CheckInstallation();
    CloseSplash();
    m_frame->GetPluginHost().FinishStartup();

    // The shutdown trace has its own switch and stays on for ExitInstance.
    if (StartupTraceEnabled) {
        StartupLog("First time in OnIdle.... Zelto has started....");
        ErrorLogEnabled = false;
        StartupTraceEnabled = false;
    }
    m_started = true;
    ShowTipAtStartup();
}

void CZeltoApp::ShowTipAtStartup()
{
    if (!CDlgTips::IsShownAtStartup())
        return;
    CDlgTips tips(m_homeFolder, m_frame.get());
    LetThreadsWorkBehind(tips); // plugins have just been told to start them
    tips.exec();
}

// A missing entry, as on a first start, counts like a different build: the current one is written
// and the tips begin again. This has to come before ShowTipAtStartup.
void CZeltoApp::NoteInstalledBuild() const
{
    RegistryKey config;
    config.Create(RegistryKeyPath("Config"));
    if (std::string build; !config.ReadString("InstalledBuild", build) || !EqualNoCase(build, kBuildNumber)) {
        config.WriteString("InstalledBuild", kBuildNumber);
        CDlgTips::StartOver();
    }
}

void CZeltoApp::OnLoadInitialScene()
{
    FileCommands& files = m_frame->GetView().GetFileCommands();
    // A scene on the command line goes before the one that would be chosen otherwise. If both are
    // empty, the new scene stays open.
    const std::string path =
        m_commandLine.scene.isEmpty() ? files.ChooseInitialScene() : m_commandLine.scene.toStdString();
    if (path.empty())
        return;
    SetSplashStatus(tr("Loading scene %1 ...").arg(ToQString(FileNameOf(path))));
    files.OpenScene(path);
}

void CZeltoApp::OnStartedAgain(const QString& path)
{
    if (m_frame) {
        // GNOME keeps back a window whose latest event is older than the user's last click elsewhere. A changed icon
        // is such an event. While the program starts there is no window yet.
        if (QWindow* window = m_frame->windowHandle()) {
            window->setIcon(windowIcon());
            // Gets the icon change out to the window system before activation is requested.
            sync();
        }
        // Clears just the minimized flag, so a window that was maximized before comes back
        // maximized.
        m_frame->setWindowState(m_frame->windowState() & ~Qt::WindowMinimized);
        // A modal dialog blocks the main window, so the dialog is the one to bring forward.
        QWidget* front = activeModalWidget() ? activeModalWidget() : m_frame.get();
        front->raise();
        front->activateWindow();
    }
    if (!path.isEmpty())
        OpenPassedFile(path);
}

// Tries again every 200 ms until the program is free: a dialog open for one second costs about
// five rounds. `m_started` is tested first because `m_frame` may be null before start-up is
// finished and after ExitInstance.
void CZeltoApp::OpenPassedFile(const QString& path)
{
    // A dialog or a drag may be at work on the open scene.
    if (!m_started || activeModalWidget() || activePopupWidget() ||
        m_frame->GetView().GetMainViewController().IsDragging())
        QTimer::singleShot(kBusyRetryMs, this, [this, path] { OpenPassedFile(path); });
    else
        m_frame->GetView().GetFileCommands().OpenScene(path.toStdString());
}

// The plugin prompts hold on to a callback that ends here, so calls may still come after the
// splash is gone. They are ignored.
void CZeltoApp::SetSplashStatus(const QString& text)
{
    if (m_splash)
        m_splash->SetSplashStatus(text);
}

void CZeltoApp::CloseSplash()
{
    m_splash.reset();
}

// `m_started` is cleared first, so a retry of OpenPassedFile keeps away from the window.
// Destroying the services saves the preferences, which therefore include what the closing window
// may still have changed. `m_user` is left alone, since the services refer to it to the last.
void CZeltoApp::ExitInstance()
{
    ShutdownLog("-> ExitInstance.");
    m_started = false;
    CloseSplash();
    m_singleInstance.reset();
    ShutdownLog("Freeing memory..");
    m_frame.reset();
    ShutdownLog("Writing Registry settings..");
    m_services.reset();
    ShutdownLog("<- ExitInstance done.");
}

} // namespace zelto
