#pragma once

#include "controls/commands/CommandSet.h"
#include "povray/render/RenderOutcome.h"
#include "shell/render/RenderDisplay.h"

#include <QObject>
#include <QTimer>

#include <functional>
#include <memory>

class QWidget;

namespace zelto {

class EditSession;
class ExportListener;
class SceneRender;
class ViewController;
struct ExportResult;

/// The answer to a render request.
enum class RaytraceResult {
    Submitted = 0,
    NotStarted = -50,
    Busy = -51,
    NotExported = -52,
};

/// The Render menu: Export, Raytrace, Stop Rendering, Render Options and Reset POV-Ray Comms.
/// Destroying it ends a running render.
class RenderCommands : public QObject, public CommandSet {
    Q_OBJECT

public:
    /// `window` owns the dialogs; rendered lines go to `panes`. `ensureSceneNamed` has an untitled
    /// scene saved, and answers false when it is still untitled.
    RenderCommands(QWidget& window, EditSession& editor, ViewController& panes, SceneRender& link,
                   std::function<bool()> ensureSceneNamed);
    ~RenderCommands() override;

    /// Looks for POV-Ray, its settings and the export folder, and asks the user to mend what is wrong.
    void CheckInstallation();

    /// Exports the scene under that file name (its own when empty) into the name's folder, or else
    /// the export folder, and starts the render. `renderEnded` follows every `Submitted`. Messages
    /// go through the `UserInterface`; no dialog is opened.
    RaytraceResult OnRaytrace(const std::string& name = {});
    /// Only writes the files, into the folder of that name; beside the scene when it is empty.
    bool ExportAs(const std::string& name);

    bool IsRendering() const;
    /// Stops what POV-Ray renders for the materials, and never a scene.
    void StopPreview();
    /// It follows every export until null is set.
    void SetExportListener(ExportListener* listener) { m_exportListener = listener; }

    /// Declines a command that comes while another one waits for POV-Ray or the user.
    bool Execute(CommandId id) override;

signals:
    /// Time to query the commands again, as after `renderEnded`.
    void renderStarted();
    /// POV-Ray has begun or ended to render, be it a preview or something of others.
    void canStopChanged();
    /// The first `lines` lines of the picture have arrived.
    void renderProgress(int lines, int total);
    /// POV-Ray is free for the next request. A failure is shown to the user right after this.
    void renderEnded(const zelto::RenderOutcome& outcome);
    /// A line for the status bar: what is being rendered, where the picture or the export lies.
    void statusChanged(const QString& text);

private:
    void OnExport();
    void OnRaytraceCommand();
    void OnRenderOptions();

    bool AskToStopForNewRender();
    CommandState OnUpdateStopRendering() const;
    bool OnStopRendering();
    void WatchPOVRay();
    std::string NameFor(const std::string& name) const;
    std::optional<RaytraceResult> PreparePOVRay(const std::string& povFileName);
    ExportResult Export(const std::string& path, bool useItsFolder);
    bool Submit(const ExportResult& exported);
    void OnResetPOVRayComms();
    void OfferRenderOptions();
    void ReportEnd(const RenderOutcome& outcome);
    void TellError(const QString& text) const;

    QWidget& m_window;
    EditSession& m_editor;
    ViewController& m_panes;
    std::function<bool()> m_ensureSceneNamed;
    SceneRender& m_render;
    RenderDisplay m_display;
    ExportListener* m_exportListener = nullptr;

    QTimer m_watch;
    bool m_othersRender = false; // as last seen
    bool m_couldStop = false;
    bool m_executing = false;
    bool m_exportFolderMissing = false;
    bool m_lacksCamera = false; // the scene that was rendered last
};

} // namespace zelto
