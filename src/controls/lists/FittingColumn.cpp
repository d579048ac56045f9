#include "controls/lists/FittingColumn.h"

#include <QEvent>
#include <QHeaderView>
#include <QScrollBar>
#include <QTreeView>

namespace zelto {

FittingColumn::FittingColumn(QTreeView& tree) : QObject(&tree), m_tree(tree)
{
    tree.header()->setStretchLastSection(false);
    tree.header()->setResizeContentsPrecision(0); // the rows in view: there may be thousands
    tree.viewport()->installEventFilter(this);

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
    m_tree.resizeColumnToContents(0);
    m_tree.setColumnWidth(0, std::max(m_tree.columnWidth(0), m_tree.viewport()->width()));
}

} // namespace zelto
