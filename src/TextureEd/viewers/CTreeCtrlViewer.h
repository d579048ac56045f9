#pragma once

#include "controls/lists/NameSearch.h"
#include "materials/tree/CTreeViewer.h"

#include <QTreeWidget>

#include <memory>
#include <set>

namespace zelto {

class CTreeItem;

/// Shows a model as a tree. Its selected row and the model's current position follow each other.
/// Rows that the user opened are open again when the same model is shown anew.
class CTreeCtrlViewer : public QTreeWidget, public CTreeViewer {
    Q_OBJECT

public:
    explicit CTreeCtrlViewer(QWidget* parent = nullptr);

    /// A row for the item alone, without its children.
    void OnShowItem(const CTreePosition& position) override;
    void OnHideItem(const CTreePosition& position) override;
    void OnExpand(const CTreePosition& position) override;
    void OnCollapse(const CTreePosition& position) override;
    void OnCurrentChanged(const CTreePosition& position) override;
    void OnCurrentCleared() override;
    void OnItemInserted(const CTreePosition& position) override;
    void OnItemRemoved(const CTreePosition& position) override;
    void OnDataReplaced(const CTreePosition& position) override;
    void OnItemReplaced(const CTreePosition& position) override;
    void OnModelCleared() override;
    void OnRefresh() override;

    void keyboardSearch(const QString& letters) override { m_search.Type(letters, *this); }

    // ---- Called by no program so far.

    /// Null when no row is selected.
    const CTreeItem* GetSelectedTreeItem() const;
    /// While this is off, a row that the user selects does not become the model's current position.
    void EnableSelectionNotify() { m_notifiesSelection = true; }
    void DisableSelectionNotify() { m_notifiesSelection = false; }

private:
    QTreeWidgetItem* FindNode(const CTreePosition& position) const;
    CTreePosition FindTreeItemPosition(QTreeWidgetItem& row) const;
    void RedrawBranch(CTreePosition position);
    void InsertRow(const CTreePosition& position, QTreeWidgetItem* row);
    /// As much of what is below the row as fits, and the row itself.
    void ScrollToBranch(const QTreeWidgetItem& row);
    void FollowSelectedRow();
    void RememberExpanded(const QTreeWidgetItem& parent);
    void ExpandRemembered(const QTreeWidgetItem& parent);

    /// The items whose rows were open when last shown, also those of other models.
    std::set<std::weak_ptr<CTreeItem>, std::owner_less<>> m_expanded;
    bool m_notifiesSelection = true;
    NameSearch m_search;
};

} // namespace zelto
