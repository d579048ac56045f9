#include "shell/render/RenderCommands.h"

#include "controls/user/ApplicationCursors.h"
#include "editing/EditSession.h"
#include "editing/SceneFiles.h"
#include "extension/link/FixedText.h"
#include "foundation/UserInterface.h"
#include "foundation/files/HomeFolder.h"
#include "foundation/files/Paths.h"
#include "foundation/settings/Preferences.h"
#include "foundation/text/QtText.h"
#include "model/CZeltoDoc.h"
#include "model/SceneContext.h"
#include "model/objects/Camera.h"
#include "povray/export/SceneExport.h"
#include "povray/render/PovrayPaths.h"
#include "povray/render/SceneRender.h"
#include "shell/notices/CDlgPOVBusy.h"
#include "shell/render/COptionsSheet.h"
#include "shell/render/InstallationCheck.h"
#include "views/ViewController.h"

#include <QScopedValueRollback>

namespace zelto {
namespace {

constexpr std::chrono::seconds kWatchStep(1);
constexpr char kCannotStart[] = QT_TR_NOOP("Cannot start POV-Ray. Please start POV-Ray manually and try again.");
constexpr char kPleaseWait[] = QT_TR_NOOP("Please wait until POV-Ray is done or stop POV-Ray and try again.");

QString BusyText(PovResult found)
{
    return (found == PovResult::RenderingThis ? RenderCommands::tr("POV-Ray is currently rendering this scene.")
                                              : RenderCommands::tr("POV-Ray is currently rendering.")) +
           '\n' + RenderCommands::tr(kPleaseWait);
}

QString CannotStartText(PovResult result, const GlobalState& options)
{
    const QString text = RenderCommands::tr(kCannotStart);
    if (result == PovResult::Disabled)
        return text + RenderCommands::tr("\n\nThe Zelto Communications DLL is switched off in POV-Ray's window.");
    if (const std::string own = OwnEnginePath(options); FileNameOf(options.POVRayEXE) != FileNameOf(own)) {
        return text + RenderCommands::tr("\n\nThe POV-Ray executable in the Render Options should be %1, which runs "
                                         "the installed povray.")
                          .arg(ToQString(own));
    }
    return text;
}

std::string PovFileNameOf(const std::string& path)
{
    return SetExtension(FileNameOf(path), "pov");
}

QString StatusText(const RenderOutcome& outcome)
{
    switch (outcome.status) {
    case RenderOutcome::Status::Done:
        return outcome.picture.empty() ? RenderCommands::tr("Rendering done.")
                                       : RenderCommands::tr("Picture saved as %1").arg(ToQString(outcome.picture));
    case RenderOutcome::Status::Stopped:
        return RenderCommands::tr("Rendering stopped. %1").arg(ToQString(outcome.message)).trimmed();
    default: return RenderCommands::tr("Rendering failed: %1").arg(ToQString(outcome.message).section('\n', 0, 0));
    }
}

} // namespace

RenderCommands::RenderCommands(QWidget& window, EditSession& editor, ViewController& panes, SceneRender& link,
                               std::function<bool()> ensureSceneNamed)
    : m_window(window), m_editor(editor), m_panes(panes), m_ensureSceneNamed(std::move(ensureSceneNamed)),
      m_render(link), m_display(panes)
{
    Add(CommandId::Export, [this] { OnExport(); });
    Add(
        CommandId::Raytrace, [this] { OnRaytraceCommand(); }, [] { return CommandState{}; });
    Add(
        CommandId::StopRendering, [this] { OnStopRendering(); }, [this] { return OnUpdateStopRendering(); });
    Add(CommandId::RenderOptions, [this] { OnRenderOptions(); });
    Add(CommandId::ResetPovComms, [this] { OnResetPOVRayComms(); });

    connect(&m_render, &SceneRender::started, &m_display, &RenderDisplay::Begin);
    connect(&m_render, &SceneRender::lineRendered, &m_display, &RenderDisplay::AddLine);
    connect(&m_render, &SceneRender::ended, this, &RenderCommands::ReportEnd);
    connect(&m_display, &RenderDisplay::progressed, this, &RenderCommands::renderProgress);
    connect(&editor, &EditSession::sceneClosing, &m_display, &RenderDisplay::Abandon);
    connect(&m_watch, &QTimer::timeout, this, &RenderCommands::WatchPOVRay);
    m_watch.start(kWatchStep);
}

RenderCommands::~RenderCommands() = default;

bool RenderCommands::IsRendering() const
{
    return m_render.IsRunningFor(m_render);
}

bool RenderCommands::Execute(CommandId id)
{
    if (m_executing || m_render.GetController().IsWaiting())
        return false;
    const QScopedValueRollback executing(m_executing, true);
    const bool taken = CommandSet::Execute(id);
    if (taken && std::exchange(m_exportFolderMissing, false))
        OfferRenderOptions();
    return taken;
}

void RenderCommands::CheckInstallation()
{
    CheckPOVRayInstallation(m_editor.GetPreferences(), m_editor.GetContext(), &m_window);
    if (!FileExists(m_editor.GetState().PrintPathPOV)) {
        TellError(tr(kNoExportFolderText));
        OfferRenderOptions();
    }
}

// Commands

void RenderCommands::OnExport()
{
    if (!m_ensureSceneNamed())
        return;
    const std::string path = m_editor.GetDocument().GetScenePath();
    if (POVController::FindPOVRayWindow(PovFileNameOf(path)) == PovResult::RenderingThis)
        TellError(BusyText(PovResult::RenderingThis));
    else if (const ExportResult exported = Export(path, false))
        emit statusChanged(tr("Scene exported as %1").arg(ToQString(exported.scenePath)));
}

void RenderCommands::OnRaytraceCommand()
{
    if (!m_ensureSceneNamed())
        return;
    while (OnRaytrace() == RaytraceResult::Busy && AskToStopForNewRender()) {
    }
}

void RenderCommands::OnRenderOptions()
{
    const Camera* camera = m_editor.GetDocument().GetCameraList().GetActive();
    COptionsSheet sheet(m_editor.GetPreferences(), camera ? camera->GetAspectRatio() : 0, &m_window);
    connect(&sheet, &COptionsSheet::applied, this, [this] {
        CheckInstallation();
        // The link keeps none of the options, and to reset it would cost a running render a row.
        if (!IsRendering())
            OnResetPOVRayComms();
    });
    sheet.exec();
}

void RenderCommands::OnResetPOVRayComms()
{
    StopPreview();
    m_render.ResetController();
}

void RenderCommands::StopPreview()
{
    if (m_render.IsRunning() && !IsRendering())
        m_render.Stop();
}

void RenderCommands::OfferRenderOptions()
{
    QTimer::singleShot(0, this, [this] { Execute(CommandId::RenderOptions); });
}

bool RenderCommands::AskToStopForNewRender()
{
    // Without ZeltoCtrl there is no way to stop it, and the user has been told to wait.
    if (!m_render.GetController().IsReady())
        return false;
    const std::string scene = FileNameOf(ReadField(m_render.GetController().GetState().Request));
    return CDlgPOVBusy(ToQString(scene), &m_window).exec() == QDialog::Accepted && OnStopRendering();
}

CommandState RenderCommands::OnUpdateStopRendering() const
{
    return {.enabled = m_render.GetController().IsReady() && (m_render.IsRunning() || m_othersRender)};
}

void RenderCommands::WatchPOVRay()
{
    POVController& controller = m_render.GetController();
    if (controller.IsWaiting())
        return;
    // `SceneRender` follows those that were asked for here.
    m_othersRender = !m_render.IsRunning() && controller.ReadState() && controller.GetState().Busy;
    const bool canStop = OnUpdateStopRendering().enabled;
    if (std::exchange(m_couldStop, canStop) != canStop)
        emit canStopChanged();
}

bool RenderCommands::OnStopRendering()
{
    const PovResult result = [this] {
        const WaitCursor wait;
        return m_render.Stop();
    }();
    WatchPOVRay();
    if (result == PovResult::DidNotStop) {
        TellError(tr("POV-Ray did not stop rendering. Cannot submit the current render request.\n\n"
                     "Try stopping POV-Ray manually and then let Zelto retry to render this scene."));
    } else if (result != PovResult::Success) {
        TellError(ToQString(m_render.GetController().GetErrorText(PovAttempt::Stop)));
    }
    return result == PovResult::Success;
}

// The render request

RaytraceResult RenderCommands::OnRaytrace(const std::string& name)
{
    if (m_render.GetController().IsWaiting()) // a plugin asks in the middle of another request
        return RaytraceResult::Busy;
    const std::string povFileName = PovFileNameOf(NameFor(name));
    if (const std::optional<RaytraceResult> refusal = PreparePOVRay(povFileName))
        return *refusal;

    const ExportResult exported = Export(GetFolder(name) + povFileName, true);
    if (!exported)
        return RaytraceResult::NotExported;
    if (m_editor.GetDocument().IsModified()) {
        const WaitCursor wait;
        m_editor.GetFiles().SaveSceneCopy(m_editor.GetState().HomeFolder + home::kRenderingScene);
    }
    m_lacksCamera = m_editor.GetDocument().GetCameraList().GetCount() == 0;
    if (!Submit(exported))
        return RaytraceResult::NotStarted;

    m_panes.InvalidateViews();
    emit statusChanged(tr("Rendering %1 ...").arg(ToQString(FileNameOf(exported.scenePath))));
    emit renderStarted();
    return RaytraceResult::Submitted;
}

bool RenderCommands::ExportAs(const std::string& name)
{
    return static_cast<bool>(Export(name.empty() ? m_editor.GetDocument().GetScenePath() : name, true));
}

/// The file name of a request: the given one, or that of the scene.
std::string RenderCommands::NameFor(const std::string& name) const
{
    for (const std::string& path : {name, m_editor.GetDocument().GetScenePath()}) {
        if (const std::string file = FileNameOf(path); !file.empty())
            return file;
    }
    return kUntitledScene; // a plugin's, since the user is asked for a name
}

/// Nothing when POV-Ray is free to take a request.
std::optional<RaytraceResult> RenderCommands::PreparePOVRay(const std::string& povFileName)
{
    m_render.CheckForEnd();
    POVController& controller = m_render.GetController();
    if (!controller.IsReady()) {
        const PovResult found = POVController::FindPOVRayWindow(povFileName);
        if (found == PovResult::NotRendering && !IsRendering())
            return std::nullopt;
        TellError(BusyText(found));
        return RaytraceResult::Busy;
    }

    const WaitCursor wait;
    StopPreview(); // without a question
    if (!controller.ReadState() && controller.LaunchPOVRay() != PovResult::Success) {
        TellError(CannotStartText(controller.GetLastResult(), m_editor.GetState()));
        return RaytraceResult::NotStarted;
    }
    bool busy = true;
    if (controller.GetRenderState(busy) != PovResult::Success) {
        TellError(ToQString(controller.GetErrorText(PovAttempt::GetState)));
        busy = false; // the request itself may still get through
    }
    m_render.CheckForEnd();
    return busy || IsRendering() ? std::optional(RaytraceResult::Busy) : std::nullopt;
}

ExportResult RenderCommands::Export(const std::string& path, bool useItsFolder)
{
    if (m_editor.GetState().CheckTexturesBeforeExport ? !m_editor.CheckScene(false) : !m_editor.CheckDescriptions())
        return {};

    const WaitCursor wait;
    const ExportResult result = ExportPovScene(m_editor.GetDocument(), path, useItsFolder, m_exportListener);
    m_exportFolderMissing = result.status == ExportStatus::NoExportFolder;
    if (result && result.size != m_editor.GetState().Resolution)
        m_editor.GetPreferences().Change([&](GlobalState& options) { options.Resolution = result.size; });
    return result;
}

bool RenderCommands::Submit(const ExportResult& exported)
{
    const GlobalState& options = m_editor.GetState();
    POVController& controller = m_render.GetController();

    if (controller.IsReady()) {
        const bool showsLines = options.RenderToBackdrop && !options.MosaicInUse;
        if (m_render.Start(exported.iniPath, showsLines) == PovResult::Success) {
            if (showsLines)
                m_display.Expect({exported.size.width, exported.size.height});
            return true;
        }
        TellError(ToQString(controller.GetErrorText(PovAttempt::StartRender)));
    } else {
        if (m_render.StartAlone(exported.iniPath))
            return true;
        m_editor.GetContext().user.Tell(tr("POV-Ray did not start.").toStdString(), MessageIcon::Information);
    }
    return false;
}

void RenderCommands::ReportEnd(const RenderOutcome& outcome)
{
    const bool wasReceiving = m_display.IsReceiving();
    m_display.End();

    // A mistake in the scene gets a box only from those who wait for the picture in the pane.
    QString error;
    if (outcome.status == RenderOutcome::Status::SceneError && wasReceiving && !m_display.HasLines()) {
        error = tr("POV-Ray reported an error during parsing.\n\n"
                   "(Please switch to POV-Ray and check the Message pane for details).") +
                "\n\n" + ToQString(outcome.message);
    } else if (outcome.status == RenderOutcome::Status::Failed ||
               (outcome.status == RenderOutcome::Status::SceneError && wasReceiving)) {
        error = ToQString(outcome.message);
    }

    // In front, as the path may be long.
    const bool explains = outcome.Succeeded() && m_lacksCamera;
    emit statusChanged((explains ? tr("The scene has no camera. ") : QString()) + StatusText(outcome));
    emit renderEnded(outcome);
    if (!error.isEmpty())
        TellError(error.trimmed());
}

void RenderCommands::TellError(const QString& text) const
{
    m_editor.GetContext().user.Tell(text.toStdString(), MessageIcon::Error);
}

} // namespace zelto
