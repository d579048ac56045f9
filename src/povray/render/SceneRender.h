#pragma once

#include "povray/render/EngineProcess.h"
#include "povray/render/MessageWindow.h"
#include "povray/render/POVController.h"
#include "povray/render/RenderAudience.h"

#include <QPointer>
#include <QTimer>

#include <optional>

namespace zelto {

/// Hands an exported scene to POV-Ray and follows the render to its end, whatever that is. The modeller has one, for
/// scenes and previews alike; it is itself the audience of the requests that name no other.
class SceneRender : public RenderAudience {
    Q_OBJECT

public:
    explicit SceneRender(const GlobalState& options);
    ~SceneRender() override;

    /// Good until `ResetController`.
    POVController& GetController() { return *m_controller; }
    /// Binds ZeltoCtrl anew. A running render goes on.
    void ResetController();

    /// Through ZeltoCtrl, to a POV-Ray that answers and is idle. `ended` follows every success.
    PovResult Start(const std::string& iniPath, bool relayLines, RenderAudience* audience = nullptr);
    /// Without ZeltoCtrl: in a POV-Ray of its own, of which only the end is heard.
    bool StartAlone(const std::string& iniPath);

    /// Stops whatever POV-Ray renders; on success `ended` has been sent.
    PovResult Stop();
    /// The same without waiting: for destructors, in the middle of which no event loop may run.
    void RequestStop();

    /// From the request until `ended`.
    bool IsRunning() const { return m_phase != Phase::Idle; }
    bool IsRunningFor(const RenderAudience& audience) const { return IsRunning() && m_audience == &audience; }
    /// Sends `ended` now if the render is over. Happens by itself within a moment.
    void CheckForEnd();

private:
    enum class Phase { Idle, Pending, Running, Alone };

    void OnPOVRayEvent(const WindowMessage& message);
    void TakeStart();
    void TakeLine(int nextRow);
    void ShowEngineWindowNextTime() const;
    RenderOutcome ReadOutcome() const;
    void Conclude(const RenderOutcome& outcome);

    const GlobalState& m_options;
    // POV-Ray is waited for last, once it can no longer be waiting for us.
    EngineProcess m_engine;
    EngineProcess m_loneEngine;
    std::optional<POVController> m_controller;
    MessageWindow m_window;

    QPointer<RenderAudience> m_audience;
    QTimer m_watch;
    Phase m_phase = Phase::Idle;
    bool m_relaysLines = false;
    bool m_stopsAtStart = false; // the render was given up before it began
    std::optional<int> m_firstRow;
    std::string m_folder;
};

} // namespace zelto
