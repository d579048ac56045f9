/*
 * Drives POV-Ray through the function table that ZeltoCtrlBinding supplies: it reads a state
 * block, writes a render request and sends commands. m_state serves both ways, as the buffer for
 * answers and for the request, so an outstanding read is dropped before it is filled for a start.
 * Waits are loops of short event-loop turns in Pause under a deadline, so handlers may run in the
 * middle of them. Asking and starting leave their result in m_lastResult, from which GetErrorText
 * makes its message.
 */
#include "povray/render/POVController.h"

#include "extension/link/EngineContract.h"
#include "extension/link/FixedText.h"
#include "extension/link/LocalSocket.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/Text.h"
#include "povray/render/EngineProcess.h"
#include "povray/render/PovrayPaths.h"
#include "povray/render/ZeltoCtrlBinding.h"

#include <QDeadlineTimer>
#include <QEventLoop>
#include <QScopedValueRollback>
#include <QTimer>

#include <algorithm>

namespace zelto {
namespace {

using namespace std::chrono_literals;

constexpr auto kStateLimit = 6s;
constexpr auto kStopLimit = 4s;
constexpr auto kLaunchLimit = 11s;
constexpr auto kTitleLimit = 2s;
constexpr auto kPause = 10ms;

/// What a POV-Ray that is merely slow causes: no answer yet, or a late one that crossed the next request.
bool IsWorthRepeating(PovResult result)
{
    return result == PovResult::NoAnswer || result == PovResult::FlagNotReset;
}

} // namespace

POVController::POVController(const GlobalState& options, EngineProcess& engine)
    : m_options(options), m_engine(engine), m_binding(ZeltoCtrlBinding::Get(ZeltoCtrlPath(options)))
{
}

POVController::~POVController() = default;

bool POVController::ReadState()
{
    if (!IsReady())
        return false;
    Command(ZLT_FORGET_GET);
    return AskState() == PovResult::Success;
}

PovResult POVController::GetRenderState(bool& busy)
{
    return AskUntil(QDeadlineTimer(kStateLimit), busy);
}

PovResult POVController::LaunchPOVRay()
{
    if (!m_engine.Start(m_options.POVRayEXE, m_options.PrintPathPOV))
        return m_lastResult = PovResult::NotCreated;

    // One deadline covers all rounds. AskUntil returns NotLoaded at once instead of repeating it,
    // so this loop does the repeating for as long as the new process is running.
    const QDeadlineTimer limit(kLaunchLimit);
    for (bool busy = false;;) {
        Pause();
        const PovResult result = AskUntil(limit, busy);
        if (result != PovResult::NotLoaded || !m_engine.IsRunning() || limit.hasExpired())
            return result;
    }
}

PovResult POVController::StartRender(WindowToken window, const std::string& iniPath)
{
    if (!IsReady())
        return m_lastResult = PovResult::NotReady;
    // A path exactly as long as the field is refused too; the longest one accepted is a character
    // shorter.
    if (iniPath.size() >= sizeof m_state.Request)
        return m_lastResult = PovResult::RequestTooLong;

    m_state.Window = window;
    WriteField(m_state.Request, iniPath);
    WriteField(m_state.SpareText, {});
    Command(ZLT_FORGET_GET); // its answer would overwrite the request
    const ZeltoPointerBlock& table = m_binding->GetTable();
    for (const QDeadlineTimer limit(kStateLimit);; Pause()) {
        // The request goes out at least once; only NoAnswer and FlagNotReset lead to another try
        // after a pause.
        m_lastResult = PovResult(table.SetPOVRayState(table.Instance, sizeof m_state, &m_state));
        if (!IsWorthRepeating(m_lastResult) || limit.hasExpired())
            break;
    }
    // The start command carries no path, so it may follow only once the request that holds the
    // path was accepted.
    if (m_lastResult == PovResult::Success)
        Command(ZLT_START_RENDER);
    return m_lastResult;
}

PovResult POVController::StopRender()
{
    if (!IsReady())
        return m_lastResult = PovResult::NotReady;

    RequestStop();
    const QDeadlineTimer limit(kStopLimit);
    bool busy = true;
    while (busy && !limit.hasExpired()) {
        // POV-Ray may be waiting for us to take a line.
        Pause();
        // A POV-Ray that has gone renders nothing, which counts as stopped. After other failures
        // `busy` keeps its last value and the loop goes on to the deadline.
        if (AskUntil(limit, busy) == PovResult::NotLoaded)
            busy = false;
    }
    return m_lastResult = busy ? PovResult::DidNotStop : PovResult::Success;
}

void POVController::RequestStop()
{
    if (IsReady())
        Command(ZLT_STOP_RENDER);
}

void POVController::SetPixelTarget(WindowToken window, bool on)
{
    if (IsLoaded())
        Command(on ? ZLT_RESUME_RELAY : ZLT_SUSPEND_RELAY, &window);
}

std::span<const std::uint8_t> POVController::GetPixelLine() const
{
    const std::uint8_t* line = nullptr;
    int count = 0;
    if (IsReady())
        m_binding->GetTable().GetPixelLine(m_binding->GetTable().Instance, &line, &count);
    // Three bytes a pixel: a count of 100 gives 300 bytes, a negative one none. Without a binding
    // the span is null and empty.
    return {line, 3 * std::size_t(std::clamp<int>(count, 0, ZLT_MAX_LINE_PIXELS))};
}

void POVController::ResetPixelLine()
{
    if (IsReady())
        m_binding->GetTable().ResetPixelLine(m_binding->GetTable().Instance);
}

PovResult POVController::FindPOVRayWindow(const std::string& povFileName)
{
    const LocalSocket window = LocalSocket::Connect(engine::InstanceSocketName());
    const std::string title = window && window.WaitForInput(kTitleLimit) ? window.Receive().value_or("") : "";
    // The scene's name stands before the last mark, so a name that contains the mark itself is
    // still cut in the right place. No connection, or no title in time, ends as NotRendering.
    const std::size_t mark = title.rfind(engine::kBusyTitleMark);
    if (mark == std::string::npos)
        return PovResult::NotRendering;
    return EqualNoCase(title.substr(0, mark), povFileName) ? PovResult::RenderingThis : PovResult::RenderingOther;
}

std::string POVController::GetErrorText(PovAttempt attempt) const
{
    // Indexed by PovAttempt, so the order must stay Stop, GetState, StartRender.
    static constexpr const char* kAttempts[] = {"stop POV-Ray", "get the state of POV-Ray", "start POV-Ray rendering"};
    if (m_lastResult == PovResult::RequestTooLong)
        return "The path of the exported scene is too long for POV-Ray. Please save the scene under a shorter name.";
    return fmt::format("An unexpected error occurred while trying to {}. (Code {})", kAttempts[int(attempt)],
                       int(m_lastResult));
}

void POVController::Command(ZltCommand command, const WindowToken* argument)
{
    m_binding->GetTable().CommandZelto(m_binding->GetTable().Instance, command, argument);
}

PovResult POVController::AskState()
{
    const ZeltoPointerBlock& table = m_binding->GetTable();
    return m_lastResult = PovResult(table.GetPOVRayState(table.Instance, sizeof m_state, &m_state));
}

PovResult POVController::AskUntil(const QDeadlineTimer& limit, bool& busy)
{
    if (!IsReady())
        return m_lastResult = PovResult::NotReady;

    Command(ZLT_FORGET_GET);
    while (IsWorthRepeating(AskState()) && !limit.hasExpired())
        Pause();
    if (m_lastResult == PovResult::Success)
        busy = m_state.Busy != 0;
    return m_lastResult;
}

void POVController::Pause()
{
    // Restores the former value rather than false: a Pause called by a handler inside another
    // Pause leaves the outer wait marked.
    const QScopedValueRollback waiting(m_waiting, true);
    QEventLoop loop;
    QTimer::singleShot(kPause, &loop, &QEventLoop::quit);
    // User input is held back, not lost: Qt delivers it when a loop that accepts it runs again.
    loop.exec(QEventLoop::ExcludeUserInputEvents);
}

} // namespace zelto
