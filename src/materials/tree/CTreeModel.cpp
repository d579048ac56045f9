/*
 * Keeps a tree of items, one current position and a fixed set of viewers in step with each other.
 * A position is resolved to a parent item and an index there; insertions, removals and
 * replacements then tell the viewers through Notify, alter the parent's children and report the
 * result. MoveItem is built from RemoveItem and InsertItem, so viewers hear both halves. The
 * searches share Walk, which carries a position along as it goes down. Save and Load pass the
 * items below the root to the tree record, with a version in front.
 */
#include "materials/tree/CTreeModel.h"

#include "foundation/files/Stream.h"
#include "materials/tree/CTreeViewer.h"
#include "materials/tree/TreeRecord.h"

#include <algorithm>

namespace zelto {

namespace {

/// From this stream version on, the record starts with a version of its own.
constexpr int kOwnVersionSince = 60;

/// Visits everything below `parent`, whose children `work` addresses, until `stopsAt` says so.
template <typename Test>
bool Walk(const CTreeItem& parent, CTreePosition& work, const Test& stopsAt)
{
    // `work` has to start as a top-level position when `parent` is the root, as a default
    // CTreePosition does.
    for (int index = 0; index < parent.GetChildCount(); ++index) {
        work.SetIndex(index);
        if (stopsAt(parent.GetChild(index)))
            return true;
        work.GoDown();
        if (Walk(parent.GetChild(index), work, stopsAt))
            return true;
        // Takes back the level that GoDown pushed, so `work` addresses this child again. The early
        // returns skip this, which leaves `work` at the hit for the caller.
        work.GoUp();
    }
    return false;
}

} // namespace

bool CTreeModel::AddViewer(CTreeViewer& viewer)
{
    // Leaving the former model comes first, even if that is this one, so a viewer never holds two
    // places. When all places here are taken, it ends up with no model.
    if (viewer.m_model)
        viewer.m_model->RemoveViewer(viewer);
    const auto place = std::ranges::find(m_viewers, nullptr);
    if (place == m_viewers.end())
        return false;
    *place = &viewer;
    viewer.m_model = this;
    return true;
}

void CTreeModel::RemoveViewer(CTreeViewer& viewer)
{
    // `m_model` and the place in `m_viewers` are set and cleared together, so once this test has
    // passed the search below does find the viewer.
    if (!HasViewer(viewer))
        return;
    *std::ranges::find(m_viewers, &viewer) = nullptr;
    viewer.m_model = nullptr;
}

void CTreeModel::RemoveAllViewers()
{
    // RemoveViewer only blanks a place and moves no other, so it can run while Notify is still
    // going through the array.
    Notify([this](CTreeViewer& viewer) { RemoveViewer(viewer); });
}

bool CTreeModel::HasViewer(const CTreeViewer& viewer) const
{
    return viewer.m_model == this;
}

void CTreeModel::Notify(const std::function<void(CTreeViewer&)>& tell)
{
    // Each place is read when its turn comes, so a viewer that is removed during the round, before
    // its turn, is no longer called.
    for (CTreeViewer* viewer : m_viewers)
        if (viewer)
            tell(*viewer);
}

CTreeItem& CTreeModel::GetParentItemAt(const CTreePosition& position) const
{
    // Level 0 of the path stands for the root itself, so the descent starts at level 1: [0, 2, 1]
    // leads to child 1 of the root's child 2. For [0] and for the empty path the loop does nothing
    // and the root is the answer.
    CTreeItem* parent = m_root.get();
    for (size_t level = 1; level < position.GetPath().size(); ++level)
        parent = &parent->GetChild(position.GetPath()[level]);
    return *parent;
}

int CTreeModel::ResolveIndex(const CTreePosition& position) const
{
    // With three children `kLast` becomes 2. Below a parent without children it becomes -1, which
    // is `kLast` again.
    return position.GetIndex() == CTreePosition::kLast ? GetParentItemAt(position).GetChildCount() - 1
                                                       : position.GetIndex();
}

CTreeItem& CTreeModel::GetItemAt(const CTreePosition& position) const
{
    // The root has no parent to look it up in; its empty path alone identifies it, whatever the
    // index says.
    return position.IsRoot() ? *m_root : GetParentItemAt(position).GetChild(ResolveIndex(position));
}

std::optional<CTreePosition> CTreeModel::FindPosition(const std::function<bool(const CTreeItem&)>& matches) const
{
    CTreePosition work;
    // After a hit `work` is the position found. The root is not tested, since Walk starts with its
    // children.
    return Walk(*m_root, work, matches) ? std::optional(work) : std::nullopt;
}

std::optional<CTreePosition> CTreeModel::FindPositionOf(const CTreeItem& item) const
{
    // Compares addresses, so an equal but separate item does not match.
    return FindPosition([&](const CTreeItem& other) { return &other == &item; });
}

std::vector<CTreePosition> CTreeModel::GetAllPositionsOf(const CTreeItem& item) const
{
    std::vector<CTreePosition> positions;
    CTreePosition work;
    // Answering false even on a hit keeps Walk going to the end, and `work` is copied at each
    // occurrence on the way.
    Walk(*m_root, work, [&](const CTreeItem& other) {
        if (&other == &item)
            positions.push_back(work);
        return false;
    });
    return positions;
}

std::vector<const CTreeItem*> CTreeModel::CollectItemsOfKind(NodeKind kind, const CTreeItem* start) const
{
    std::vector<const CTreeItem*> items;
    (start ? *start : *m_root).Accept([&](const CTreeItem& item) {
        if (item.GetKind() == kind)
            items.push_back(&item);
    });
    return items;
}

void CTreeModel::InsertItem(CTreePosition& position, TreeItemPtr item)
{
    // The parent is found before anything changes, and the reference serves for the whole
    // insertion.
    CTreeItem& parent = GetParentItemAt(position);
    // Made real before the viewers hear of it: with three children the new item gets index 3. The
    // caller sees the result in `position`.
    if (position.GetIndex() == CTreePosition::kLast)
        position.SetIndex(parent.GetChildCount());
    Notify([&](CTreeViewer& viewer) { viewer.OnItemChanging(position); });
    parent.InsertChild(position.GetIndex(), std::move(item));
    // Done before OnItemInserted, so that viewers who ask for the current position get one that
    // still addresses the same item. With the current index at 2, an insertion at 1 makes it 3.
    if (m_current)
        m_current->FollowInsertion(position);
    Notify([&](CTreeViewer& viewer) { viewer.OnItemInserted(position); });
}

void CTreeModel::AddTopItem(TreeItemPtr item)
{
    CTreePosition end;
    InsertItem(end, std::move(item));
}

TreeItemPtr CTreeModel::RemoveItem(CTreePosition position)
{
    // `kLast` must be resolved while the item is still there; afterwards it would mean a different
    // child.
    position.SetIndex(ResolveIndex(position));
    CTreeItem& parent = GetParentItemAt(position);
    Notify([&](CTreeViewer& viewer) { viewer.OnItemChanging(position); });
    TreeItemPtr item = parent.RemoveChildAt(position.GetIndex());
    // The old position may address the removed item, something below it or a sibling that has
    // shifted, so it is dropped before the viewers are told.
    m_current.reset();
    Notify([&](CTreeViewer& viewer) { viewer.OnItemRemoved(position); });

    // The next sibling has moved into the freed index. Removing index 0 of 3 keeps 0; removing
    // index 2 of 3 leaves two children, and min(2, 1) picks 1.
    if (parent.GetChildCount() == 0)
        position.GoUp();
    else
        position.SetIndex(std::min(position.GetIndex(), parent.GetChildCount() - 1));
    // Once the last top-level item has gone, GoUp has led to the root, which must not become
    // current, so there is no current position then.
    if (!IsEmpty())
        SetCurrentPosition(position);
    return item;
}

TreeItemPtr CTreeModel::ReplaceItem(const CTreePosition& position, TreeItemPtr item)
{
    CTreeItem& parent = GetParentItemAt(position);
    // Taken before the removal, because `kLast` would point elsewhere once the child is out.
    const int index = ResolveIndex(position);
    Notify([&](CTreeViewer& viewer) { viewer.OnItemChanging(position); });
    TreeItemPtr old = parent.RemoveChildAt(index);
    parent.InsertChild(index, std::move(item));
    Notify([&](CTreeViewer& viewer) { viewer.OnItemReplaced(position); });
    return old;
}

std::unique_ptr<CTreeData> CTreeModel::ReplaceData(const CTreePosition& position, std::unique_ptr<CTreeData> data)
{
    Notify([&](CTreeViewer& viewer) { viewer.OnItemChanging(position); });
    std::unique_ptr<CTreeData> old = GetItemAt(position).SetData(std::move(data));
    Notify([&](CTreeViewer& viewer) { viewer.OnDataReplaced(position); });
    return old;
}

void CTreeModel::ChangeData(const CTreePosition& position, const std::function<void(CTreeData&)>& change)
{
    Notify([&](CTreeViewer& viewer) { viewer.OnItemChanging(position); });
    // The data is edited in place, yet viewers get the same pair of calls as for an exchange in
    // ReplaceData.
    change(GetItemAt(position).GetData());
    Notify([&](CTreeViewer& viewer) { viewer.OnDataReplaced(position); });
}

CTreePosition CTreeModel::MoveItem(const CTreePosition& from, CTreePosition toParent,
                                   std::unique_ptr<CTreeData>& swapData, int index)
{
    // Removing the item shifts its later siblings, and the target may be one of them or lie below
    // one. Moving top-level item 1 below top-level item 3 turns the target into 2.
    toParent.FollowRemoval(from);
    TreeItemPtr item = RemoveItem(from);
    // Exchanged before the place is chosen, so ChildInsertIndex judges the item by its new data.
    // The caller gets the old data in `swapData`; a null leaves the item's data alone.
    if (swapData)
        swapData = item->SetData(std::move(swapData));
    if (index == CTreePosition::kLast) {
        const NodeKind parentKind = toParent.IsRoot() ? NodeKind::None : GetParentItemAt(toParent).GetKind();
        index = GetItemAt(toParent).GetData().ChildInsertIndex(item->GetData(), parentKind);
    }
    // The item is already out, so `index` counts the remaining children: to put the first of three
    // behind the others, it has to be 2.
    CTreePosition position = toParent.Child(index);
    InsertItem(position, std::move(item));
    // RemoveItem has made a neighbour or the parent current, unless the tree was left empty; this
    // brings the current position to the moved item.
    SetCurrentPosition(position);
    return position;
}

void CTreeModel::Clear()
{
    Notify([](CTreeViewer& viewer) { viewer.OnModelCleared(); });
    // Reset after the call, so viewers can still look up the current position while they handle
    // OnModelCleared.
    m_current.reset();
    m_root->ReleaseAll();
}

void CTreeModel::SetCurrentPosition(CTreePosition position)
{
    // The old position is passed as a pointer to `m_current` itself, so it holds good only during
    // the call. The new one may still carry `kLast` here; OnCurrentChanged gets the real index.
    Notify([&](CTreeViewer& viewer) { viewer.OnCurrentChanging(m_current ? &*m_current : nullptr, position); });
    position.SetIndex(ResolveIndex(position));
    m_current = position;
    Notify([&](CTreeViewer& viewer) { viewer.OnCurrentChanged(position); });
}

void CTreeModel::ClearCurrentPosition()
{
    Notify([](CTreeViewer& viewer) { viewer.OnCurrentCleared(); });
    m_current.reset();
}

void CTreeModel::Expand(const CTreePosition& position)
{
    Notify([&](CTreeViewer& viewer) { viewer.OnExpand(position); });
}

void CTreeModel::Collapse(const CTreePosition& position)
{
    Notify([&](CTreeViewer& viewer) { viewer.OnCollapse(position); });
}

void CTreeModel::Refresh()
{
    Notify([](CTreeViewer& viewer) { viewer.OnRefresh(); });
}

bool CTreeModel::Save(Stream& stream) const
{
    // Written without regard to the stream's version, while Load expects it only from
    // `kOwnVersionSince` on; hence the limit for saving.
    stream.WriteInt16(GetVersion());
    WriteTreeRecord(stream, m_root->GetChildren());
    return stream.IsOK();
}

bool CTreeModel::Load(Stream& stream, const CTreeFabrik& factory)
{
    int version = stream.GetVersion();
    // In a stream of version 59 the items are read by that version; from 60 on, the number stored
    // in the record takes its place.
    if (version >= kOwnVersionSince)
        stream.ReadInt16(version);
    stream.PushVersion(version);
    const auto topItems = ReadTreeRecord(stream, factory);
    // Comes before the check of the result, so that a failed read also leaves the stream with its
    // former version.
    stream.PopVersion();
    if (!topItems)
        return false;
    // Goes past InsertItem, so no viewer is called; the current position stays valid because the
    // new items come behind the old ones.
    for (const TreeItemPtr& item : *topItems)
        m_root->AddChild(item);
    return true;
}

} // namespace zelto
