#pragma once

#include "controls/commands/CommandId.h"
#include "views/projection/PaneProjection.h"
#include "views/settings/ViewSettings.h"

#include <QOpenGLWidget>

#include <cstdint>
#include <functional>
#include <memory>

namespace zelto {

class Backdrop;
class BaseObject;
class Camera;
class ViewController;
struct FrameStatistics;
struct ViewRecord;

/// One pane: a window onto the scene. It holds what the pane shows and how; projecting, painting, picking, the
/// mouse and the menu are the work of the classes in the sub-folders.
class BaseView : public QOpenGLWidget {
    Q_OBJECT

public:
    BaseView(ViewController& controller, ViewType type);
    ~BaseView() override;

    ViewController& GetController() const { return m_controller; }

    ViewType GetViewType() const;
    /// Changes nothing but the type.
    void SetViewType(ViewType type);
    /// Also flat panes have one: it gives their light when the scene has none.
    Camera* GetCamera() const;
    /// Without force a camera that is attached stays.
    void AttachCamera(Camera* camera, bool force);
    void DetachCamera(const Camera* camera);

    /// The pane's mapping at this moment, with all conversions between pixels and the world.
    PaneProjection GetProjection() const;
    /// Each of these repaints.
    void SetWorldWindow(const WorldWindow& window);
    void FitWindow(const Vector3& min, const Vector3& max);

    /// The object, bound, material instance or camera nearest to the viewer inside the rectangle, or null.
    BaseObject* FindObjectByArea(const IntRect& rectangle) const;
    /// Hands the next left click to the function, or none after Escape or a right click. False during a drag.
    bool TrackPoint(std::function<void(std::optional<QPoint>)> done);

    const ViewSettings& GetSettings() const;
    void SetSettings(const ViewSettings& settings);
    Backdrop& GetBackdrop() const;

    /// Paints at the next turn of the event loop, or at once.
    void Redraw(bool now = false);
    /// Carries out one of the pane commands.
    void ViewPopupPress(CommandId id);

    bool IsMaximized() const;
    /// A disabled pane shows only its background and ignores the mouse.
    bool IsDisabled() const;

private:
    ViewController& m_controller;
};

} // namespace zelto
