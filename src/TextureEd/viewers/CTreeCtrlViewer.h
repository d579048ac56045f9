#pragma once

#include "materials/tree/CTreeViewer.h"

#include <QTreeWidget>

namespace zelto {

class CTreeItem;

/// Shows a model as a tree. Its selected row and the model's current position follow each other.
class CTreeCtrlViewer : public QTreeWidget, public CTreeViewer {
    Q_OBJECT

public:
    explicit CTreeCtrlViewer(QWidget* parent = nullptr);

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

private:
    QTreeWidgetItem* RowAt(const CTreePosition& position) const;
    CTreePosition PositionOf(QTreeWidgetItem& row) const;
    void RedrawBranch(CTreePosition position);
    void FollowSelectedRow();
};

} // namespace zelto
