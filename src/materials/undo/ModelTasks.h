#pragma once

#include "materials/CTextureModel.h"
#include "materials/undo/CTask.h"

#include <functional>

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

/// What happens to an item once it is inserted.
struct InsertFlags {
    bool select = true;
    bool expand = true;
    /// Called by the item's name, before it comes and after it has gone.
    std::function<void(const std::string& name)> exchangeThumbnail = {};
};

/// Inserts an item at a position.
class CTaskInsertItem final : public CTask {
public:
    CTaskInsertItem(CTextureModel& model, CTreePosition position, TreeItemPtr item, std::string name,
                    InsertFlags flags = {});

    bool Do() override;
    bool Undo() override;
    std::string GetName() const override { return m_name; }
    TaskType GetType() const override { return TaskType::InsertItem; }

private:
    CTextureModel& m_model;
    CTreePosition m_position;
    TreeItemPtr m_item;
    std::string m_name;
    InsertFlags m_flags;
};

/// Removes the item at a position.
class CTaskRemoveItem final : public CTask {
public:
    CTaskRemoveItem(CTextureModel& model, CTreePosition position, std::string name);

    bool Do() override;
    bool Undo() override;
    std::string GetName() const override { return m_name; }
    TaskType GetType() const override { return TaskType::RemoveItem; }
    TreeItemPtr FindDeleted(const std::string& material) const override;

private:
    CTextureModel& m_model;
    CTreePosition m_position;
    TreeItemPtr m_item;
    std::string m_name;
};

/// Moves an item to where a parent wants it, such as a map entry that has got another value.
class CTaskMoveItem final : public CTask {
public:
    /// `target` is the new parent; `data`, if any, becomes the item's on the way.
    CTaskMoveItem(CTreeModel& model, CTreePosition source, CTreePosition target, std::unique_ptr<CTreeData> data,
                  std::string name);

    bool Do() override;
    bool Undo() override;
    std::string GetName() const override { return m_name; }
    TaskType GetType() const override { return TaskType::MoveItem; }

private:
    CTreeModel& m_model;
    CTreePosition m_source;
    CTreePosition m_target;
    CTreePosition m_moved;
    std::unique_ptr<CTreeData> m_data;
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
    TreeItemPtr FindDeleted(const std::string& material) const override;

private:
    CTextureModel& m_model;
    std::vector<std::string> m_unused;
    std::vector<CDeletedTreeItem> m_removed;
    std::optional<CTreePosition> m_current;
};

} // namespace zelto
