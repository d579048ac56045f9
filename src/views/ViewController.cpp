/*
 * Makes the panes and passes scene changes, commands, file state and rendered lines on to them. A
 * command runs through the command object, which can ask back for its pane: the one named for the
 * call, or else the one under the cursor. Opening a scene takes two steps, LoadState from the
 * stream and then AfterSceneLoad, with a flag between them that tells whether a state was read. A
 * render goes through start, lines and stop, and each step looks up its panes anew.
 */
#include "views/ViewController.h"

#include "controls/commands/CommandList.h"
#include "foundation/files/HomeFolder.h"
#include "foundation/files/Stream.h"
#include "foundation/log/LifeLog.h"
#include "foundation/log/TraceScope.h"
#include "foundation/settings/GlobalState.h"
#include "imaging/CPixelBitmap.h"
#include "model/CZeltoDoc.h"
#include "views/BaseView.h"
#include "views/PaneHooks.h"
#include "views/input/PaneCommands.h"
#include "views/input/PaneMenu.h"
#include "views/input/PaneMouse.h"
#include "views/layout/PaneArrangement.h"
#include "views/opengl/OpenGLSetup.h"
#include "views/overlay/Pictures.h"
#include "views/paint/GeometryCache.h"

#include <QApplication>
#include <QContextMenuEvent>
#include <QPainter>
#include <QScopedValueRollback>

namespace zelto {
namespace {

// Indexed by pane number in InitViews, so it needs an entry for each of the kViewCount panes.
constexpr ViewType kStartTypes[] = {ViewType::Front, ViewType::Top, ViewType::Side, ViewType::Perspective};

// The first stream version with a record for the last pane.
constexpr int kSinceFourthPane = 30;

/// The default window, as 4 to 3 as it is meant, with its middle in the middle of the pane.
WorldWindow CentreDefaultWindow(PaneProjection pane)
{
    // The real size must be kept first: the projection is then made to claim 4 by 3 pixels, and
    // ResizeAboutCentre takes it from that shape to the real one.
    const QSize size(pane.width, pane.height);
    pane.window = {};
    pane.width = 4;
    pane.height = 3;
    pane.ResizeAboutCentre(size);
    return pane.window;
}

} // namespace

void ViewController::PrepareOpenGL(bool forceSoftware)
{
    if (forceSoftware)
        qputenv("LIBGL_ALWAYS_SOFTWARE", "1");
    // Qt applies the default format to surfaces made later, so panes that already exist would not
    // take it up.
    QSurfaceFormat::setDefaultFormat(GetPaneFormat());
}

ViewController::ViewController(PaneEditor& editor, const SceneContext& context, QWidget* parent)
    : QWidget(parent), m_editor(editor), m_sceneContext(context), m_commands(std::make_unique<PaneCommands>(*this)),
      m_geometry(std::make_unique<GeometryCache>())
{
    InitViews();
    setMinimumSize(200, 150);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    // The arrangement is handed this controller, so the panes already exist when its constructor
    // runs.
    m_arrangement = std::make_unique<PaneArrangement>(*this, context.state.HomeFolder + home::kViewLayouts);
}

ViewController::~ViewController()
{
    ShutdownLog("ViewController::dtor.");
    ShutdownLog("deleting view sets..");
    m_arrangement.reset();
    ShutdownLog("-> ViewController::DestroyWindow..\ndeleting Views.");
    // The panes go while the geometry cache and the other shared members still live, so that a
    // pane can reach them through its controller while it shuts down.
    for (auto& pane : m_panes)
        pane.reset();
    ShutdownLog("<- ViewController::DestroyWindow..done.");
}

void ViewController::InitViews()
{
    for (int i = 0; i < kViewCount; ++i) {
        m_panes[i] = std::make_unique<BaseView>(*this, kStartTypes[i]);
        // Index 0 becomes "View1". The object name stays the same in every language, while the
        // accessible name is translated.
        m_panes[i]->setObjectName(QString("View%1").arg(i + 1));
        m_panes[i]->setAccessibleName(tr("View %1").arg(i + 1));
    }
}

BaseView* ViewController::GetViewUnderCursor() const
{
    // This finds the topmost widget, so a dialog lying over a pane makes the result null.
    const QWidget* widget = QApplication::widgetAt(QCursor::pos());
    for (const auto& pane : m_panes) {
        if (pane.get() == widget)
            return pane.get();
    }
    return nullptr;
}

double ViewController::GetFlatWidth() const
{
    double width = 0.0;
    for (const auto& pane : m_panes) {
        // World units per pixel times pixels: 0.5 units and 800 pixels make 400. Panes that don't
        // show the world flat are passed over, and when none does, the default window's width is
        // returned.
        if (const PaneProjection projection = pane->GetProjection(); projection.ShowsWorldFlat())
            width = std::max(width, projection.GetPixelSize() * projection.width);
    }
    return width > 0.0 ? width : WorldWindow().size.x;
}

bool ViewController::IsDragging() const
{
    return std::ranges::any_of(m_panes, [](const auto& pane) { return pane->GetMouse().IsDragging(); });
}

const CommandList& ViewController::GetCommandList() const
{
    // An empty list stands in until one is set, so callers need no null check.
    static const CommandList kWithoutKeys;
    return m_commandList ? *m_commandList : kWithoutKeys;
}

PaneHooks& ViewController::GetPaneHooks() const
{
    static PaneHooks idle;
    return m_hooks ? *m_hooks : idle;
}

void ViewController::InvalidateViews(bool now)
{
    Camera* active = m_editor.GetDocument().GetCameraList().GetActive();
    for (const auto& pane : m_panes) {
        pane->AttachCamera(active, false);
        // A changed tool or selection can call for another cursor although the mouse has not
        // moved.
        if (pane->underMouse())
            pane->GetMouse().SetHoverCursor();
        pane->Redraw();
    }
    if (now)
        repaint();
}

void ViewController::InvalidateTextureCaches()
{
    for (const auto& pane : m_panes)
        pane->InvalidateTextureCache();
}

void ViewController::OnCameraRemoved(const Camera* camera)
{
    for (const auto& pane : m_panes)
        pane->DetachCamera(camera);
}

void ViewController::DetachAllCameras()
{
    for (const auto& pane : m_panes) {
        // A drag may be changing the very camera that is about to go, so it is cancelled while the
        // pane still has it.
        pane->GetMouse().CancelDrag();
        pane->AttachCamera(nullptr, true);
    }
}

void ViewController::ClearBackdrops()
{
    for (const auto& pane : m_panes)
        pane->ClearBackdrop();
}

std::optional<CommandState> ViewController::Query(CommandId id) const
{
    return m_commands->Query(id);
}

bool ViewController::Execute(CommandId id)
{
    return m_commands->Execute(id);
}

bool ViewController::ExecuteFor(BaseView& pane, CommandId id)
{
    // The former target comes back on every way out, also when one command runs another for a
    // different pane.
    const QScopedValueRollback target(m_commandPane, &pane);
    return Execute(id);
}

BaseView* ViewController::GetCommandPane() const
{
    return m_commandPane ? m_commandPane : GetViewUnderCursor();
}

void ViewController::OnPopupChosen(BaseView& pane, CommandId id)
{
    // Stored before the command runs, so it is remembered even when nobody takes it.
    m_lastPopupCommand = id;
    if (!pane.ViewPopupPress(id))
        QApplication::beep();
}

void ViewController::contextMenuEvent(QContextMenuEvent* event)
{
    // A right click is the panes' own, since it may become a drag.
    BaseView* pane = event->reason() == QContextMenuEvent::Keyboard && !IsDragging() ? GetViewUnderCursor() : nullptr;
    // The menu opens at the cursor, by which the pane was found too. An ignored event goes on to
    // the parent widget.
    pane ? ShowPaneMenu(*pane, pane->mapFromGlobal(QCursor::pos())) : event->ignore();
}

void ViewController::resizeEvent(QResizeEvent*)
{
    m_arrangement->OnWindowResized();
}

void ViewController::paintEvent(QPaintEvent*)
{
    // What the panes leave free are the lines between them.
    const QColor background = QColor::fromRgb(m_sceneContext.state.GetColor("Viewports", "Background"));
    // A factor of 300 divides the color's brightness by three, so a value of 150 becomes 50.
    QPainter(this).fillRect(rect(), background.darker(300));
}

void ViewController::SaveState(Stream& stream) const
{
    // LoadState reads in this same order: pane records, arrangement, own ranges. A change here
    // needs its match there.
    for (const auto& pane : m_panes)
        pane->Save(stream);
    m_arrangement->Save(stream);
    for (const auto& pane : m_panes) // last, where older versions pass over it
        pane->SaveOwnRange(stream);
}

void ViewController::LoadState(Stream& stream)
{
    m_arrangement->ForgetMaximized();
    for (const auto& pane : m_panes) {
        // A version 29 stream holds one record fewer. Reading one for the last pane would eat into
        // the arrangement's data, so that pane gets a fixed type instead.
        if (pane == m_panes.back() && stream.GetVersion() < kSinceFourthPane)
            pane->SetViewType(ViewType::Perspective);
        else
            pane->Load(stream);
    }
    m_arrangement->Load(stream);
    for (const auto& pane : m_panes)
        pane->LoadOwnRange(stream);
    m_stateLoaded = true;
}

void ViewController::AfterSceneLoad()
{
    for (const auto& pane : m_panes) {
        // Without a loaded state the windows are still those of the previous scene. A UV pane is
        // fitted after the default window is set, since the fit has to have the last word.
        if (!m_stateLoaded) {
            pane->SetWorldWindow(CentreDefaultWindow(pane->GetProjection()));
            if (pane->GetViewType() == ViewType::UV)
                pane->FitTextureSquare();
        }
        pane->ResolveAfterLoad();
    }
    // Cleared so that a later scene without a state gets the default windows again.
    m_stateLoaded = false;
}

std::unique_ptr<CPixelBitmap> ViewController::GetThumbnail(int width, int height)
{
    for (const auto& pane : m_panes) {
        // A disabled pane shows only its background, which would make an empty thumbnail.
        if (pane->GetViewType() != ViewType::Perspective || !pane->GetCamera() || pane->IsDisabled())
            continue;
        TraceScope step(1, "Retrieve OpenGL Bitmap");
        // Qt renders the pane for this call and reads the pixels back, so the picture doesn't
        // depend on an earlier paint.
        const QImage picture = pane->grabFramebuffer();
        step.Start("Render to Thumbnail");
        return CreateThumbnail(picture, {width, height}, m_sceneContext.state.GetColor("Viewports", "Background"));
    }
    return nullptr;
}

std::vector<BaseView*> ViewController::GetRenderViews() const
{
    const Camera* active = m_editor.GetDocument().GetCameraList().GetActive();
    std::vector<BaseView*> panes;
    for (const auto& pane : m_panes) {
        // With no active camera the list stays empty, and the render calls below then touch no
        // pane.
        if (active && pane->GetViewType() == ViewType::Perspective && pane->GetCamera() == active)
            panes.push_back(pane.get());
    }
    return panes;
}

void ViewController::OnRenderStarted(int width, int height)
{
    for (BaseView* pane : GetRenderViews()) {
        pane->GetBackdrop().BeginRender(width, height, m_editor.GetDocument().GetRenderRegion());
        pane->Redraw();
    }
}

bool ViewController::OnRenderLine(int line, int pixelCount, const uint8_t* pixels)
{
    // When no pane shows the render, a line still counts as taken, so the caller goes on counting.
    bool taken = true;
    for (BaseView* pane : GetRenderViews()) {
        // The buffer must hold three bytes a pixel: 640 pixels need 1920. A negative count becomes
        // an empty span instead of wrapping to a huge size.
        const Backdrop::LineResult result =
            pane->GetBackdrop().LineRendered(line, {pixels, 3 * size_t(std::max(pixelCount, 0))});
        if (result == Backdrop::LineResult::Shown)
            pane->ShowBackdrop();
        taken = result != Backdrop::LineResult::Rejected;
    }
    return taken;
}

void ViewController::OnRenderStopped()
{
    for (BaseView* pane : GetRenderViews()) {
        // A pane may have joined the list after the render began. Its backdrop then holds no
        // render and is left as it is.
        if (!pane->GetBackdrop().IsRender())
            continue;
        pane->GetBackdrop().FinishRenderBackdrop();
        pane->ShowBackdrop();
    }
}

} // namespace zelto
