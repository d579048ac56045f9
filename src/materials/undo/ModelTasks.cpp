#include "materials/undo/ModelTasks.h"

#include <algorithm>

namespace zelto {

namespace {

std::vector<std::string> MaterialsBut(const CTextureModel& model, const std::vector<std::string>& names)
{
    std::vector<std::string> others;
    for (const CTreeItem* material : model.CollectItemsOfKind(NodeKind::Material))
        if (const std::string& name = GetItemNode(*material).GetName(); std::ranges::count(names, name) == 0)
            others.push_back(name);
    return others;
}

/// While a material waited in the history, a paste or a merge may have brought in another of its name.
void MakeWayForNamesake(const CTextureModel& model, const CTreeItem& returning)
{
    CTexData& node = GetItemNode(returning);
    if (const CTreeItem* namesake = node.IsMaterial() ? model.FindMaterial(node.GetName()) : nullptr;
        namesake && namesake != &returning)
        node.SetName(model.MakeUniqueName(node.GetName() + "_"));
}

} // namespace

CTaskChangeData::CTaskChangeData(CTreeModel& model, CTreePosition position, std::unique_ptr<CTreeData> data,
                                 std::string name)
    : m_model(model), m_position(std::move(position)), m_data(std::move(data)), m_name(std::move(name))
{
}

bool CTaskChangeData::Do()
{
    m_data = m_model.ReplaceData(m_position, std::move(m_data));
    return true;
}

CTaskInsertItem::CTaskInsertItem(CTextureModel& model, CTreePosition position, TreeItemPtr item, std::string name)
    : m_model(model), m_position(std::move(position)), m_item(std::move(item)), m_name(std::move(name))
{
}

bool CTaskInsertItem::Do()
{
    MakeWayForNamesake(m_model, *m_item);
    m_model.InsertItem(m_position, std::move(m_item));
    m_model.SetCurrentPosition(m_position);
    m_model.Expand(m_position);
    return true;
}

bool CTaskInsertItem::Undo()
{
    m_item = m_model.RemoveItem(m_position);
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
    m_unused.clear();
    for (; !m_removed.empty(); m_removed.pop_back()) {
        const auto& [item, parent, index] = m_removed.back();
        MakeWayForNamesake(m_model, *item);
        m_unused.push_back(GetItemNode(*item).GetName());
        parent->InsertChild(std::min(index, parent->GetChildCount()), item);
    }
    m_model.Refresh();
    if (m_current)
        m_model.SetCurrentPosition(*m_current);
    return true;
}

} // namespace zelto
