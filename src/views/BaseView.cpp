/*
 * Runs one pane as an OpenGL widget that shows the scene flat, in perspective or as a UV map. The
 * view type, settings and world window live in m_record, and GetProjection combines them with the
 * history and the attached camera into the projection that drawing, picking, fitting and saving
 * share. Methods that change this state finish with a redraw, and paintGL then hands a fresh
 * SceneView to the painter. The painter exists only between StartOpenGL and ShutdownOpenGL. After
 * Load, ResolveAfterLoad has to run before the camera and backdrop that were read take effect.
 */
#include "views/BaseView.h"

#include "foundation/files/Stream.h"
#include "foundation/log/LifeLog.h"
#include "foundation/log/ProfileTimer.h"
#include "foundation/settings/GlobalState.h"
#include "model/CZeltoDoc.h"
#include "model/objects/Camera.h"
#include "model/objects/lights/Light.h"
#include "model/wires/Wire.h"
#include "views/EditModePainter.h"
#include "views/ViewController.h"
#include "views/backdrop/CDlgBackDrop.h"
#include "views/input/PaneMouse.h"
#include "views/opengl/FramePainter.h"
#include "views/opengl/OpenGLSetup.h"
#include "views/paint/Picking.h"
#include "views/paint/SceneView.h"
#include "views/settings/CDlgOpenGLSettings.h"
#include "views/settings/CDlgPolygonOffset.h"

#include <QHideEvent>
#include <QOpenGLContext>

#include <cmath>
#include <tuple>
#include <utility>

namespace zelto {
namespace {

/// The faces of a UV pane let their image map show through.
constexpr int kUVAlpha = 128;
/// Automatic clipping lies this many times nearer, and farther, than the look-at point.
constexpr double kClippingRange = 50.0;
constexpr double kZoomMargin = 1.0 / 15;
constexpr double kSlowFrame = 15.0; ///< In milliseconds.

} // namespace

BaseView::BaseView(ViewController& controller, ViewType type)
    : QOpenGLWidget(&controller), m_controller(controller), m_backdrop(controller.GetSceneContext()),
      m_mouse(std::make_unique<PaneMouse>(*this))
{
    // Every pane starts with the settings of a flat one, so the first perspective pane shows the scene's lights.
    m_record.settings.LoadDefaultSettings(ViewType::Top);
    m_record.type = type;

    StartupLog("Calling SetWindowPixelFormat");
    // The result is kept for initializeGL, which starts OpenGL only if this worked.
    m_hasPixelFormat = SetWindowPixelFormat(*this, controller.GetSceneContext().state.ForceOpenGLSoftware);
    // Lets move events arrive while no button is pressed, too.
    setMouseTracking(true);
    setFocusPolicy(Qt::ClickFocus);
}

BaseView::~BaseView()
{
    ShutdownLog("-> BaseView::~BaseView");
    // Has to happen here, while the QOpenGLWidget part and its context still exist, because the
    // painter is destroyed with that context current.
    DeInit();
    ShutdownLog("<- BaseView::~BaseView");
}

void BaseView::SetViewType(ViewType type)
{
    m_mouse->CancelDrag();
    if (type != GetViewType()) {
        // Those of a camera would clip the scene in a flat view.
        ResetSettings(type);
        // Runs before the type is stored, since GetProjection still has to carry the old type. The
        // centre is passed as a function, so it is worked out only if the history asks for it.
        m_record.window = m_history.ChangeView(
            GetProjection(), type, [this] { return FindCentre(); }, m_controller.GetFlatWidth());
        m_record.type = type;
    }
    FitCameraToPane();
    Redraw();
}

void BaseView::ResetSettings(ViewType type)
{
    m_record.settings.LoadDefaultSettings(type);
    ForgetCoveringRange();
}

void BaseView::ForgetCoveringRange()
{
    // A range widened by the history survives only in a view without solid faces whose own
    // clipping is no narrower than the usual one.
    if (m_record.settings.HasSolidFaces() || CutsSceneOpen())
        m_history.ForgetRange();
}

// Takes the middle of the selected object or, if that has no extents, of all drawn objects except
// lights. A box from (0, 0, 0) to (4, 2, 0) gives (2, 1, 0), which then goes through the model
// transform of the edit mode, if there is one. With nothing to measure, the result is the origin.
Vector3 BaseView::FindCentre() const
{
    const PaneEditor& editor = m_controller.GetPaneEditor();
    const CZeltoDoc& document = editor.GetDocument();
    BaseObject* selected = editor.GetSelectedObject();
    const Object* object = selected ? selected->AsObject() : nullptr;
    Vector3 min, max;
    bool found = object && object->GetExtents(min, max, true);
    if (!found) {
        ResetBounds(min, max);
        // The operator |= calls GetExtents for each object; a short-circuiting || would stop
        // growing the box after the first hit.
        for (const auto& each : document.GetObjectList()) {
            // A sun stands far from everything.
            if (document.IsDrawn(*each) && !dynamic_cast<const Light*>(each.get()))
                found |= each->GetExtents(min, max, false);
        }
    }
    return found ? (min + max) / 2.0 * editor.GetEditModePainter().GetModelTransform().value_or(Matrix4()) : Vector3();
}

Camera* BaseView::GetCamera() const
{
    return static_cast<Camera*>(m_camera.Get());
}

// Without force, a pane that has a camera keeps it. A null camera together with force detaches the
// present one.
void BaseView::AttachCamera(Camera* camera, bool force)
{
    if (camera == GetCamera() || (m_camera && !force))
        return;
    // In a flat view the camera doesn't decide what is shown, so a drag there may go on.
    if (m_camera && GetViewType() == ViewType::Perspective)
        m_mouse->CancelDrag();
    m_camera.Set(camera);
    FitCameraToPane();
    Redraw();
}

void BaseView::DetachCamera(const Camera* camera)
{
    if (camera == GetCamera())
        AttachCamera(nullptr, true);
}

void BaseView::FitCameraToPane()
{
    Camera* camera = GetCamera();
    if (!camera || GetViewType() != ViewType::Perspective)
        return;
    // The wire is rebuilt for the new ratio, and all panes are updated because the camera may be
    // drawn in the others.
    camera->SetViewportRatio(GetProjection().GetViewportRatio());
    camera->InitWire();
    for (int i = 0; i < m_controller.GetViewCount(); ++i)
        m_controller.GetViewByIndex(i).update();
}

PaneProjection BaseView::GetProjection() const
{
    // The size is held at 1 or more, so that a collapsed pane doesn't yield a ratio with zero in
    // it.
    const ViewSettings& settings = m_record.settings;
    PaneProjection projection{m_record.type, std::max(width(), 1),  std::max(height(), 1), m_record.window,
                              std::nullopt,  settings.nearClipping, settings.farClipping};
    m_history.WidenRange(projection);
    if (!m_camera)
        return projection;
    projection.camera = CameraPose::Of(*GetCamera());
    const double distance = (projection.camera->target - projection.camera->eye).Length();
    // Replaces both the pane's own range and the widened one. A target 10 away from the eye gives
    // clipping from 0.2 to 500. The lower limit on the distance avoids a near plane at zero when
    // eye and target coincide.
    if (projection.IsPerspective() && settings.autoClipping && distance > 1e-9) {
        projection.nearClipping = distance / kClippingRange;
        projection.farClipping = distance * kClippingRange;
    }
    return projection;
}

void BaseView::SetWorldWindow(const WorldWindow& window)
{
    // In perspective a changed window starts a new history, while flat views keep theirs, with the
    // range it has gathered.
    if (GetViewType() == ViewType::Perspective && window != m_record.window)
        m_history = PaneHistory(window);
    m_record.window = window;
    Redraw();
}

void BaseView::FitWindow(const Vector3& min, const Vector3& max)
{
    PaneProjection projection = GetProjection();
    projection.FitWindow(min, max);
    SetWorldWindow(projection.window);
}

void BaseView::FitTextureSquare()
{
    // Fits the texture square from 0 to 1 with a margin, so from -0.1 to 1.1.
    constexpr double kMargin = 0.1;
    FitWindow(Vector3(-kMargin), Vector3(1.0 + kMargin));
}

void BaseView::ZoomTo(const Vector3& min, const Vector3& max)
{
    // The history gets the bare box, without the margin that is added below, and only for flat
    // views.
    if (GetProjection().ShowsWorldFlat()) {
        ForgetCoveringRange();
        m_history.AddZoom(min, max);
    }
    // Both sides get the margin: a box from 0 to 30 is fitted as -2 to 32.
    const Vector3 margin = (max - min) * kZoomMargin;
    FitWindow(min - margin, max + margin);
}

// Drawing and picking both start from this, so a click meets what is on the screen. A flat pane
// may have a camera attached as well, but lookingThrough is set only in perspective.
SceneView BaseView::GetSceneView()
{
    const PaneEditor& editor = m_controller.GetPaneEditor();
    return {.document = editor.GetDocument(),
            .projection = GetProjection(),
            .settings = m_record.settings,
            .tools = editor.GetToolSwitches(),
            .selected = editor.GetSelectedObject(),
            .highlighted = editor.GetHighlightedObject(),
            .lookingThrough = GetViewType() == ViewType::Perspective ? GetCamera() : nullptr,
            .editMode = &editor.GetEditModePainter(),
            .pane = this};
}

BaseObject* BaseView::FindObjectByArea(const IntRect& rectangle)
{
    return PickObject(GetSceneView(), m_controller.GetGeometryCache(), rectangle);
}

void BaseView::SetSettings(const ViewSettings& settings)
{
    const ViewSettings before = std::exchange(m_record.settings, settings);
    m_record.settings.Repair(before);
    Redraw();
}

ViewSettings BaseView::GetUsualSettings() const
{
    // Starts from a copy, so that whatever the defaults don't touch keeps its present value.
    ViewSettings usual = m_record.settings;
    usual.LoadDefaultSettings(GetViewType());
    return usual;
}

bool BaseView::CutsSceneOpen() const
{
    const ViewSettings usual = GetUsualSettings();
    // Either plane inside the usual range is enough. If that is -100 to 100, then -50 to 100 cuts
    // the scene, but -200 to 200 does not.
    return m_record.settings.nearClipping > usual.nearClipping || m_record.settings.farClipping < usual.farClipping;
}

void BaseView::SetClippingPlane(ClippingPlane plane, double distance)
{
    // Read before the history forgets its range, so that the plane that isn't being set stays
    // where it was seen. The range on show thereby becomes the pane's own.
    const PaneProjection shown = GetProjection();
    m_history.ForgetRange();
    ViewSettings settings = m_record.settings;
    settings.nearClipping = shown.nearClipping;
    settings.farClipping = shown.farClipping;
    SetClipping(settings, plane, distance);
    SetSettings(settings);
}

void BaseView::ShowOpenGLSettings()
{
    // Made on first use, then kept and shown again until DeInit.
    if (!m_settingsWindow)
        m_settingsWindow = std::make_unique<CDlgOpenGLSettings>(*this);
    m_settingsWindow->ShowInFront();
}

void BaseView::ShowPolygonOffsets()
{
    if (!m_offsetWindow)
        m_offsetWindow = std::make_unique<CDlgPolygonOffset>(*this);
    m_offsetWindow->ShowInFront();
}

void BaseView::SetDisabled(bool disabled)
{
    m_mouse->CancelDrag();
    m_record.disabled = disabled;
    Redraw();
}

void BaseView::Redraw(bool now)
{
    // Set again at each redraw, so that new settings or a loaded record can't make a UV pane
    // opaque.
    if (GetViewType() == ViewType::UV)
        m_record.settings.alpha = kUVAlpha;
    m_backdropOnly = false;
    now ? repaint() : update();
    emit displayChanged();
}

void BaseView::ShowBackdrop()
{
    // Calls update() directly, because Redraw would clear the flag again and announce a change.
    // The flag holds until the next Redraw.
    m_backdropOnly = HasBackdrop();
    update();
}

void BaseView::InvalidateTextureCache()
{
    if (m_painter)
        m_painter->InvalidateTextures();
    update();
}

void BaseView::DrawText3D(const std::string& text, uint32_t color, const Vector3& position)
{
    if (m_painter)
        m_painter->DrawText3D({position, text, color});
}

const MaterialTexture& BaseView::FindTexture(const std::string& material)
{
    // Needs a running painter, so it may be called only between StartOpenGL and ShutdownOpenGL.
    // The same goes for FindWeldMarker.
    return m_painter->GetTextures().FindTexture(material, m_controller.GetPaneEditor().GetDocument());
}

unsigned BaseView::FindWeldMarker()
{
    return m_painter->GetTextures().FindWeldMarker(m_controller.GetSceneContext().state);
}

bool BaseView::ViewPopupPress(CommandId id)
{
    return m_controller.ExecuteFor(*this, id);
}

void BaseView::SetRenderMode(RenderMode mode)
{
    m_record.settings.renderMode = mode;
    InvalidateTextureCache();
    Redraw();
}

void BaseView::ToggleGrid()
{
    // Both switches follow the overlay and end up equal, even if they differed before.
    m_record.overlay = m_record.settings.doGrid = !m_record.overlay;
    Redraw();
}

void BaseView::ToggleGridLock()
{
    // Locking keeps the spacing that suits the present projection, so later zooms don't change the
    // grid until it is unlocked.
    m_lockedGrid = m_lockedGrid ? std::nullopt : std::optional(GridSpacing::For(GetProjection()));
    Redraw();
}

void BaseView::ClearBackdrop()
{
    m_backdrop.ReleaseBackdrop();
    Redraw();
}

void BaseView::AskForBackdrop()
{
    CDlgBackDrop dialog(m_backdrop, GetViewType() == ViewType::Perspective, m_controller.GetSceneContext().files,
                        window());
    if (dialog.exec() != QDialog::Accepted)
        return;
    m_backdrop.Choose(dialog.GetSettings());
    Redraw();
}

void BaseView::ChooseView(ViewType type, Camera* camera)
{
    // SetViewType resets the settings only when the type changes. Doing it here as well makes
    // choosing the present type return to the defaults.
    ResetSettings(type);
    SetViewType(type);
    AttachCamera(camera, true);
}

bool BaseView::Save(Stream& stream) const
{
    // Works on a copy, because the record stores the range as shown, with any widening or
    // automatic clipping, while the pane goes on with its own. SaveOwnRange writes that one
    // separately.
    ViewRecord record = m_record;
    const PaneProjection projection = GetProjection();
    record.settings.nearClipping = projection.nearClipping;
    record.settings.farClipping = projection.farClipping;
    record.backdrop = m_backdrop.GetSettings();
    record.visible = !isHidden();
    record.cameraName = m_camera ? m_camera->GetName() : std::string();
    return record.Save(stream);
}

bool BaseView::Load(Stream& stream)
{
    // Fills only the record. The camera is still just a name in it, and the backdrop only
    // settings.
    m_mouse->CancelDrag();
    Redraw();
    return m_record.Load(stream);
}

void BaseView::SaveOwnRange(Stream& stream) const
{
    stream.WriteDouble(m_record.settings.nearClipping);
    stream.WriteDouble(m_record.settings.farClipping);
}

void BaseView::LoadOwnRange(Stream& stream)
{
    // Reads near, then far, as SaveOwnRange writes them. If they are missing or not finite, a flat
    // pane that doesn't cut the scene takes the usual range, and other panes keep what the record
    // holds. Load has to come first, since the fallback looks at the record.
    double nearest = 0.0, farthest = 0.0;
    if (stream.ReadDouble(nearest) && stream.ReadDouble(farthest) && std::isfinite(nearest) && std::isfinite(farthest))
        m_loadedRange = {nearest, farthest};
    else if (const ViewSettings usual = GetUsualSettings(); GetProjection().ShowsWorldFlat() && !CutsSceneOpen())
        m_loadedRange = {usual.nearClipping, usual.farClipping}; // a zoom may have widened it
}

void BaseView::ReturnToLoadedRange()
{
    const auto own = std::exchange(m_loadedRange, std::nullopt);
    if (!own)
        return;
    // The range from the record goes into the history before the pane's own replaces it, so a flat
    // view still covers what it did when it was saved.
    if (const PaneProjection shown = GetProjection(); shown.ShowsWorldFlat())
        m_history.AddRange(shown);
    std::tie(m_record.settings.nearClipping, m_record.settings.farClipping) = *own;
}

void BaseView::ResolveAfterLoad()
{
    CZeltoDoc& document = m_controller.GetPaneEditor().GetDocument();
    CameraList& cameras = document.GetCameraList();
    // Taking the name out of the record makes sure it is looked up only once. If there is no such
    // camera, the pane gets the active one.
    const std::string name = std::exchange(m_record.cameraName, {});
    Camera* camera = name.empty() ? nullptr : cameras.Find(name);
    if (camera)
        cameras.SetActive(camera, false);
    else if (!name.empty())
        ErrorLog("VIEW: Cannot find camera '{}' to attach to view", name);
    AttachCamera(camera ? camera : cameras.GetActive(), true);
    FitCameraToPane();

    // Has to come before ReturnToLoadedRange, which adds to this history. A UV pane starts with an
    // empty one instead of its loaded window.
    m_history = GetViewType() == ViewType::UV ? PaneHistory() : PaneHistory(m_record.window);
    ReturnToLoadedRange();
    m_backdrop.Restore(std::exchange(m_record.backdrop, {}), document.GetScenePath());
    InvalidateTextureCache();
    Redraw();
}

bool BaseView::event(QEvent* event)
{
    // The mouse handler sees each event first, and Qt gets only those it doesn't take.
    return m_mouse->HandleEvent(*event) || QOpenGLWidget::event(event);
}

void BaseView::showEvent(QShowEvent*)
{
    update(); // Qt forgets what was asked for just before the pane was hidden.
}

void BaseView::hideEvent(QHideEvent* event)
{
    if (event->spontaneous()) // the main window is only minimised
        return;
    for (PaneWindow* window : findChildren<PaneWindow*>())
        window->hide();
}

void BaseView::initializeGL()
{
    // Without a pixel format no painter is made, and paintGL then only clears the pane.
    if (m_hasPixelFormat)
        StartOpenGL();
}

void BaseView::StartOpenGL()
{
    StartupLog("Attempting to start OpenGL for view");
    LogDriverInformation();
    m_painter = std::make_unique<FramePainter>(m_controller.GetGeometryCache());
    // A pane that moves to another window gets a new context.
    connect(context(), &QOpenGLContext::aboutToBeDestroyed, this, &BaseView::ShutdownOpenGL);
    StartupLog("Leaving OpenGL Enabling");
}

void BaseView::DeInit()
{
    ShutdownLog("-> BaseView::DeInit ");
    m_backdrop.ReleaseBackdrop();
    ShutdownOpenGL();
    ShutdownLog("Deleting settings dialogs");
    m_offsetWindow.reset();
    m_settingsWindow.reset();
    ShutdownLog("<- BaseView::DeInit ");
}

// Reached from DeInit and from the context's own end, whichever comes first; a second call returns
// at once because the painter is gone.
void BaseView::ShutdownOpenGL()
{
    if (!m_painter)
        return;
    const auto handle = reinterpret_cast<uintptr_t>(context());
    ShutdownLog("-> BaseView::ShutdownOpenGL. GL Context : 0x{:08X}", handle);
    // Ends the connection made in StartOpenGL, so that this context no longer calls back when it
    // is destroyed.
    context()->disconnect(this);
    // The painter has to be destroyed with its own context current, or its textures would not be
    // freed there.
    makeCurrent();
    ShutdownLog("deleting {} OpenGL Texture lists", m_painter->GetTextures().GetCount());
    m_painter.reset();
    ShutdownLog("Clearing context 0x{:08X}.", handle);
    doneCurrent();
    ShutdownLog("<- BaseView::ShutdownOpenGL.");
}

void BaseView::paintGL()
{
    if (IsDisabled() || !m_painter) {
        ClearFrame(m_controller.GetSceneContext().state.GetColor("Viewports", "Background"));
        return;
    }
    const ProfileTimer stopwatch;
    m_lastFrame =
        m_painter->DrawOpenGLScene(GetSceneView(), {.pixelRatio = devicePixelRatio(),
                                                    .overlay = m_record.overlay,
                                                    .lockedGrid = m_lockedGrid,
                                                    .backdrop = &m_backdrop,
                                                    .scene = !m_backdropOnly,
                                                    .frameRate = m_backdropOnly ? QString() : m_frameRate.GetLabel(),
                                                    .shortcuts = m_shortcuts,
                                                    .followsSlowFrame = m_wasSlow});
    // Waits until the drawing is done, so that the stopwatch measures the whole frame and not just
    // the handing over of commands.
    glFinish();
    // Passed to the painter with the next frame: one of 20 ms sets it, one of exactly 15 ms does
    // not.
    m_wasSlow = stopwatch.ElapsedMilliseconds() > kSlowFrame;
    m_frameRate.AddFrame(stopwatch.ElapsedMilliseconds());
}

void BaseView::resizeEvent(QResizeEvent* event)
{
    // Runs even when the base class is skipped below, since the camera's ratio has to follow the
    // pane at once.
    FitCameraToPane();
    // A hidden pane may grow and shrink again. For the same size Qt 6.4 makes a new buffer, but goes on showing the
    // deleted one.
    if (std::exchange(m_bufferSize, size()) != size() || !isValid())
        QOpenGLWidget::resizeEvent(event);
}

} // namespace zelto
