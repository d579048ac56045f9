/*
 * Shows rows of text through a sorting proxy: rows are stored in `m_rows` in the order of adding,
 * while the view and the indexes of the public methods follow `m_sorted`. Each row carries a
 * number that stays with it when the order changes. Column widths are read from the registry on
 * request and written back by the destructor.
 */
#include "controls/lists/CNewListCtrl.h"

#include "foundation/settings/RegistryKey.h"

#include <QHeaderView>
#include <QSortFilterProxyModel>
#include <QStandardItemModel>

#include <fmt/format.h>

namespace zelto {

namespace {

constexpr int kDataRole = Qt::UserRole;

std::string WidthName(int column)
{
    return fmt::format("Column{}", column);
}

} // namespace

CNewListCtrl::CNewListCtrl(const QStringList& columns, QWidget* parent)
    : QTreeView(parent), m_rows(new QStandardItemModel(this)), m_sorted(new QSortFilterProxyModel(this))
{
    m_rows->setHorizontalHeaderLabels(columns);
    m_sorted->setSourceModel(m_rows);
    m_sorted->setSortCaseSensitivity(Qt::CaseInsensitive);
    setModel(m_sorted);
    setRootIsDecorated(false);
    setUniformRowHeights(true);
    setAllColumnsShowFocus(true);
    setEditTriggers(NoEditTriggers);
    setTextElideMode(Qt::ElideMiddle);
    header()->setSectionsMovable(false);
    // Without a sort column, enabling the sorting below keeps the order of adding until a header
    // is clicked or `Sort` is called.
    header()->setSortIndicator(-1, Qt::AscendingOrder);
    setSortingEnabled(true);
}

CNewListCtrl::~CNewListCtrl()
{
    RegistryKey key("MyListCtrlClass");
    // Without a path from `LoadColumnWidths` nothing is stored.
    if (m_registryKey.empty() || !key.Create(m_registryKey))
        return;
    for (int column = 0; column < header()->count(); ++column)
        key.WriteDword(WidthName(column), columnWidth(column));
}

void CNewListCtrl::AddItem(const QStringList& texts, const QIcon& icon, int data)
{
    QList<QStandardItem*> cells;
    for (int column = 0; column < m_rows->columnCount(); ++column) {
        // `value` gives an empty text where fewer texts than columns were passed.
        auto* cell = new QStandardItem(column == 0 ? icon : QIcon(), texts.value(column));
        cell->setData(data, kDataRole);
        if (data < 0)
            cell->setForeground(palette().brush(QPalette::Disabled, QPalette::Text));
        cells << cell;
    }
    m_rows->appendRow(cells);
}

void CNewListCtrl::DeleteAllItems()
{
    // Unlike `clear`, this keeps the column headers.
    m_rows->setRowCount(0);
}

int CNewListCtrl::GetItemCount() const
{
    return m_sorted->rowCount();
}

QString CNewListCtrl::GetItemText(int index, int column) const
{
    return m_sorted->index(index, column).data().toString();
}

int CNewListCtrl::GetItemData(int index) const
{
    return m_sorted->index(index, 0).data(kDataRole).toInt();
}

int CNewListCtrl::GetNextSelected(int index) const
{
    while (++index < GetItemCount()) {
        if (selectionModel()->isSelected(m_sorted->index(index, 0)))
            return index;
    }
    return -1;
}

bool CNewListCtrl::SelectItem(int index)
{
    const QModelIndex row = m_sorted->index(index, 0);
    if (!row.isValid())
        return false;
    // In other modes the row joins those already selected. `Rows` covers all columns;
    // `GetNextSelected` looks at the first one.
    const auto select =
        selectionMode() == SingleSelection ? QItemSelectionModel::ClearAndSelect : QItemSelectionModel::Select;
    selectionModel()->setCurrentIndex(row, select | QItemSelectionModel::Rows);
    return true;
}

bool CNewListCtrl::SelectAll()
{
    selectAll();
    // An empty list counts as wholly selected.
    return selectionModel()->selectedRows().size() == GetItemCount();
}

void CNewListCtrl::Sort(int column, bool ascending)
{
    sortByColumn(column, ascending ? Qt::AscendingOrder : Qt::DescendingOrder);
}

void CNewListCtrl::LoadColumnWidths(std::string registryKey)
{
    m_registryKey = std::move(registryKey);
    RegistryKey key;
    if (m_registryKey.empty() || !key.Open(m_registryKey))
        return;
    // Stops at the first width that isn't stored, so with only Column0 and Column1 present the
    // third column and those after it keep theirs.
    for (int column = 0, width = 0; column < header()->count() && key.ReadDword(WidthName(column), width); ++column)
        setColumnWidth(column, width);
}

void CNewListCtrl::selectionChanged(const QItemSelection& selected, const QItemSelection& deselected)
{
    QTreeView::selectionChanged(selected, deselected);
    // The ranges come from the view's model, so their rows are already places as shown. A range
    // from 2 to 4 emits 2, 3 and 4.
    for (const QItemSelectionRange& rows : deselected + selected)
        for (int index = rows.top(); index <= rows.bottom(); ++index)
            emit itemChanged(index);
}

} // namespace zelto
