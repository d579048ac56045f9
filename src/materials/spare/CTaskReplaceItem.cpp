#include "materials/spare/CTaskReplaceItem.h"

#include "materials/tree/CTreeModel.h"

namespace zelto {

CTaskReplaceItem::CTaskReplaceItem(CTreeModel& model, CTreePosition position, TreeItemPtr item, std::string name)
    : m_model(model), m_position(std::move(position)), m_item(std::move(item)), m_name(std::move(name))
{
}

bool CTaskReplaceItem::Do()
{
    // The current position may lie inside the item that goes.
    m_model.SetCurrentPosition(m_position);
    m_item = m_model.ReplaceItem(m_position, std::move(m_item));
    return true;
}

} // namespace zelto
