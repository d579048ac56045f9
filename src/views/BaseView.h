#pragma once

#include "controls/commands/CommandId.h"
#include "model/ObjectLink.h"
#include "views/backdrop/Backdrop.h"
#include "views/opengl/FrameStatistics.h"
#include "views/opengl/Shortcuts.h"
#include "views/overlay/FrameRate.h"
#include "views/overlay/GridOverlay.h"
#include "views/projection/PaneHistory.h"
#include "views/settings/Clipping.h"
#include "views/settings/ViewRecord.h"

#include <QOpenGLWidget>

#include <memory>

namespace zelto {

class BaseObject;
class CDlgOpenGLSettings;
class CDlgPolygonOffset;
class FramePainter;
class PaneArrangement;
class PaneMouse;
class ViewController;
struct MaterialTexture;
struct SceneView;

/// One pane: a window onto the scene. It holds what the pane shows and how; projecting, painting, picking, the
/// mouse and the menu are the work of the classes in the sub-folders.
class BaseView : public QOpenGLWidget {
    Q_OBJECT

public:
    BaseView(ViewController& controller, ViewType type);
    ~BaseView() override;

    ViewController& GetController() const { return m_controller; }
    PaneMouse& GetMouse() const { return *m_mouse; }

    ViewType GetViewType() const { return m_record.type; }
    /// Another type brings its own settings. The place in the world and its size on the screen stay.
    void SetViewType(ViewType type);
    /// The same with another camera, and with the type's own settings even when it was of that type.
    void ChooseView(ViewType type, Camera* camera);
    /// Also flat panes have one: it gives their light when the scene has none.
    Camera* GetCamera() const;
    /// Without force a camera that is attached stays.
    void AttachCamera(Camera* camera, bool force);
    void DetachCamera(const Camera* camera);

    /// The pane's mapping at this moment, with all conversions between pixels and the world.
    PaneProjection GetProjection() const;
    void SetWorldWindow(const WorldWindow& window);
    void FitWindow(const Vector3& min, const Vector3& max);
    /// The same with a margin, and the pane's range reaches as far as the box. Another view finds that place too.
    void ZoomTo(const Vector3& min, const Vector3& max);
    /// Lets a UV pane show the square that a texture fills.
    void FitTextureSquare();
    /// The object, bound, material instance or camera nearest to the viewer inside the rectangle, or null.
    BaseObject* FindObjectByArea(const IntRect& rectangle);

    const ViewSettings& GetSettings() const { return m_record.settings; }
    void SetSettings(const ViewSettings& settings);
    /// Takes the present range, however wide a zoom has made it, and sets one of its planes.
    void SetClippingPlane(ClippingPlane plane, double distance);
    void SetRenderMode(RenderMode mode);
    /// Two windows beside the pane that edit its settings. They are hidden with it.
    void ShowOpenGLSettings();
    void ShowPolygonOffsets();
    /// Whoever changes it redraws.
    Backdrop& GetBackdrop() { return m_backdrop; }
    bool HasBackdrop() const { return m_backdrop.HasBackdrop(); }
    void AskForBackdrop();
    void ClearBackdrop();
    bool HasOverlay() const { return m_record.overlay; }
    void ToggleGrid();
    bool IsGridLocked() const { return m_lockedGrid.has_value(); }
    void ToggleGridLock();
    bool IsMaximized() const { return m_record.maximized; }
    /// A disabled pane shows only its background and answers the mouse only with its menu.
    bool IsDisabled() const { return m_record.disabled; }
    void SetDisabled(bool disabled);

    /// Paints at the next turn of the event loop, or at once. Every setter here does it.
    void Redraw(bool now = false);
    /// Shows the backdrop without the scene in front of it, until the next `Redraw`.
    void ShowBackdrop();
    void InvalidateTextureCache();
    const FrameStatistics& GetLastFrame() const { return m_lastFrame; }
    unsigned GetFrameCount() const { return m_frameRate.GetFrameCount(); }
    /// For an edit mode while it draws its overlay.
    void DrawText3D(const std::string& text, uint32_t color, const Vector3& position);
    /// Likewise: the texture of a material's image map, and that of the ring that shows a weld's radius; 0 for none.
    const MaterialTexture& FindTexture(const std::string& material);
    unsigned FindWeldMarker();

    /// Carries out a command for this pane, as its menu does; false when nobody takes it.
    bool ViewPopupPress(CommandId id);

    bool Save(Stream& stream) const;
    /// Camera and backdrop follow in `ResolveAfterLoad`, once the scene is there.
    bool Load(Stream& stream);
    /// The record has the range that the pane shows. This is the one without what zooms had to reach.
    void SaveOwnRange(Stream& stream) const;
    /// After `Load`. An older file doesn't have it: then it is the usual one, unless the record's is narrower.
    void LoadOwnRange(Stream& stream);
    void ResolveAfterLoad();

    // ---- Called by no program so far.

    /// The picture stays the same.
    void SetShortcuts(Shortcuts shortcuts) { m_shortcuts = shortcuts; }
    Shortcuts GetShortcuts() const { return m_shortcuts; }

signals:
    /// What the pane shows, or how, may have changed.
    void displayChanged();

protected:
    bool event(QEvent* event) override;
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;
    void initializeGL() override;
    void paintGL() override;
    void resizeEvent(QResizeEvent* event) override;

private:
    friend class PaneArrangement; // decides which pane is maximised

    /// The type's own settings, as in a new pane.
    void ResetSettings(ViewType type);
    /// What an earlier zoom had to reach could cover everything else where near faces cover far ones, and be what the
    /// user has cut away.
    void ForgetCoveringRange();
    ViewSettings GetUsualSettings() const;
    /// The user has moved a clipping plane into the usual range.
    bool CutsSceneOpen() const;
    /// What the pane shows beyond that range stays until the next zoom.
    void ReturnToLoadedRange();
    SceneView GetSceneView();
    /// Of the selected object, or else of the scene, where the pane shows it.
    Vector3 FindCentre() const;
    void FitCameraToPane();
    void StartOpenGL();
    /// Lets go of all that lives in the context.
    void ShutdownOpenGL();
    /// The same with the backdrop and the settings windows.
    void DeInit();

    ViewController& m_controller;
    ViewRecord m_record; ///< its backdrop and camera name only wait here for `ResolveAfterLoad`
    std::optional<std::pair<double, double>> m_loadedRange; ///< waits there too
    PaneHistory m_history;
    ObjectLink m_camera;
    Backdrop m_backdrop;
    std::optional<GridSpacing> m_lockedGrid;
    bool m_backdropOnly = false;
    Shortcuts m_shortcuts = Shortcuts::WherePaying;
    bool m_wasSlow = false;        ///< the last frame
    bool m_hasPixelFormat = false; ///< Without one the pane shows only its background.
    QSize m_bufferSize;            ///< that the frame buffer was last made for
    FrameRate m_frameRate;
    FrameStatistics m_lastFrame;
    std::unique_ptr<PaneMouse> m_mouse;
    std::unique_ptr<FramePainter> m_painter; ///< while there is a context
    std::unique_ptr<CDlgOpenGLSettings> m_settingsWindow;
    std::unique_ptr<CDlgPolygonOffset> m_offsetWindow;
};

} // namespace zelto
