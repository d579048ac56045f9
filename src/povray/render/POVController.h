#pragma once

#include "extension/ZeltoCtrl.h"
#include "extension/link/WindowMessage.h"

#include <memory>
#include <span>
#include <string>

class QDeadlineTimer;

namespace zelto {

class EngineProcess;
class ZeltoCtrlBinding;
struct GlobalState;

enum class PovResult {
    Success = ZLT_DONE,
    NotLoaded = ZLT_POVRAY_NOT_LOADED,
    WrongSize = ZLT_WRONG_SIZE,
    NoAnswer = ZLT_NO_ANSWER,
    FlagNotReset = ZLT_FLAG_NOT_RESET,
    Disabled = ZLT_DISABLED,
    NotReady = 6,
    DidNotStop = 8,
    NotCreated = 9,
    RequestTooLong = 10,
    // What POV-Ray's window is doing:
    NotRendering = 32,
    RenderingOther = 33,
    RenderingThis = 34,
};

/// What was tried when an unexpected result came.
enum class PovAttempt { Stop, GetState, StartRender };

/// The modeller's link to POV-Ray through ZeltoCtrl. While it waits for POV-Ray the event loop goes
/// on, except for the user's input.
class POVController {
public:
    /// `engine` is where a POV-Ray that has to be launched lives. Both outlive the controller.
    POVController(const GlobalState& options, EngineProcess& engine);
    ~POVController();

    /// A library that loads but does not initialise is let go at once, so these two agree.
    bool IsLoaded() const { return m_binding != nullptr; }
    bool IsReady() const { return IsLoaded(); }
    /// Lets the event loop run for a moment.
    void Pause();
    /// True for code that the event loop runs from within one of the waits.
    bool IsWaiting() const { return m_waiting; }

    /// Asks once, for at most 70 ms.
    bool ReadState();
    /// Asks for up to 6 seconds. `busy` is set on success only.
    PovResult GetRenderState(bool& busy);
    /// As last read.
    const POVRayState& GetState() const { return m_state; }

    /// Starts POV-Ray and waits up to 11 seconds for its first answer.
    PovResult LaunchPOVRay();
    /// `window` is told of the render's start and end.
    PovResult StartRender(WindowToken window, const std::string& iniPath);
    /// Waits up to 4 seconds for POV-Ray to be idle.
    PovResult StopRender();
    /// Does not wait.
    void RequestStop();

    /// Switches the relay of rendered lines to that window on or off.
    void SetPixelTarget(WindowToken window, bool on);
    /// Red, green and blue of each pixel of the line that was announced; good until `ResetPixelLine`.
    std::span<const std::uint8_t> GetPixelLine() const;
    /// Lets POV-Ray go on to the next line.
    void ResetPixelLine();

    /// Tells from the title of POV-Ray's window whether it renders that scene file; needs no ZeltoCtrl.
    static PovResult FindPOVRayWindow(const std::string& povFileName);

    PovResult GetLastResult() const { return m_lastResult; }
    /// The message for the last result.
    std::string GetErrorText(PovAttempt attempt) const;

private:
    void Command(ZltCommand command, const WindowToken* argument = nullptr);
    PovResult AskState();
    PovResult AskUntil(const QDeadlineTimer& limit, bool& busy);

    const GlobalState& m_options;
    EngineProcess& m_engine;
    std::shared_ptr<const ZeltoCtrlBinding> m_binding;
    POVRayState m_state{};
    PovResult m_lastResult = PovResult::Success;
    bool m_waiting = false;
};

} // namespace zelto
