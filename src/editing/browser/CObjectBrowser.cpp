/*
 * Shows the scene's object tree in a scrolling view and turns mouse input into selecting, folding
 * and panning. The layout is a cache: changes in the session throw it away, and GetLayout builds
 * it again on demand, bringing the extent and the scroll bars up to date. A timer gathers bursts
 * of changes into one rebuild that also scrolls to the selection. Painting and hit tests share one
 * origin, and neither builds a layout while the widget is hidden or the session is in a batch.
 */
#include "editing/browser/CObjectBrowser.h"

#include "controls/HelpTopic.h"
#include "editing/EditSession.h"
#include "editing/browser/BrowserPainter.h"
#include "foundation/log/Log.h"
#include "foundation/settings/Preferences.h"
#include "foundation/text/QtText.h"
#include "model/CZeltoDoc.h"
#include "model/objects/groups/Group.h"

#include <QMouseEvent>
#include <QPainter>
#include <QScopedValueRollback>
#include <QScrollBar>

namespace zelto {

CObjectBrowser::CObjectBrowser(EditSession& session, QWidget* parent) : QAbstractScrollArea(parent), m_session(session)
{
    setObjectName("Brws");
    setAccessibleName(tr("Browser"));
    SetHelpTopic(*this, HelpTopic::Browser);
    setFrameShape(NoFrame);
    setFocusPolicy(Qt::ClickFocus);
    viewport()->setMouseTracking(true);
    // Qt does not erase the viewport first, so paintEvent has to fill the whole exposed area even
    // when it has no layout to show.
    viewport()->setAttribute(Qt::WA_OpaquePaintEvent);
    m_refreshTimer.setSingleShot(true);
    connect(&m_refreshTimer, &QTimer::timeout, this, [this] {
        if (MayLayOut())
            ScrollToObject(m_session.GetSelectedObject());
    });
    FollowSession();
}

void CObjectBrowser::FollowSession()
{
    const auto refreshOn = [this](auto... signal) {
        (connect(&m_session, signal, this, &CObjectBrowser::RefreshSoon), ...);
    };
    // The layout holds bare pointers to objects that may be about to go, so it is dropped at once
    // and only the rebuild waits.
    refreshOn(&EditSession::objectJoined, &EditSession::objectLeaving, &EditSession::objectMoved,
              &EditSession::sceneClosing, &EditSession::sceneReplaced, &EditSession::batchEnded);
    connect(&m_session, &EditSession::sceneClosing, this, [this] { m_textWidths.clear(); });
    connect(&m_session, &EditSession::objectChanged, this, &CObjectBrowser::OnObjectChanged);
    connect(&m_session, &EditSession::selectionChanged, this, [this] {
        viewport()->update();
        // Select holds the lock, so a pick made here does not slide the tree under the mouse.
        if (!m_scrollLock && isVisible())
            m_refreshTimer.start();
    });
    connect(&m_session.GetPreferences(), &Preferences::changed, viewport(), qOverload<>(&QWidget::update));
}

void CObjectBrowser::OnObjectChanged(const BaseObject* object, Changes changes)
{
    if (changes & Change::Tree)
        return RefreshSoon();
    if (!m_layout)
        return;
    const bool onlyMoved = !(changes & ~(Change::Transform | Change::CameraView));
    const BrowserBox* box = m_layout->Find(object);
    // A shown box is measured again: a wider name makes the layout stale, one of the same width
    // only repaints. An object that is not shown is judged by its nearest shown ancestor. With no
    // box, or while the widget is hidden, anything but a move counts as stale.
    if (box && isVisible() ? !m_layout->Fits(*box) : !onlyMoved)
        MarkStale();
    else if (!m_session.IsLiveChange())
        viewport()->update();
}

void CObjectBrowser::MarkStale()
{
    m_layout.reset();
    viewport()->update();
}

void CObjectBrowser::RefreshSoon()
{
    MarkStale();
    // An active timer is not restarted, so a stream of changes cannot keep putting the rebuild
    // off.
    if (isVisible() && !m_refreshTimer.isActive())
        m_refreshTimer.start();
}

bool CObjectBrowser::MayLayOut() const
{
    return isVisible() && !m_session.IsBatching();
}

void CObjectBrowser::Refresh()
{
    m_textWidths.clear();
    MarkStale();
    ScrollToObject(m_session.GetSelectedObject());
}

int CObjectBrowser::GetTextWidth(const std::string& text)
{
    // Each text is measured once. The widths hold for one font only, which is why changeEvent
    // clears them.
    const auto [entry, isNew] = m_textWidths.try_emplace(text);
    if (isNew)
        entry->second = fontMetrics().horizontalAdvance(ToQString(text));
    return entry->second;
}

const BrowserLayout& CObjectBrowser::GetLayout()
{
    if (!m_layout)
        Relayout();
    return *m_layout;
}

void CObjectBrowser::Relayout()
{
    const auto textWidth = [this](const std::string& text) { return GetTextWidth(text); };
    m_layout.emplace(m_session.GetDocument(),
                     BrowserStyle{m_level, m_depthLimit, fontMetrics().height() - 1, textWidth});
    // A copy, since the bars and GetOrigin still need the extent after the layout has been
    // dropped.
    m_extent = m_layout->GetExtent();
    UpdateBars();
    emit laidOut();
}

void CObjectBrowser::SetDetailLevel(DetailLevel level)
{
    m_level = level;
    Refresh();
}

void CObjectBrowser::SetDepthLimit(int limit)
{
    m_depthLimit = limit;
    Refresh();
}

void CObjectBrowser::SetCollapsed(Group& group, bool collapsed, bool allBelow)
{
    if (allBelow)
        collapsed ? group.CollapseAll() : group.ExpandAll();
    else
        group.SetCollapsed(collapsed);
    MarkStale();
    ScrollToObject(&group);
}

void CObjectBrowser::SetAllCollapsed(bool collapsed)
{
    for (const auto& object : m_session.GetDocument().GetObjectList()) {
        if (Group* group = object->AsGroup())
            collapsed ? group->CollapseAll() : group->ExpandAll();
    }
    Refresh();
}

void CObjectBrowser::Select(Object* object)
{
    if (object == m_session.GetSelectedObject())
        return;
    const QScopedValueRollback lock(m_scrollLock, true);
    m_session.SelectObject(object);
    if (object)
        emit objectPicked();
}

// Scrolling

void CObjectBrowser::UpdateBars()
{
    // A total of 1000 in a room of 400 gives a range of 0 to 600, a page of 380 and a step of 20.
    // In a tiny window the steps stay at least 1.
    const auto fit = [](QScrollBar& bar, int total, int room) {
        bar.setRange(0, std::max(total - room, 0));
        bar.setPageStep(std::max(room * 95 / 100, 1));
        bar.setSingleStep(std::max(room * 5 / 100, 1));
    };
    fit(*horizontalScrollBar(), m_extent.width(), viewport()->width());
    fit(*verticalScrollBar(), m_extent.height(), viewport()->height());
}

QPoint CObjectBrowser::GetOrigin() const
{
    // On each axis a tree smaller than the viewport is centred, so 300 in 400 starts at 50, and a
    // larger one is shifted by its bar.
    const QSize spare = (viewport()->size() - m_extent).expandedTo({0, 0});
    return {spare.width() / 2 - horizontalScrollBar()->value(), spare.height() / 2 - verticalScrollBar()->value()};
}

void CObjectBrowser::ScrollToObject(const BaseObject* object)
{
    // GetLayout comes first because a rebuild also updates the bars' ranges, to which setValue
    // clamps. A null object leaves the position alone.
    if (const BrowserBox* box = GetLayout().Find(object))
        ScrollToPosition(box->rect.topLeft() - QPoint(viewport()->width() / 2, viewport()->height() / 2));
}

void CObjectBrowser::ScrollToPosition(QPoint position)
{
    horizontalScrollBar()->setValue(position.x());
    verticalScrollBar()->setValue(position.y());
}

// Events

void CObjectBrowser::paintEvent(QPaintEvent* event)
{
    QPainter painter(viewport());
    painter.fillRect(event->rect(), QColor::fromRgb(m_session.GetState().GetColor("Browser", "Background")));
    if (!m_layout && !MayLayOut())
        return;
    // Comes before GetOrigin, as a rebuild can change the extent and the bar values.
    const BrowserLayout& layout = GetLayout();
    painter.translate(GetOrigin());
    BrowserPainter(painter, layout, m_session, viewport()->rect().translated(-GetOrigin())).Paint();
}

void CObjectBrowser::resizeEvent(QResizeEvent*)
{
    UpdateBars();
}

void CObjectBrowser::showEvent(QShowEvent* event)
{
    // RefreshSoon does not start the timer while the widget is hidden, so showing it has to.
    if (!event->spontaneous())
        m_refreshTimer.start();
}

void CObjectBrowser::changeEvent(QEvent* event)
{
    if (event->type() == QEvent::FontChange) {
        m_textWidths.clear();
        MarkStale();
    }
    QAbstractScrollArea::changeEvent(event);
}

Object* CObjectBrowser::GetHitObject() const
{
    // The object may have left the scene since the hit was recorded.
    return m_hitObject && m_session.GetDocument().IsInScene(*m_hitObject.Get()) ? m_hitObject.Get() : nullptr;
}

BrowserHit CObjectBrowser::HitTest(QPoint viewportPoint)
{
    if (!MayLayOut())
        return {};
    const BrowserLayout& layout = GetLayout();
    const BrowserHit hit = layout.BrowserHitTest(viewportPoint - GetOrigin());
    m_hitObject.Set(hit.object);
    return hit;
}

void CObjectBrowser::mousePressEvent(QMouseEvent* event)
{
    if (event->button() != Qt::LeftButton)
        return;
    const auto [part, object] = HitTest(event->pos());
    if (!object) {
        m_lastPanPoint = event->pos();
        viewport()->setCursor(Qt::ClosedHandCursor);
        return;
    }
    // A click on the body of the selected object clears the selection; one on its text rows or
    // button keeps it.
    Select(part == BoxPart::Body && object == m_session.GetSelectedObject() ? nullptr : object);
    if (part == BoxPart::Button)
        SetCollapsed(*object->AsGroup(), !object->AsGroup()->IsCollapsed());
}

void CObjectBrowser::mouseMoveEvent(QMouseEvent* event)
{
    if (!m_lastPanPoint || !(event->buttons() & Qt::LeftButton)) {
        m_lastPanPoint.reset();
        viewport()->setCursor(HitTest(event->pos()).object ? Qt::ArrowCursor : Qt::OpenHandCursor);
        return;
    }
    const QPoint step = event->pos() - std::exchange(*m_lastPanPoint, event->pos());
    ScrollToPosition(QPoint(horizontalScrollBar()->value(), verticalScrollBar()->value()) - step);
}

void CObjectBrowser::mouseReleaseEvent(QMouseEvent* event)
{
    // On release buttons() no longer includes the left button, so the move handler ends the pan
    // and sets the cursor.
    if (event->button() == Qt::LeftButton && m_lastPanPoint)
        mouseMoveEvent(event);
}

void CObjectBrowser::mouseDoubleClickEvent(QMouseEvent* event)
{
    const auto [part, object] = event->button() == Qt::LeftButton ? HitTest(event->pos()) : BrowserHit();
    // Qt sends this event in place of the second press, so it is passed on; otherwise the second
    // of two quick clicks on a fold button would be lost.
    if (!object || part == BoxPart::Button)
        return mousePressEvent(event);
    Select(object);
    ScrollToObject(object);
}

void CObjectBrowser::contextMenuEvent(QContextMenuEvent* event)
{
    TraceLog("CObjectBrowser::ContextMenu() at {},{}\n", event->x(), event->y());
    // Selecting comes before the signal, so that its receivers find the object under the mouse
    // selected. Over empty space the selection stays as it is.
    if (Object* object = HitTest(event->pos()).object)
        Select(object);
    emit menuRequested(event->globalPos());
}

} // namespace zelto
