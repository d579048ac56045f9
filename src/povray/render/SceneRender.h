#pragma once

#include "povray/render/EngineProcess.h"
#include "povray/render/MessageWindow.h"
#include "povray/render/POVController.h"
#include "povray/render/RenderOutcome.h"

#include <QTimer>

#include <optional>

namespace zelto {

/// Hands an exported scene to POV-Ray and follows the render to its end, whatever that is.
class SceneRender : public QObject {
    Q_OBJECT

public:
    explicit SceneRender(const GlobalState& options);
    ~SceneRender() override;

    /// Good until `ResetController`.
    POVController& GetController() { return *m_controller; }
    /// Binds ZeltoCtrl anew. A running render goes on.
    void ResetController();

    /// Through ZeltoCtrl, to a POV-Ray that answers and is idle. `ended` follows every success.
    PovResult Start(const std::string& iniPath, bool relayLines);
    /// Without ZeltoCtrl: in a POV-Ray of its own, of which only the end is heard.
    bool StartAlone(const std::string& iniPath);

    /// Stops whatever POV-Ray renders; on success `ended` has been sent.
    PovResult Stop();

    /// From the request until `ended`.
    bool IsRunning() const { return m_phase != Phase::Idle; }
    /// Sends `ended` now if the render is over. Happens by itself within a moment.
    void CheckForEnd();

signals:
    // POV-Ray waits while these two are handled: open no dialog from them.
    void started();
    /// `line` counts from 0 at the top of the rendered region; three bytes a pixel.
    void lineRendered(int line, std::span<const std::uint8_t> pixels);

    /// POV-Ray is idle again.
    void ended(const zelto::RenderOutcome& outcome);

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

    QTimer m_watch;
    Phase m_phase = Phase::Idle;
    bool m_relaysLines = false;
    bool m_stopsAtStart = false; // the render was given up before it began
    std::optional<int> m_firstRow;
    std::string m_folder;
};

} // namespace zelto
