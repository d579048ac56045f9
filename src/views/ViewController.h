#pragma once

#include "controls/commands/CommandTarget.h"
#include "foundation/Maths.h"
#include "model/SceneContext.h"
#include "views/input/Gesture.h"

#include <QWidget>

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

namespace zelto {

class BaseView;
class Camera;
class CommandList;
class CPixelBitmap;
class GeometryCache;
class PaneArrangement;
class PaneCommands;
class PaneEditor;
class PaneHooks;
class Stream;

/// The widget in the middle of the main window: it owns the four panes, and hands commands and rendered lines on to
/// them.
class ViewController : public QWidget, public CommandTarget {
    Q_OBJECT

public:
    static constexpr int kViewCount = 4;

    /// Chooses the OpenGL driver and format of all panes. Call it before the application object is made.
    static void PrepareOpenGL(bool forceSoftware);

    /// Reads the layouts and makes the panes: front, top, side and perspective. The editor is not called before
    /// the constructor has returned, and neither by the destructor, so it may own this widget.
    ViewController(PaneEditor& editor, const SceneContext& context, QWidget* parent = nullptr);
    ~ViewController() override;

    int GetViewCount() const { return kViewCount; }
    BaseView& GetViewByIndex(int index) const { return *m_panes.at(index); }
    BaseView* GetViewUnderCursor() const;
    /// How much of the world the flat pane shows that shows the most.
    double GetFlatWidth() const;
    bool IsDragging() const;

    /// Call after every change of the scene, the selection, the tool switches or the preferences: cheap, since
    /// painting waits for the event loop. Panes without a camera get the active one.
    void InvalidateViews(bool now = false);
    /// Materials or their image files may have changed.
    void InvalidateTextureCaches();
    /// A camera leaves the scene, also into the undo stack.
    void OnCameraRemoved(const Camera* camera);
    /// Before the document is replaced.
    void DetachAllCameras();
    void ClearBackdrops();

    /// The commands of the panes, for the one under the cursor.
    std::optional<CommandState> Query(CommandId id) const override;
    bool Execute(CommandId id) override;
    /// The same for a given pane.
    bool ExecuteFor(BaseView& pane, CommandId id);
    /// The pane that the running command is for; null when it came by a key and the cursor is over none.
    BaseView* GetCommandPane() const;
    /// Where the keys of mouse gestures and menu items come from. The list must outlive the panes.
    void SetCommandList(const CommandList& commands) { m_commandList = &commands; }
    /// Null takes them away, as their owner must before destroying them.
    void SetPaneHooks(PaneHooks* hooks) { m_hooks = hooks; }

    PaneArrangement& GetArrangement() const { return *m_arrangement; }

    /// The panes' section of a scene file; the stream carries the file's version.
    void SaveState(Stream& stream) const;
    void LoadState(Stream& stream);
    /// Once the editor answers with the new document: finds cameras and backdrops. A scene that brought no state is
    /// shown in the default world windows.
    void AfterSceneLoad();
    /// A picture of the first pane that looks through a camera, or null.
    std::unique_ptr<CPixelBitmap> GetThumbnail(int width, int height);

    /// A running render, shown by the perspective panes of the active camera.
    void OnRenderStarted(int width, int height);
    /// Three bytes a pixel: red, green, blue. Lines count from 0 at the top of the render region, and the caller
    /// counts on only after true.
    bool OnRenderLine(int line, int pixelCount, const uint8_t* pixels);
    void OnRenderStopped();

    // What the panes share.
    PaneEditor& GetPaneEditor() const { return m_editor; }
    PaneHooks& GetPaneHooks() const;
    const SceneContext& GetSceneContext() const { return m_sceneContext; }
    const CommandList& GetCommandList() const;
    GeometryCache& GetGeometryCache() const { return *m_geometry; }
    /// Carries out the command for the pane, and remembers it for the next menu.
    void OnPopupChosen(BaseView& pane, CommandId id);
    CommandId GetLastPopupCommand() const { return m_lastPopupCommand; }

signals:
    /// The user has selected an object in a pane that was locked to Select, without Shift.
    void objectPicked();
    /// The world point under the mouse, for the status bar.
    void worldPointChanged(const zelto::Vector3& point);
    /// What the left button would do with the keys now held; `None` outside the panes.
    void gestureChanged(zelto::Gesture gesture);
    /// What a pane waits for a click for; empty when it waits no more.
    void promptChanged(const QString& prompt);
    /// Another edit mode is current.
    void modeChanged();
    /// The edit mode's commands may stand otherwise.
    void commandStatesChanged();

protected:
    void contextMenuEvent(QContextMenuEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void InitViews();
    std::vector<BaseView*> GetRenderViews() const;

    PaneEditor& m_editor;
    SceneContext m_sceneContext;
    const CommandList* m_commandList = nullptr;
    PaneHooks* m_hooks = nullptr;
    std::unique_ptr<PaneCommands> m_commands;
    BaseView* m_commandPane = nullptr; ///< while a command runs that names its pane
    std::unique_ptr<GeometryCache> m_geometry;
    std::array<std::unique_ptr<BaseView>, kViewCount> m_panes;
    std::unique_ptr<PaneArrangement> m_arrangement;
    bool m_stateLoaded = false; ///< for the scene that is being opened
    CommandId m_lastPopupCommand = CommandId::None;
};

} // namespace zelto
