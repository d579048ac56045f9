/*
 * Keeps a tree's first column as wide as the rows in view need, and at least as wide as the
 * viewport. Scrolling, expanding, resizing and model changes start one timer, and `Fit` does the
 * work when it fires.
 */
#include "controls/lists/FittingColumn.h"

#include <QEvent>
#include <QHeaderView>
#include <QScrollBar>
#include <QTreeView>

#include <algorithm>

namespace zelto {

// The tree must have its model by now, since the signals are connected to that one. As a child of
// the tree this object goes with it.
FittingColumn::FittingColumn(QTreeView& tree) : QObject(&tree), m_tree(tree)
{
    tree.header()->setStretchLastSection(false);
    tree.header()->setResizeContentsPrecision(0); // the rows in view: there may be thousands
    tree.viewport()->installEventFilter(this);

    // Starting it again before it fires only restarts it, so a burst of changes leads to a single
    // `Fit`.
    m_soon.setSingleShot(true);
    connect(&m_soon, &QTimer::timeout, this, &FittingColumn::Fit);
    const auto fitSoon = qOverload<>(&QTimer::start);
    connect(&tree, &QTreeView::expanded, &m_soon, fitSoon);
    connect(&tree, &QTreeView::collapsed, &m_soon, fitSoon);
    connect(tree.verticalScrollBar(), &QScrollBar::valueChanged, &m_soon, fitSoon);
    connect(tree.model(), &QAbstractItemModel::dataChanged, &m_soon, fitSoon);
    connect(tree.model(), &QAbstractItemModel::rowsInserted, &m_soon, fitSoon);
    connect(tree.model(), &QAbstractItemModel::rowsRemoved, &m_soon, fitSoon);
    connect(tree.model(), &QAbstractItemModel::modelReset, &m_soon, fitSoon);
}

bool FittingColumn::eventFilter(QObject*, QEvent* event)
{
    if (event->type() == QEvent::Resize)
        m_soon.start();
    return false;
}

void FittingColumn::Fit()
{
    // Measured before the width changes, as that may hide the scroll bar.
    const int covered = GetCoveredWidth();
    m_tree.resizeColumnToContents(0);
    m_tree.setColumnWidth(0, std::max({m_tree.columnWidth(0), m_tree.viewport()->width(), covered}));
}

/// What the rows below the horizontal scroll bar need. If they didn't count, it could come and go for ever.
int FittingColumn::GetCoveredWidth() const
{
    const QScrollBar& bar = *m_tree.horizontalScrollBar();
    const int end = m_tree.viewport()->height();
    int width = 0;
    QModelIndex row = bar.isVisible() ? m_tree.indexAt({m_tree.columnViewportPosition(0), end - 1}) : QModelIndex();
    for (; row.isValid() && m_tree.visualRect(row).top() < end + bar.height(); row = m_tree.indexBelow(row)) {
        // The size hint leaves the indentation out: a row indented by 40 with a hint of 150 needs
        // 190.
        const int indentation = m_tree.visualRect(row).left() - m_tree.columnViewportPosition(0);
        width = std::max(width, indentation + m_tree.sizeHintForIndex(row).width());
    }
    return width;
}

} // namespace zelto
