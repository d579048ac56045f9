/*
 * Starts renders in POV-Ray, turns its window messages into signals for the audience and reports
 * the end. A render goes from Pending to Running when the start event comes, and back to Idle in
 * Conclude, where every end is sent from; one started alone stays in Alone until its process ends.
 * The start and the lines come as messages, but the end is found by a timer that reads POV-Ray's
 * state. Waits in the controller run the event loop, so the phase can change during them and is
 * tested again afterwards.
 */
#include "povray/render/SceneRender.h"

#include "extension/link/EngineContract.h"
#include "extension/link/FixedText.h"
#include "foundation/AppClosing.h"
#include "foundation/files/Paths.h"
#include "foundation/files/ProfileFile.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/QtText.h"
#include "povray/render/PovrayPaths.h"

#include <QDeadlineTimer>
#include <QDir>

namespace zelto {
namespace {

using namespace std::chrono_literals;
using Status = RenderOutcome::Status;

/// How often to ask whether POV-Ray is still there; and, once it has told its end, whether it is idle.
constexpr auto kWatchStep = 250ms;
constexpr auto kEndStep = 2ms;
constexpr auto kStartLimit = 2s;

constexpr char kEngineGone[] = "POV-Ray was closed before the picture was finished.";
constexpr char kExtensionOff[] = "The Zelto Communications DLL was switched off in POV-Ray's window.";

Status StatusOf(std::uint32_t exitCode)
{
    switch (exitCode) {
    case ZLT_EXIT_DONE: return Status::Done;
    case ZLT_EXIT_SCENE_ERROR: return Status::SceneError;
    case ZLT_EXIT_STOPPED: return Status::Stopped;
    // Codes outside the three known ones, such as those of a crash, count as failure.
    default: return Status::Failed;
    }
}

std::string Absolute(const std::string& path)
{
    return QDir::cleanPath(QDir().absoluteFilePath(ToQString(path))).toStdString();
}

} // namespace

SceneRender::SceneRender(const GlobalState& options) : m_options(options)
{
    ResetController();
    connect(&m_window, &MessageWindow::received, this, &SceneRender::OnPOVRayEvent);
    connect(&m_watch, &QTimer::timeout, this, &SceneRender::CheckForEnd);
    connect(&m_loneEngine, &EngineProcess::ended, this, [this](int exitCode, const std::string& output) {
        // The exit code gives the status; the output is the picture's path after success and the
        // error text otherwise.
        RenderOutcome outcome{StatusOf(std::uint32_t(exitCode))};
        if (outcome.Succeeded())
            outcome.picture = output;
        else if (outcome.status != Status::Stopped)
            outcome.message = output.empty() ? kEngineGone : output;
        Conclude(outcome);
    });
}

SceneRender::~SceneRender() = default;

void SceneRender::ResetController()
{
    // Drops the old controller's share of the binding first, so that the new one can load the
    // library afresh if nobody else holds it.
    m_controller.reset();
    m_controller.emplace(m_options, m_engine);
    if (m_phase == Phase::Pending || m_phase == Phase::Running)
        m_controller->SetPixelTarget(m_window.GetToken(), true);
}

PovResult SceneRender::Start(const std::string& iniPath, bool relayLines, RenderAudience* audience)
{
    ShowEngineWindowNextTime();
    const std::string request = Absolute(iniPath);
    m_controller->SetPixelTarget(m_window.GetToken(), relayLines);
    // The phase is set only after success. StartRender does not pause after its start command, so
    // the start event finds the phase already set.
    if (const PovResult result = m_controller->StartRender(m_window.GetToken(), request); result != PovResult::Success)
        return result;

    m_phase = Phase::Pending;
    m_audience = audience ? audience : this;
    m_relaysLines = relayLines;
    m_stopsAtStart = false;
    m_firstRow.reset();
    m_folder = GetFolder(request);
    m_watch.start(kWatchStep);
    return PovResult::Success;
}

bool SceneRender::StartAlone(const std::string& iniPath)
{
    ShowEngineWindowNextTime();
    const std::string request = Absolute(iniPath);
    if (!m_loneEngine.Start(m_options.POVRayEXE, GetFolder(request), {engine::kExitOption, ToQString(request)}))
        return false;
    m_phase = Phase::Alone;
    m_audience = this;
    return true;
}

PovResult SceneRender::Stop()
{
    // POV-Ray would forget a stop that comes before the render has begun.
    const QDeadlineTimer limit(kStartLimit);
    while (m_phase == Phase::Pending && !limit.hasExpired())
        m_controller->Pause();
    // Should the render begin after all, TakeStart will stop it. The flag outlasts the Conclude
    // below and is cleared by the next Start.
    if (m_phase == Phase::Pending)
        m_stopsAtStart = true;

    m_relaysLines = false; // ZeltoCtrl drops pixels from now on, so no line is sure to be whole
    const PovResult result = m_controller->StopRender();
    // A render that never began gives CheckForEnd nothing to conclude, since that requires
    // Running, so the end is sent here.
    if (result == PovResult::Success && m_phase == Phase::Pending)
        Conclude({.status = Status::Stopped});
    else if (result == PovResult::Success)
        CheckForEnd();
    return result;
}

void SceneRender::RequestStop()
{
    m_relaysLines = false;
    m_stopsAtStart = m_phase == Phase::Pending;
    m_controller->RequestStop();
}

void SceneRender::CheckForEnd()
{
    // Within a wait a read would overwrite the state block that the waiting call is using, perhaps
    // as its request. The timer comes round again later.
    if (m_phase == Phase::Idle || m_phase == Phase::Alone || m_controller->IsWaiting())
        return;

    // Events come in while the state is read: it may be older than a start that they tell of.
    const bool isBegun = m_phase == Phase::Running;
    if (m_controller->ReadState()) {
        if (isBegun && m_phase == Phase::Running && !m_controller->GetState().Busy)
            Conclude(ReadOutcome());
    } else if (m_controller->GetLastResult() == PovResult::Disabled) {
        Conclude({.status = Status::Failed, .message = kExtensionOff});
    } else if (m_controller->GetLastResult() == PovResult::NotLoaded || !m_controller->IsReady()) {
        // Without a binding ReadState leaves the last result as it was, hence the separate test.
        // Other failures, such as NoAnswer, are left to the next tick.
        Conclude({.status = Status::Failed, .message = kEngineGone});
    }
}

void SceneRender::OnPOVRayEvent(const WindowMessage& message)
{
    if (message.id != WM_POVRAY_EVENT)
        return;
    if (message.wParam == PostPixelLine) {
        TakeLine(message.lParam);
    } else if (message.wParam == EventStartRendering) {
        TakeStart();
    } else if (message.wParam == EventStopRendering && m_phase == Phase::Running) {
        // The event does not conclude the render, because POV-Ray may still be busy; it only makes
        // CheckForEnd ask more often.
        m_watch.start(kEndStep);
    }
}

void SceneRender::TakeStart()
{
    // Clears the flag, so one request stops one render. A pending render still becomes Running,
    // and its end is reported in the usual way.
    if (std::exchange(m_stopsAtStart, false))
        m_controller->RequestStop();
    if (m_phase == Phase::Pending && !IsAppClosing()) {
        m_phase = Phase::Running;
        if (m_audience)
            emit m_audience->started();
    }
}

void SceneRender::TakeLine(int nextRow)
{
    // The line is released whether or not anybody wants it.
    const std::span<const std::uint8_t> shared = m_controller->GetPixelLine();
    // Copied because the shared line is good only until the reset below.
    const std::vector<std::uint8_t> pixels(shared.begin(), shared.end());
    m_controller->ResetPixelLine();
    if (m_phase != Phase::Running || !m_relaysLines || pixels.empty() || !m_audience || IsAppClosing())
        return;

    // Rows, not a count: a line lost while the controller was reset must not shift the rest.
    if (!m_firstRow)
        m_firstRow = nextRow;
    // If the first row is 100, row 103 is sent as 3 even when 101 and 102 were lost. The pixels
    // live only for this call, so a slot must copy what it keeps.
    emit m_audience->lineRendered(nextRow - *m_firstRow, pixels);
}

void SceneRender::ShowEngineWindowNextTime() const
{
    ProfileFile settings(EngineSettingsPath(m_options));
    const auto [section, key] = engine::kShowCommand;
    if (settings.Get(section, key) == engine::kShowMinimised) {
        settings.Set(section, key, engine::kShowNormal);
        settings.Save();
    }
}

RenderOutcome SceneRender::ReadOutcome() const
{
    const POVRayState& state = m_controller->GetState();
    RenderOutcome outcome{StatusOf(state.ExitCode)};
    // An empty name stays empty; joined to the folder it would pass for a picture.
    if (const std::string_view picture = ReadField(state.Picture); !picture.empty())
        outcome.picture = Absolute(m_folder + std::string(picture));
    // The count comes from POV-Ray, so the limit also keeps the index within ZLT_MAX_MESSAGES.
    for (std::uint32_t i = 0; i < state.MessageCount && i < ZLT_MAX_MESSAGES; ++i)
        outcome.message.append(i > 0 ? "\n" : "").append(ReadField(state.Messages[i]));
    return outcome;
}

void SceneRender::Conclude(const RenderOutcome& outcome)
{
    m_watch.stop();
    // Idle before the signal, so that a slot of `ended` may start the next render.
    m_phase = Phase::Idle;
    if (m_audience && !IsAppClosing())
        emit m_audience->ended(outcome);
}

} // namespace zelto
