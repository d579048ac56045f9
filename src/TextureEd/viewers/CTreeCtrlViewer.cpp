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

QTreeWidgetItem* CTreeCtrlViewer::RowAt(const CTreePosition& position) const
{
    if (position.IsRoot())
        return invisibleRootItem();
    CTreePosition above = position;
    above.GoUp();
    const QTreeWidgetItem* parent = RowAt(above);
    return parent->child(position.GetIndex() == CTreePosition::kLast ? parent->childCount() - 1 : position.GetIndex());
}

CTreePosition CTreeCtrlViewer::PositionOf(QTreeWidgetItem& row) const
{
    QTreeWidgetItem* parent = row.parent();
    return parent ? PositionOf(*parent).Child(parent->indexOfChild(&row)) : CTreePosition(indexOfTopLevelItem(&row));
}

void CTreeCtrlViewer::RedrawBranch(CTreePosition position)
{
    for (; !position.IsRoot(); position.GoUp())
        Redraw(*RowAt(position), GetModel()->GetItemAt(position));
}

void CTreeCtrlViewer::FollowSelectedRow()
{
    if (!GetModel())
        return;
    if (selectedItems().isEmpty())
        GetModel()->ClearCurrentPosition();
    else
        GetModel()->SetCurrentPosition(PositionOf(*selectedItems().front()));
}

void CTreeCtrlViewer::OnExpand(const CTreePosition& position)
{
    RowAt(position)->setExpanded(true);
}

void CTreeCtrlViewer::OnCollapse(const CTreePosition& position)
{
    RowAt(position)->setExpanded(false);
}

void CTreeCtrlViewer::OnCurrentChanged(const CTreePosition& position)
{
    const QSignalBlocker fromModel(this);
    setCurrentItem(RowAt(position));
    scrollToItem(currentItem());
}

void CTreeCtrlViewer::OnCurrentCleared()
{
    const QSignalBlocker fromModel(this);
    clearSelection();
}

void CTreeCtrlViewer::OnItemInserted(const CTreePosition& position)
{
    const CTreeItem& parent = GetModel()->GetParentItemAt(position);
    if (parent.IsShared())
        return OnRefresh();
    CTreePosition above = position;
    above.GoUp();
    RowAt(above)->insertChild(position.GetIndex(), MakeRows(parent.GetChild(position.GetIndex())));
    RedrawBranch(above);
    const QSignalBlocker onlyTheWayThere(this);
    for (QTreeWidgetItem* row = RowAt(position)->parent(); row; row = row->parent())
        row->setExpanded(true);
}

void CTreeCtrlViewer::OnItemRemoved(const CTreePosition& position)
{
    if (GetModel()->GetParentItemAt(position).IsShared())
        return OnRefresh();
    const QSignalBlocker fromModel(this);
    delete RowAt(position);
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
