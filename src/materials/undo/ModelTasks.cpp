/*
 * Holds the undoable changes to a material tree: other data, insertion, removal, moving and the
 * clearing out of unused materials. Each task keeps what is currently outside the model, and `Do`
 * and `Undo` pass it back and forth, so the two must alternate. Positions are stored, not looked
 * up again, and are right only when the tasks of a history are undone in reverse order. Materials
 * that come back may need a new name if theirs has been taken meanwhile.
 */
#include "materials/undo/ModelTasks.h"

#include <algorithm>
#include <unordered_set>

namespace zelto {

namespace {

// Serves both ways round. With materials A, B and C and only A in use, it first gives B and C as
// unused; if D has been merged in by the time of a redo, asking for all but B and C gives A and D
// as those to keep.
std::vector<std::string> MaterialsBut(const CTextureModel& model, const std::vector<std::string>& names)
{
    const std::unordered_set<std::string_view> named(names.begin(), names.end());
    std::vector<std::string> others;
    for (const CTreeItem* material : model.CollectItemsOfKind(NodeKind::Material))
        if (const std::string& name = GetItemNode(*material).GetName(); !named.contains(name))
            others.push_back(name);
    return others;
}

bool IsMaterialNamed(const CTreeItem& item, const std::string& name)
{
    // The kind is tested first, so a node's name is compared only for a material.
    return item.GetKind() == NodeKind::Material && GetItemNode(item).GetName() == name;
}

/// While a material waited in the history, a paste or a merge may have brought in another of its name.
void MakeWayForNamesake(const CTextureModel& model, const CTreeItem& returning)
{
    CTexData& node = GetItemNode(returning);
    // The search is made for materials alone, and finding the returning item itself is no clash.
    // If another item is called `Wood`, it keeps that name and the returning one gets the new one.
    if (const CTreeItem* namesake = node.IsMaterial() ? model.FindMaterial(node.GetName()) : nullptr;
        namesake && namesake != &returning)
        node.SetName(model.MakeNameBesideNamesake(node.GetName()));
}

} // namespace

CTaskChangeData::CTaskChangeData(CTreeModel& model, CTreePosition position, std::unique_ptr<CTreeData> data,
                                 std::string name)
    : m_model(model), m_position(std::move(position)), m_data(std::move(data)), m_name(std::move(name))
{
}

bool CTaskChangeData::Do()
{
    // A swap: `m_data` holds whichever version is not in the model. That is why `Undo` can simply
    // call `Do` again.
    m_data = m_model.ReplaceData(m_position, std::move(m_data));
    return true;
}

CTaskInsertItem::CTaskInsertItem(CTextureModel& model, CTreePosition position, TreeItemPtr item, std::string name,
                                 InsertFlags flags)
    : m_model(model), m_position(std::move(position)), m_item(std::move(item)), m_name(std::move(name)),
      m_flags(std::move(flags))
{
}

bool CTaskInsertItem::Do()
{
    // Must come before the thumbnail and the insertion, so that the picture is exchanged under the
    // final name and not under that of a namesake.
    MakeWayForNamesake(m_model, *m_item);
    if (m_flags.exchangeThumbnail)
        m_flags.exchangeThumbnail(GetItemNode(*m_item).GetName());
    m_model.InsertItem(m_position, std::move(m_item));
    // Selecting and expanding have to wait for the insertion; before it the position does not yet
    // address the new item.
    if (m_flags.select)
        m_model.SetCurrentPosition(m_position);
    if (m_flags.expand)
        m_model.Expand(m_position);
    return true;
}

bool CTaskInsertItem::Undo()
{
    m_item = m_model.RemoveItem(m_position);
    // The name is asked of the item that came out, so a name given to avoid a clash is used here
    // too.
    if (m_flags.exchangeThumbnail)
        m_flags.exchangeThumbnail(GetItemNode(*m_item).GetName());
    return true;
}

CTaskRemoveItem::CTaskRemoveItem(CTextureModel& model, CTreePosition position, std::string name)
    : m_model(model), m_position(std::move(position)), m_name(std::move(name))
{
}

bool CTaskRemoveItem::Do()
{
    m_item = m_model.RemoveItem(m_position);
    return true;
}

bool CTaskRemoveItem::Undo()
{
    MakeWayForNamesake(m_model, *m_item);
    m_model.InsertItem(m_position, std::move(m_item));
    m_model.SetCurrentPosition(m_position);
    return true;
}

TreeItemPtr CTaskRemoveItem::FindDeleted(const std::string& material) const
{
    // Looks at the removed item itself, not at its children. Null when nothing is held or the name
    // differs.
    return m_item && IsMaterialNamed(*m_item, material) ? m_item : nullptr;
}

CTaskMoveItem::CTaskMoveItem(CTreeModel& model, CTreePosition source, CTreePosition target,
                             std::unique_ptr<CTreeData> data, std::string name)
    : m_model(model), m_source(std::move(source)), m_target(std::move(target)), m_data(std::move(data)),
      m_name(std::move(name))
{
}

bool CTaskMoveItem::Do()
{
    // The resulting position is kept because it can differ from `m_target`, which names the
    // parent. `Undo` needs it to find the item.
    m_moved = m_model.MoveItem(m_source, m_target, m_data, CTreePosition::kLast);
    return true;
}

bool CTaskMoveItem::Undo()
{
    // Once the item is out, the source addresses its old place again, wherever the move has pushed the old parent.
    TreeItemPtr item = m_model.RemoveItem(m_moved);
    // Puts the former data back and keeps the replaced data for a redo. Without data the item was
    // moved as it was.
    if (m_data)
        m_data = item->SetData(std::move(m_data));
    m_model.InsertItem(m_source, std::move(item));
    m_model.SetCurrentPosition(m_source);
    return true;
}

// The names to remove and the selection are fixed here, before the first `Do`, not when the task
// runs.
CTaskDeleteUnused::CTaskDeleteUnused(CTextureModel& model, const std::vector<std::string>& namesInUse)
    : m_model(model), m_unused(MaterialsBut(model, namesInUse)), m_current(model.GetCurrentPosition())
{
}

bool CTaskDeleteUnused::Do()
{
    // Materials that were merged in since the first time must outlast a redo.
    m_removed = m_model.RemoveUnusedMaterials(MaterialsBut(m_model, m_unused));
    m_model.Refresh();
    return true;
}

bool CTaskDeleteUnused::Undo()
{
    // What has been selected since may move to make room.
    m_model.ClearCurrentPosition();
    // Taken before anything returns, so it lists just the materials that are in the model now;
    // these keep their names.
    auto taken = m_model.IndexMaterials();
    std::vector<const CTreeItem*> returned;
    for (; !m_removed.empty(); m_removed.pop_back()) {
        const auto& [item, parent, index] = m_removed.back();
        // Going from the last removal to the first lets the recorded indexes fit again. If the
        // parent has become shorter, the item goes to the end: index 5 among 3 children becomes 3.
        parent->InsertChild(std::min(index, parent->GetChildCount()), item);
        returned.push_back(item.get());
    }
    // Once all are back, so that none takes the name of another.
    m_unused.clear();
    for (const CTreeItem* item : returned) {
        CTexData& node = GetItemNode(*item);
        // Insertion into the index fails when the name is already there, and then the returning
        // material is the one renamed. The name is recorded afterwards, so a redo removes this
        // material and spares its namesake.
        if (!taken.try_emplace(node.GetName(), item).second)
            node.SetName(m_model.MakeNameBesideNamesake(node.GetName()));
        m_unused.push_back(node.GetName());
    }
    m_model.Refresh();
    if (m_current)
        m_model.SetCurrentPosition(*m_current);
    return true;
}

TreeItemPtr CTaskDeleteUnused::FindDeleted(const std::string& material) const
{
    // `Undo` empties the list, so after it the answer is null.
    const auto removed = std::ranges::find_if(
        m_removed, [&](const CDeletedTreeItem& one) { return IsMaterialNamed(*one.item, material); });
    return removed != m_removed.end() ? removed->item : nullptr;
}

} // namespace zelto
