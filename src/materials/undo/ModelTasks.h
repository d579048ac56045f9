#pragma once

#include "materials/CTextureModel.h"
#include "materials/undo/CTask.h"

namespace zelto {

/// Gives the item at a position other data.
class CTaskChangeData final : public CTask {
public:
    CTaskChangeData(CTreeModel& model, CTreePosition position, std::unique_ptr<CTreeData> data, std::string name);

    bool Do() override;
    bool Undo() override { return Do(); }
    std::string GetName() const override { return "Data Changed (" + m_name + ")"; }
    TaskType GetType() const override { return TaskType::ChangeData; }

private:
    CTreeModel& m_model;
    CTreePosition m_position;
    std::unique_ptr<CTreeData> m_data;
    std::string m_name;
};

/// Inserts an item, makes it current and expands it.
class CTaskInsertItem final : public CTask {
public:
    CTaskInsertItem(CTextureModel& model, CTreePosition position, TreeItemPtr item, std::string name);

    bool Do() override;
    bool Undo() override;
    std::string GetName() const override { return m_name; }
    TaskType GetType() const override { return TaskType::InsertItem; }

private:
    CTextureModel& m_model;
    CTreePosition m_position;
    TreeItemPtr m_item;
    std::string m_name;
};

/// Removes the item at a position.
class CTaskRemoveItem final : public CTask {
public:
    CTaskRemoveItem(CTextureModel& model, CTreePosition position, std::string name);

    bool Do() override;
    bool Undo() override;
    std::string GetName() const override { return m_name; }
    TaskType GetType() const override { return TaskType::RemoveItem; }

private:
    CTextureModel& m_model;
    CTreePosition m_position;
    TreeItemPtr m_item;
    std::string m_name;
};

/// Removes the materials that are not named.
class CTaskDeleteUnused final : public CTask {
public:
    CTaskDeleteUnused(CTextureModel& model, const std::vector<std::string>& namesInUse);

    bool Do() override;
    bool Undo() override;
    std::string GetName() const override { return "Delete unused textures"; }
    TaskType GetType() const override { return TaskType::DeleteUnused; }

private:
    CTextureModel& m_model;
    std::vector<std::string> m_unused;
    std::vector<CDeletedTreeItem> m_removed;
    std::optional<CTreePosition> m_current;
};

} // namespace zelto
