#include "TextureEd/viewers/CTreeCtrlViewer.h"

#include "TextureEd/viewers/ItemLooks.h"
#include "materials/tree/CTreeModel.h"

namespace zelto {

namespace {

constexpr int kTreeIconSize = 20;

void Redraw(QTreeWidgetItem& row, const CTreeItem& item)
{
    row.setText(0, GetItemLabel(item));
    row.setIcon(0, GetItemIcon(item));
}

QTreeWidgetItem* MakeRows(const CTreeItem& item)
{
    auto* row = new QTreeWidgetItem;
    Redraw(*row, item);
    for (const TreeItemPtr& child : item.GetChildren())
        row->addChild(MakeRows(*child));
    return row;
}

} // namespace

CTreeCtrlViewer::CTreeCtrlViewer(QWidget* parent) : QTreeWidget(parent)
{
    setHeaderHidden(true);
    setUniformRowHeights(true);
    setIconSize({kTreeIconSize, kTreeIconSize});
    connect(this, &QTreeWidget::itemSelectionChanged, this, &CTreeCtrlViewer::FollowSelectedRow);
    // A material opens as a whole: its color lies three levels down.
    connect(this, &QTreeWidget::itemExpanded, this, [](QTreeWidgetItem* row) {
        for (int index = 0; index < row->childCount(); ++index)
            row->child(index)->setExpanded(true);
    });
}

QTreeWidgetItem* CTreeCtrlViewer::FindNode(const CTreePosition& position) const
{
    if (position.IsRoot())
        return invisibleRootItem();
    CTreePosition above = position;
    above.GoUp();
    const QTreeWidgetItem* parent = FindNode(above);
    return parent->child(position.GetIndex() == CTreePosition::kLast ? parent->childCount() - 1 : position.GetIndex());
}

CTreePosition CTreeCtrlViewer::FindTreeItemPosition(QTreeWidgetItem& row) const
{
    QTreeWidgetItem* parent = row.parent();
    return parent ? FindTreeItemPosition(*parent).Child(parent->indexOfChild(&row))
                  : CTreePosition(indexOfTopLevelItem(&row));
}

void CTreeCtrlViewer::RedrawBranch(CTreePosition position)
{
    for (; !position.IsRoot(); position.GoUp())
        Redraw(*FindNode(position), GetModel()->GetItemAt(position));
}

void CTreeCtrlViewer::FollowSelectedRow()
{
    if (!GetModel() || !m_notifiesSelection)
        return;
    if (selectedItems().isEmpty())
        GetModel()->ClearCurrentPosition();
    else
        GetModel()->SetCurrentPosition(FindTreeItemPosition(*selectedItems().front()));
}

const CTreeItem* CTreeCtrlViewer::GetSelectedTreeItem() const
{
    return selectedItems().isEmpty() ? nullptr : &GetModel()->GetItemAt(FindTreeItemPosition(*selectedItems().front()));
}

void CTreeCtrlViewer::InsertRow(const CTreePosition& position, QTreeWidgetItem* row)
{
    CTreePosition above = position;
    above.GoUp();
    QTreeWidgetItem* parent = FindNode(above);
    parent->insertChild(position.GetIndex() == CTreePosition::kLast ? parent->childCount() : position.GetIndex(), row);
    RedrawBranch(above);
    const QSignalBlocker onlyTheWayThere(this);
    while ((row = row->parent()))
        row->setExpanded(true);
}

void CTreeCtrlViewer::OnShowItem(const CTreePosition& position)
{
    auto* row = new QTreeWidgetItem;
    Redraw(*row, GetModel()->GetItemAt(position));
    InsertRow(position, row);
}

void CTreeCtrlViewer::OnHideItem(const CTreePosition& position)
{
    delete FindNode(position);
}

void CTreeCtrlViewer::OnExpand(const CTreePosition& position)
{
    FindNode(position)->setExpanded(true);
}

void CTreeCtrlViewer::OnCollapse(const CTreePosition& position)
{
    FindNode(position)->setExpanded(false);
}

void CTreeCtrlViewer::OnCurrentChanged(const CTreePosition& position)
{
    const QSignalBlocker fromModel(this);
    setCurrentItem(FindNode(position));
    scrollToItem(currentItem());
}

void CTreeCtrlViewer::OnCurrentCleared()
{
    const QSignalBlocker fromModel(this);
    clearSelection();
}

void CTreeCtrlViewer::OnItemInserted(const CTreePosition& position)
{
    if (GetModel()->GetParentItemAt(position).IsShared())
        OnRefresh();
    else
        InsertRow(position, MakeRows(GetModel()->GetItemAt(position)));
}

void CTreeCtrlViewer::OnItemRemoved(const CTreePosition& position)
{
    if (GetModel()->GetParentItemAt(position).IsShared())
        return OnRefresh();
    const QSignalBlocker fromModel(this);
    delete FindNode(position);
    CTreePosition above = position;
    above.GoUp();
    RedrawBranch(above);
}

void CTreeCtrlViewer::OnDataReplaced(const CTreePosition& position)
{
    const CTreeItem& item = GetModel()->GetItemAt(position);
    if (!item.IsShared())
        return RedrawBranch(position);
    for (const CTreePosition& occurrence : GetModel()->GetAllPositionsOf(item))
        RedrawBranch(occurrence);
}

void CTreeCtrlViewer::OnItemReplaced(const CTreePosition&)
{
    OnRefresh();
}

void CTreeCtrlViewer::OnModelCleared()
{
    const QSignalBlocker fromModel(this);
    clear();
}

void CTreeCtrlViewer::OnRefresh()
{
    OnModelCleared();
    for (const TreeItemPtr& item : GetModel()->GetRoot().GetChildren())
        addTopLevelItem(MakeRows(*item));
    if (const std::optional<CTreePosition> current = GetModel()->GetCurrentPosition())
        OnCurrentChanged(*current);
}

} // namespace zelto
