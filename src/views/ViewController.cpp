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
#include "views/layout/DividerHandle.h"
#include "views/layout/ViewLayout.h"
#include "views/opengl/OpenGLSetup.h"
#include "views/overlay/Pictures.h"
#include "views/paint/GeometryCache.h"

#include <QApplication>
#include <QContextMenuEvent>
#include <QPainter>
#include <QScopedValueRollback>

namespace zelto {
namespace {

constexpr ViewType kStartTypes[] = {ViewType::Front, ViewType::Top, ViewType::Side, ViewType::Perspective};

constexpr int kSinceFourthPane = 30;
constexpr int kSinceBrowser = 50;
// The last byte of the state.
constexpr int kBrowserShown = 0x80;
constexpr int kBrowserPaneMask = 0x07;

} // namespace

void ViewController::PrepareOpenGL(bool forceSoftware)
{
    if (forceSoftware)
        qputenv("LIBGL_ALWAYS_SOFTWARE", "1");
    QSurfaceFormat::setDefaultFormat(GetPaneFormat());
}

ViewController::ViewController(PaneEditor& editor, const SceneContext& context, QWidget* parent)
    : QWidget(parent), m_editor(editor), m_sceneContext(context), m_commands(std::make_unique<PaneCommands>(*this)),
      m_geometry(std::make_unique<GeometryCache>()),
      m_layouts(ReadViewLayouts(context.state.HomeFolder + home::kViewLayouts))
{
    InitViews();
    setMinimumSize(200, 150);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    SelectViewSet(FindStartLayout(m_layouts));
}

ViewController::~ViewController()
{
    ShutdownLog("ViewController::dtor.");
    ShutdownLog("deleting view sets..");
    m_dividers.clear();
    m_layouts.clear();
    ShutdownLog("-> ViewController::DestroyWindow..\ndeleting Views.");
    for (auto& pane : m_panes)
        pane.reset();
    ShutdownLog("<- ViewController::DestroyWindow..done.");
}

void ViewController::InitViews()
{
    for (int i = 0; i < kViewCount; ++i) {
        m_panes[i] = std::make_unique<BaseView>(*this, kStartTypes[i]);
        m_panes[i]->setObjectName(QString("View%1").arg(i + 1));
        m_panes[i]->setAccessibleName(tr("View %1").arg(i + 1));
    }
}

BaseView* ViewController::GetViewUnderCursor() const
{
    const QWidget* widget = QApplication::widgetAt(QCursor::pos());
    for (const auto& pane : m_panes) {
        if (pane.get() == widget)
            return pane.get();
    }
    return nullptr;
}

bool ViewController::IsDragging() const
{
    return std::ranges::any_of(m_panes, [](const auto& pane) { return pane->GetMouse().IsDragging(); });
}

const CommandList& ViewController::GetCommandList() const
{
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
    const QScopedValueRollback target(m_commandPane, &pane);
    return Execute(id);
}

BaseView* ViewController::GetCommandPane() const
{
    return m_commandPane ? m_commandPane : GetViewUnderCursor();
}

void ViewController::OnPopupChosen(BaseView& pane, CommandId id)
{
    m_lastPopupCommand = id;
    if (!ExecuteFor(pane, id))
        QApplication::beep();
}

BaseView* ViewController::GetMaximizedView() const
{
    const auto found = std::ranges::find_if(m_panes, &BaseView::IsMaximized);
    return found == m_panes.end() ? nullptr : found->get();
}

void ViewController::MaximizeView(BaseView& pane)
{
    if (pane.IsDisabled())
        return;
    for (const auto& each : m_panes)
        each->m_record.maximized = each.get() == &pane;
    RearrangeViews(Keep::Centre);
}

void ViewController::RestoreViews()
{
    for (const auto& pane : m_panes)
        pane->m_record.maximized = false;
    RearrangeViews(Keep::Centre);
}

void ViewController::SetPaneCover(QWidget* cover)
{
    m_cover = cover;
    m_covered = nullptr;
    if (m_cover)
        m_cover->hide();
}

void ViewController::CoverPane(BaseView* pane)
{
    m_covered = m_cover ? pane : nullptr;
    LayoutViews(Keep::Centre);
}

QString ViewController::GetArrangement() const
{
    const ViewLayout& layout = m_layouts[m_currentLayout];
    QStringList places;
    for (const ViewDivider& divider : layout.GetDividers())
        places << QString::number(divider.position);
    return places.join(' ') + ':' + QString::fromStdString(layout.GetName());
}

void ViewController::SetArrangement(const QString& arrangement)
{
    const auto layout = std::ranges::find(m_layouts, arrangement.section(':', 1).toStdString(), &ViewLayout::GetName);
    if (!arrangement.contains(':') || layout == m_layouts.end())
        return;
    const QStringList places = arrangement.section(':', 0, 0).split(' ');
    const int count = int(std::min(places.size(), qsizetype(layout->GetDividers().size())));
    // Several rounds: a divider may have to wait for the one that limits it.
    for (int round = 0; round < count; ++round) {
        for (int i = 0; i < count; ++i)
            layout->SetValue(i, places[i].toInt());
    }
    SelectViewSet(int(layout - m_layouts.begin()));
}

void ViewController::SelectViewSet(int index)
{
    if (index < 0 || index >= int(m_layouts.size()))
        return;
    m_currentLayout = index;
    ViewLayout& layout = m_layouts[index];

    m_dividers.clear();
    for (int i = 0; i < int(layout.GetDividers().size()); ++i) {
        m_dividers.push_back(std::make_unique<DividerHandle>(layout.GetDividers()[i].vertical, this));
        connect(m_dividers.back().get(), &DividerHandle::draggedTo, this, [this, &layout, i](int percent) {
            if (layout.SetValue(i, percent))
                RearrangeViews(Keep::Centre);
        });
    }
    for (int i = 0; i < kViewCount; ++i) {
        if (std::ranges::count(layout.GetPlacements(), i, &ViewPlacement::viewIndex))
            m_panes[i]->SetDisabled(false);
        else
            m_panes[i]->m_record.maximized = false;
    }
    RearrangeViews(Keep::Centre);
}

void ViewController::RearrangeViews(Keep keep)
{
    LayoutViews(keep);
    emit panesLaidOut();
}

void ViewController::PlaceView(BaseView& pane, const QRect& place, Keep keep)
{
    PaneProjection projection = pane.GetProjection();
    projection.ResizeAboutCentre(place.size());
    if (keep == Keep::Centre && isVisible())
        pane.m_record.window = projection.window;
    pane.setGeometry(place);
}

void ViewController::LayoutViews(Keep keep)
{
    const ViewLayout& layout = m_layouts[m_currentLayout];
    const BaseView* maximized = GetMaximizedView();
    bool coverShown = false;
    for (int i = 0; i < kViewCount; ++i) {
        BaseView& pane = *m_panes[i];
        const QRect place = &pane == maximized ? rect() : layout.GetPaneRect(i, size());
        if (!place.isEmpty())
            PlaceView(pane, place, keep);
        const bool shown = !place.isEmpty() && (!maximized || &pane == maximized);
        pane.setVisible(shown && &pane != m_covered);
        if (&pane == m_covered) {
            m_cover->setGeometry(pane.geometry());
            coverShown = shown;
        }
    }
    if (m_cover)
        m_cover->setVisible(coverShown);
    for (int i = 0; i < int(m_dividers.size()); ++i) {
        m_dividers[i]->CoverLine(layout.GetDividerRect(i, size()));
        // One that is stuck may lie over the one that can free it.
        m_dividers[i]->setVisible(!maximized && layout.IsMovable(i));
    }
}

void ViewController::contextMenuEvent(QContextMenuEvent* event)
{
    // A right click is the panes' own, since it may become a drag.
    BaseView* pane = event->reason() == QContextMenuEvent::Keyboard && !IsDragging() ? GetViewUnderCursor() : nullptr;
    pane ? ShowPaneMenu(*pane, pane->mapFromGlobal(QCursor::pos())) : event->ignore();
}

void ViewController::resizeEvent(QResizeEvent*)
{
    RearrangeViews(Keep::TopEdge);
}

void ViewController::paintEvent(QPaintEvent*)
{
    // What the panes leave free are the lines between them.
    const QColor background = QColor::fromRgb(m_sceneContext.state.GetColor("Viewports", "Background"));
    QPainter(this).fillRect(rect(), background.darker(300));
}

void ViewController::SaveState(Stream& stream) const
{
    int browser = 0;
    for (int i = 0; i < kViewCount; ++i) {
        m_panes[i]->Save(stream);
        if (m_panes[i].get() == m_covered)
            browser = kBrowserShown | i;
    }
    stream.WriteByte(browser);
}

void ViewController::LoadState(Stream& stream)
{
    for (const auto& pane : m_panes) {
        pane->m_record.maximized = false;
        if (pane == m_panes.back() && stream.GetVersion() < kSinceFourthPane)
            pane->SetViewType(ViewType::Perspective);
        else
            pane->Load(stream);
    }
    int browser = 0;
    if (stream.GetVersion() >= kSinceBrowser)
        stream.ReadByte(browser);

    const BaseView* maximized = GetMaximizedView();
    for (const auto& pane : m_panes)
        pane->m_record.maximized = pane.get() == maximized && !pane->IsDisabled();
    const int covered = browser & kBrowserPaneMask;
    const bool withBrowser = m_cover && browser & kBrowserShown && covered < kViewCount && !GetMaximizedView();
    m_covered = withBrowser ? m_panes[covered].get() : nullptr;
    LayoutViews(Keep::TopEdge);
    m_stateLoaded = true;
}

void ViewController::AfterSceneLoad()
{
    for (const auto& pane : m_panes) {
        if (!m_stateLoaded)
            pane->SetWorldWindow({});
        pane->ResolveAfterLoad();
    }
    m_stateLoaded = false;
}

std::unique_ptr<CPixelBitmap> ViewController::GetThumbnail(int width, int height)
{
    for (const auto& pane : m_panes) {
        if (pane->GetViewType() != ViewType::Perspective || !pane->GetCamera() || pane->IsDisabled())
            continue;
        TraceScope step(1, "Retrieve OpenGL Bitmap");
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
        if (active && pane->GetViewType() == ViewType::Perspective && pane->GetCamera() == active)
            panes.push_back(pane.get());
    }
    return panes;
}

void ViewController::OnRenderStarted(int width, int height)
{
    for (BaseView* pane : GetRenderViews()) {
        pane->GetBackdrop().CreateRenderBackdrop(width, height, m_editor.GetDocument().GetRenderRegion());
        pane->Redraw();
    }
}

bool ViewController::OnRenderLine(int line, int pixelCount, const uint8_t* pixels)
{
    bool taken = true;
    for (BaseView* pane : GetRenderViews()) {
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
        if (!pane->GetBackdrop().IsRender())
            continue;
        pane->GetBackdrop().FinishRenderBackdrop();
        pane->ShowBackdrop();
    }
}

} // namespace zelto
