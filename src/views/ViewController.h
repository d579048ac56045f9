#pragma once

#include "views/input/MouseKeys.h"

#include <QWidget>

#include <cstdint>
#include <functional>
#include <memory>
#include <span>

namespace zelto {

class BaseView;
class Camera;
class CPixelBitmap;
class PaneEditor;
class Stream;
class ViewLayout;
struct SceneContext;
struct Vector3;

/// The widget in the middle of the main window: it owns the four panes, lays them out, and hands commands and
/// rendered lines on to them.
class ViewController : public QWidget {
    Q_OBJECT

public:
    static constexpr int kViewCount = 4;

    /// Chooses the OpenGL format of all panes. Call it before the application object is made.
    static void PrepareOpenGL(bool forceSoftware);

    /// Reads the layouts and makes the panes: front, top, side and perspective. The editor is not called before
    /// the constructor has returned, and neither by the destructor, so it may own this widget.
    ViewController(PaneEditor& editor, const SceneContext& context, QWidget* parent = nullptr);
    ~ViewController() override;

    int GetViewCount() const { return kViewCount; }
    BaseView& GetViewByIndex(int index) const;
    BaseView* GetViewUnderCursor() const;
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

    /// Carries out one of `PaneCommand` in that pane, or else the one under the cursor; false for other commands.
    bool OnZeltoCommand(int command, BaseView* pane = nullptr);
    void SetMouseKeys(const MouseKeys& keys);
    /// Gives the key text that the pane menus show for a command: empty without a key, none for an unknown command.
    void SetShortcutSource(std::function<std::optional<QString>(int command)> source);

    void MaximizeView(BaseView& pane);
    void RestoreViews();
    std::span<const ViewLayout> GetLayouts() const;
    int GetCurrentLayout() const;
    void SelectViewSet(int index);

    /// The panes' section of a scene file; the stream carries the file's version.
    void SaveState(Stream& stream) const;
    void LoadState(Stream& stream);
    /// Once the editor answers with the new document, whether or not a state was loaded: finds cameras and backdrops.
    void AfterSceneLoad();
    /// A square picture of the first pane that looks through a camera, or null.
    std::unique_ptr<CPixelBitmap> GetThumbnail(int width, int height);

    /// A running render, shown by the perspective panes of the active camera.
    void OnRenderStarted(int width, int height);
    /// Three bytes a pixel: red, green, blue. Lines count from 0 at the top of the render region, and the caller
    /// counts on only after true.
    bool OnRenderLine(int line, int pixelCount, const uint8_t* pixels);
    void OnRenderStopped();

signals:
    /// The world point under the mouse, for the status bar.
    void worldPointChanged(const zelto::Vector3& point);
    /// What the left button would do with the keys now held; `None` outside the panes.
    void gestureChanged(zelto::Gesture gesture);
};

} // namespace zelto
