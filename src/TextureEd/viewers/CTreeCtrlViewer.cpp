/*
 * Mirrors a tree model in rows and finds one from the other by child index: `FindNode` goes from
 * position to row, `FindTreeItemPosition` back. This needs rows and items to stand in the same
 * order. Small changes touch single rows, while a replaced item, or one inserted or removed below
 * a shared parent, rebuilds the tree through `OnRefresh`, which carries the open rows over by way
 * of `m_expanded`. The user's selection goes the other way, through `FollowSelectedRow` into the
 * model.
 */
#include "TextureEd/viewers/CTreeCtrlViewer.h"

#include "TextureEd/viewers/ItemLooks.h"
#include "controls/lists/FittingColumn.h"
#include "materials/tree/CTreeModel.h"

namespace zelto {

namespace {

constexpr int kTreeIconSize = 20;

void Redraw(QTreeWidgetItem& row, const CTreeItem& item)
{
    row.setText(0, GetItemLabel(item));
    row.setIcon(0, GetItemIcon(item));
}

/// Knows its item, which may have left its place in the model before the row is cleared.
struct Row : QTreeWidgetItem {
    explicit Row(const TreeItemPtr& shown) : item(shown) { Redraw(*this, *shown); }

    std::weak_ptr<CTreeItem> item;
};

QTreeWidgetItem* MakeRows(const TreeItemPtr& item)
{
    auto* row = new Row(item);
    for (const TreeItemPtr& child : item->GetChildren())
        row->addChild(MakeRows(child));
    return row;
}

/// A material opens as a whole: its color lies three levels down.
void ExpandBelow(const QTreeWidgetItem& parent)
{
    for (int index = 0; index < parent.childCount(); ++index) {
        parent.child(index)->setExpanded(true);
        ExpandBelow(*parent.child(index));
    }
}

const TreeItemPtr& GetPointerAt(const CTreeModel& model, const CTreePosition& position)
{
    return model.GetParentItemAt(position).GetChildren().at(position.GetIndex());
}

} // namespace

CTreeCtrlViewer::CTreeCtrlViewer(QWidget* parent) : QTreeWidget(parent)
{
    setHeaderHidden(true);
    setUniformRowHeights(true);
    setIconSize({kTreeIconSize, kTreeIconSize});
    new FittingColumn(*this);
    connect(this, &QTreeWidget::itemSelectionChanged, this, &CTreeCtrlViewer::FollowSelectedRow);
    connect(this, &QTreeWidget::itemExpanded, this, [this](QTreeWidgetItem* row) {
        {
            // Without the blocker each `setExpanded` below would send `itemExpanded` again and
            // start this handler anew for that row.
            const QSignalBlocker onlyThisRow(this);
            ExpandBelow(*row);
        }
        ScrollToBranch(*row);
    });
}

QTreeWidgetItem* CTreeCtrlViewer::FindNode(const CTreePosition& position) const
{
    if (position.IsRoot())
        return invisibleRootItem();
    CTreePosition above = position;
    above.GoUp();
    const QTreeWidgetItem* parent = FindNode(above);
    // `kLast` means the last existing child here, while `InsertRow` takes it as the place after
    // that: with 3 children, 2 here and 3 there.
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
    // The rows above are drawn again too, since their look can depend on what lies below, as a
    // material's color ball does.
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
    // Sending `itemExpanded` would open everything below each ancestor, also branches that the
    // user had closed.
    const QSignalBlocker onlyTheWayThere(this);
    while ((row = row->parent()))
        row->setExpanded(true);
}

void CTreeCtrlViewer::ScrollToBranch(const QTreeWidgetItem& row)
{
    const QTreeWidgetItem* last = &row;
    while (last->isExpanded() && last->childCount())
        last = last->child(last->childCount() - 1);
    // The order matters: the second call wins, so a branch taller than the view still ends with
    // its own row in sight.
    scrollToItem(last);
    scrollToItem(&row);
}

void CTreeCtrlViewer::OnShowItem(const CTreePosition& position)
{
    InsertRow(position, new Row(GetPointerAt(*GetModel(), position)));
}

void CTreeCtrlViewer::OnHideItem(const CTreePosition& position)
{
    delete FindNode(position);
}

void CTreeCtrlViewer::OnExpand(const CTreePosition& position)
{
    QTreeWidgetItem* row = FindNode(position);
    row->setExpanded(true);
    ScrollToBranch(*row);
}

void CTreeCtrlViewer::OnCollapse(const CTreePosition& position)
{
    FindNode(position)->setExpanded(false);
}

void CTreeCtrlViewer::OnCurrentChanged(const CTreePosition& position)
{
    // Otherwise the model's own change would come back to it through `FollowSelectedRow` as if the
    // user had selected the row.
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
    // A shared parent can have a row at each of its places, and the position names just one, so
    // the whole tree is made anew.
    if (GetModel()->GetParentItemAt(position).IsShared())
        OnRefresh();
    else
        InsertRow(position, MakeRows(GetPointerAt(*GetModel(), position)));
}

void CTreeCtrlViewer::OnItemRemoved(const CTreePosition& position)
{
    if (GetModel()->GetParentItemAt(position).IsShared())
        return OnRefresh();
    // Deleting a selected row changes the selection, which `FollowSelectedRow` would otherwise
    // pass on to the model.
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
    // The same data is shown at several places, and each has its own row and its own ancestors to
    // redraw.
    for (const CTreePosition& occurrence : GetModel()->GetAllPositionsOf(item))
        RedrawBranch(occurrence);
}

void CTreeCtrlViewer::OnItemReplaced(const CTreePosition&)
{
    OnRefresh();
}

void CTreeCtrlViewer::RememberExpanded(const QTreeWidgetItem& parent)
{
    for (int index = 0; index < parent.childCount(); ++index) {
        // `MakeRows` and `OnShowItem` create each row as a `Row`, which this cast relies on.
        const auto& row = static_cast<const Row&>(*parent.child(index));
        if (!row.isExpanded()) {
            // The walk stops at a closed row, so what was remembered below it stays. Of several
            // rows for one item, the last one visited decides: open, then closed, leaves it
            // closed.
            m_expanded.erase(row.item);
        } else {
            m_expanded.insert(row.item);
            RememberExpanded(row);
        }
    }
}

void CTreeCtrlViewer::ExpandRemembered(const QTreeWidgetItem& parent)
{
    for (int index = 0; index < parent.childCount(); ++index) {
        auto& row = static_cast<Row&>(*parent.child(index));
        if (m_expanded.contains(row.item)) {
            row.setExpanded(true);
            ExpandRemembered(row);
        }
    }
}

void CTreeCtrlViewer::OnModelCleared()
{
    const QSignalBlocker fromModel(this);
    // Must come before `clear`, as the rows themselves hold what is open.
    RememberExpanded(*invisibleRootItem());
    std::erase_if(m_expanded, [](const auto& item) { return item.expired(); });
    clear();
}

void CTreeCtrlViewer::OnRefresh()
{
    // Also stores which rows are open, for `ExpandRemembered` to apply to the new ones.
    OnModelCleared();
    for (const TreeItemPtr& item : GetModel()->GetRoot().GetChildren())
        addTopLevelItem(MakeRows(item));
    {
        const QSignalBlocker onlyWhatWasOpen(this);
        ExpandRemembered(*invisibleRootItem());
    }
    if (const std::optional<CTreePosition> current = GetModel()->GetCurrentPosition())
        OnCurrentChanged(*current);
}

} // namespace zelto
