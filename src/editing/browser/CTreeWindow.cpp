/*
 * Mirrors in the view the object that m_chosen answers with, and reports the user's own choices as
 * signals. Both ways of changing the selection end in selectionChanged, where m_following tells
 * them apart: while it is set, nothing is emitted. Row changes in the model set it before the view
 * reacts, and finish with ShowChosen. The mouse and key handlers let QTreeView act first, so
 * objectChosen goes out ahead of their own signals.
 */
#include "editing/browser/CTreeWindow.h"

#include "editing/EditSession.h"
#include "model/Object.h"

#include <QContextMenuEvent>
#include <QScopedValueRollback>

namespace zelto {

namespace {

constexpr QSize kTreeIconSize(20, 20);

} // namespace

CTreeWindow::CTreeWindow(EditSession& session, SceneTreeModel::Scope scope, Chosen chosen, QWidget* parent)
    : QTreeView(parent), m_model(new SceneTreeModel(session, scope, this)), m_chosen(std::move(chosen))
{
    setAccessibleName(tr("Objects"));
    // Connected before the view's own slots: it moves its selection on when the current row goes.
    const auto begin = [this] { m_following = true; };
    connect(m_model, &SceneTreeModel::rowsAboutToBeRemoved, this, begin);
    connect(m_model, &SceneTreeModel::layoutAboutToBeChanged, this, begin);
    connect(m_model, &SceneTreeModel::modelAboutToBeReset, this, begin);
    setModel(m_model);
    const auto end = [this] {
        m_following = false;
        ShowChosen();
    };
    // Connected after setModel, so the view has dealt with the change by the time ShowChosen
    // selects a row.
    connect(m_model, &SceneTreeModel::rowsRemoved, this, end);
    connect(m_model, &SceneTreeModel::layoutChanged, this, end);
    connect(m_model, &SceneTreeModel::modelReset, this, end);

    setHeaderHidden(true);
    setUniformRowHeights(true);
    setTextElideMode(Qt::ElideMiddle);
    setIconSize(kTreeIconSize);
    if (scope == SceneTreeModel::Scope::OneObject) {
        setRootIsDecorated(false);
        // Only the top row has an invalid parent, so it reopens at once while groups below it stay
        // folded.
        connect(this, &QTreeView::collapsed, this, [this](const QModelIndex& index) {
            if (!index.parent().isValid())
                expand(index);
        });
    }
}

void CTreeWindow::SetRootObject(Object* object)
{
    m_model->SetRootObject(object);
    if (object)
        Expand(*object);
}

void CTreeWindow::Expand(const Object& group)
{
    expand(m_model->IndexOf(&group));
}

void CTreeWindow::ShowChosen()
{
    const QScopedValueRollback following(m_following, true);
    // Even choosing a row lays all of them out.
    if (!isVisible())
        return;
    // Null or an object without a row gives an invalid index, which clears the selection.
    const QModelIndex index = m_model->IndexOf(m_chosen());
    selectionModel()->setCurrentIndex(index, QItemSelectionModel::ClearAndSelect);
    if (index.isValid())
        scrollTo(index);
}

void CTreeWindow::selectionChanged(const QItemSelection& selected, const QItemSelection& deselected)
{
    QTreeView::selectionChanged(selected, deselected);
    // With nothing selected, value(0) is an invalid index, and GetObject answers null for it.
    if (!m_following)
        emit objectChosen(m_model->GetObject(selectionModel()->selectedIndexes().value(0)));
}

void CTreeWindow::showEvent(QShowEvent* event)
{
    QTreeView::showEvent(event);
    ShowChosen();
}

void CTreeWindow::mouseReleaseEvent(QMouseEvent* event)
{
    QTreeView::mouseReleaseEvent(event);
    const QModelIndex index = indexAt(event->position().toPoint());
    const bool onRow = visualRect(index).contains(event->position().toPoint()); // not on its fold mark
    if (onRow && event->button() == Qt::LeftButton && (event->modifiers() & Qt::ShiftModifier))
        emit shiftClicked(m_model->GetObject(index));
}

void CTreeWindow::keyPressEvent(QKeyEvent* event)
{
    const QModelIndex before = currentIndex();
    QTreeView::keyPressEvent(event);
    // A capital letter typed for the search can move the row too, but it carries text; arrow keys
    // do not.
    if (currentIndex() != before && event->text().isEmpty() && (event->modifiers() & Qt::ShiftModifier))
        emit steppedWithShift();
}

void CTreeWindow::contextMenuEvent(QContextMenuEvent* event)
{
    // The menu key has no row under it, so it takes the current one.
    const QModelIndex index = event->reason() == QContextMenuEvent::Mouse ? indexAt(event->pos()) : currentIndex();
    if (!index.isValid())
        return;
    selectionModel()->setCurrentIndex(index, QItemSelectionModel::ClearAndSelect);
    emit menuRequested(event->globalPos());
}

} // namespace zelto
