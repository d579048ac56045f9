#include "controls/form/CDlgCommonObject.h"

#include "controls/form/CDialogBaseNoObject.h"
#include "controls/user/ApplicationCursors.h"
#include "controls/widgets/CScrollDisplay.h"

#include <QMouseEvent>
#include <QVBoxLayout>

namespace zelto {

namespace {

/// Leaves nothing to the empty room below the pages.
constexpr int kGrowingStretch = 10000;
constexpr int kPixelsPerNotch = 25;

} // namespace

CDlgCommonObject::CDlgCommonObject(QWidget* parent) : QScrollArea(parent)
{
    setFrameShape(NoFrame);
    setVerticalScrollBar(new CScrollDisplay);
    setWidgetResizable(true);
    setFocusPolicy(Qt::NoFocus);
    auto* content = new QWidget;
    m_layout = new QVBoxLayout(content);
    m_layout->setContentsMargins({});
    m_layout->setSpacing(1);
    m_layout->addStretch(1);
    setWidget(content);
    content->setAutoFillBackground(false);
    viewport()->setAutoFillBackground(false);
    viewport()->setAttribute(Qt::WA_Hover);
}

void CDlgCommonObject::SetDialogs(const QWidgetList& pages)
{
    if (pages == m_pages)
        return;
    for (QWidget* page : std::as_const(m_pages)) {
        m_layout->removeWidget(page);
        if (!pages.contains(page))
            page->hide();
    }
    m_pages = pages;
    for (int place = 0; QWidget * page : pages) {
        const bool grows = page->sizePolicy().verticalPolicy() == QSizePolicy::Expanding;
        m_layout->insertWidget(place++, page, grows ? kGrowingStretch : 0);
        page->show();
        if (auto* folding = qobject_cast<CDialogBaseNoObject*>(page))
            connect(folding, &CDialogBaseNoObject::folded, this, &CDlgCommonObject::ResetScroll, Qt::UniqueConnection);
    }
    ResetScroll();
    updateGeometry();
}

void CDlgCommonObject::ResetScroll()
{
    verticalScrollBar()->setValue(0);
}

void CDlgCommonObject::ScrollBy(int delta)
{
    verticalScrollBar()->setValue(verticalScrollBar()->value() + delta);
}

QSize CDlgCommonObject::minimumSizeHint() const
{
    int width = widget()->minimumWidth();
    for (const QWidget* page : widget()->findChildren<QWidget*>(Qt::FindDirectChildrenOnly))
        width = std::max(width, page->minimumSizeHint().width());
    return {width + verticalScrollBar()->sizeHint().width(), QScrollArea::minimumSizeHint().height()};
}

bool CDlgCommonObject::focusNextPrevChild(bool next)
{
    // Pages were made in another order than they are stacked in.
    QWidget* previous = nullptr;
    for (QWidget* page : std::as_const(m_pages)) {
        for (QWidget* field : page->findChildren<QWidget*>()) {
            if (field->focusPolicy() & Qt::TabFocus && !field->focusProxy() && field->window() == window()) {
                if (previous)
                    setTabOrder(previous, field);
                previous = field;
            }
        }
    }
    return QScrollArea::focusNextPrevChild(next);
}

bool CDlgCommonObject::viewportEvent(QEvent* event)
{
    if (event->type() == QEvent::HoverMove && !m_lastDragY) {
        const QWidget* below = viewport()->childAt(static_cast<QHoverEvent*>(event)->position().toPoint());
        const bool onControl = below && (below->focusPolicy() != Qt::NoFocus || below->inherits("QAbstractSlider"));
        const bool draggable = !onControl && verticalScrollBar()->maximum() > 0;
        viewport()->setCursor(ApplicationCursors::Get(draggable ? CursorKind::Scrollable : CursorKind::Arrow));
    }
    return QScrollArea::viewportEvent(event);
}

// Presses arrive here when no control took them.
void CDlgCommonObject::mousePressEvent(QMouseEvent* event)
{
    if (event->button() != Qt::LeftButton || verticalScrollBar()->maximum() == 0)
        return;
    m_lastDragY = event->globalPosition().toPoint().y();
    viewport()->setCursor(ApplicationCursors::Get(CursorKind::DragScrolling));
}

void CDlgCommonObject::mouseMoveEvent(QMouseEvent* event)
{
    if (!m_lastDragY)
        return;
    const int y = event->globalPosition().toPoint().y();
    ScrollBy(*m_lastDragY - y);
    m_lastDragY = y;
}

void CDlgCommonObject::mouseReleaseEvent(QMouseEvent*)
{
    m_lastDragY.reset();
    viewport()->unsetCursor();
}

void CDlgCommonObject::wheelEvent(QWheelEvent* event)
{
    if (verticalScrollBar()->maximum() == 0 || event->angleDelta().y() == 0)
        return QScrollArea::wheelEvent(event);
    m_wheelRest -= event->angleDelta().y() * kPixelsPerNotch;
    ScrollBy(m_wheelRest / QWheelEvent::DefaultDeltasPerStep);
    m_wheelRest %= QWheelEvent::DefaultDeltasPerStep;
    event->accept();
}

void CDlgCommonObject::resizeEvent(QResizeEvent* event)
{
    QScrollArea::resizeEvent(event);
    if (event->oldSize().height() != event->size().height())
        ResetScroll();
}

} // namespace zelto
