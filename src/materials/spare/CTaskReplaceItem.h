#pragma once

#include "materials/tree/CTreeItem.h"
#include "materials/tree/CTreePosition.h"
#include "materials/undo/CTask.h"

namespace zelto {

/// Puts another item in the place of the one at a position.
class CTaskReplaceItem final : public CTask {
public:
    CTaskReplaceItem(CTreeModel& model, CTreePosition position, TreeItemPtr item, std::string name);

    bool Do() override;
    bool Undo() override { return Do(); }
    std::string GetName() const override { return m_name; }
    TaskType GetType() const override { return TaskType::ReplaceItem; }

private:
    CTreeModel& m_model;
    CTreePosition m_position;
    TreeItemPtr m_item;
    std::string m_name;
};

} // namespace zelto
