#pragma once

#include <QIcon>
#include <QTreeView>

#include <string>

class QSortFilterProxyModel;
class QStandardItemModel;

namespace zelto {

/// A list with columns, sorted by the one whose header was clicked. An index is a row's place as it is shown, so it
/// changes with the order: know a row by its data.
class CNewListCtrl : public QTreeView {
    Q_OBJECT

public:
    explicit CNewListCtrl(const QStringList& columns, QWidget* parent = nullptr);
    ~CNewListCtrl() override;

    /// A text for each column. A row whose data is negative is grey.
    void AddItem(const QStringList& texts, const QIcon& icon = {}, int data = 0);
    void DeleteAllItems();
    int GetItemCount() const;
    QString GetItemText(int index, int column = 0) const;
    int GetItemData(int index) const;

    /// The first selected row after that one, or -1; start with -1.
    int GetNextSelected(int index = -1) const;
    /// Where only one row can be selected, the former one no longer is. False when there is no such row.
    bool SelectItem(int index);
    /// Without regard to case. Rows that are added later take their place in this order.
    void Sort(int column, bool ascending);
    /// Takes the widths that are stored under this path of a `RegistryKey`, and stores them there when the list goes.
    void LoadColumnWidths(std::string registryKey);

    // ---- Called by no program so far.

    bool SelectAll();

signals:
    /// The row was selected or is so no longer.
    void itemChanged(int index);

protected:
    void selectionChanged(const QItemSelection& selected, const QItemSelection& deselected) override;

private:
    QStandardItemModel* m_rows;
    QSortFilterProxyModel* m_sorted;
    std::string m_registryKey;
};

} // namespace zelto
