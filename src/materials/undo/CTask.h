#pragma once

#include <memory>
#include <string>

namespace zelto {

class CTreeItem;
class CTreeModel;

enum class TaskType {
    Group = -1,
    ChangeData = 1,
    InsertItem = 2,
    RemoveItem = 3,
    ReplaceItem = 4,
    MoveItem = 5,
    AssignMaterial = 6,
    RenameMaterial = 7,
    DeleteUnused = 8,
    CopyMaterial = 9, ///< No task has it.
    LibDelete = 10,
    LibCopy = 11,
    LibProperties = 12,
};

/// A change of materials that can be taken back.
class CTask {
public:
    virtual ~CTask() = default;

    /// Carries the change out, at first and on every redo.
    virtual bool Do() = 0;
    virtual bool Undo() = 0;
    /// Right after `Undo`: does again what that has taken back, which may be less than all.
    virtual bool TakeUndoBack() { return Do(); }
    // False while there is nothing to repeat or to take back, since the user did so elsewhere. The history passes the
    // task over then.
    virtual bool CanRedo() const { return true; }
    virtual bool CanUndo() const { return true; }
    /// What the menu shows behind "Undo " and "Redo ".
    virtual std::string GetName() const = 0;
    virtual TaskType GetType() const = 0;
    /// For a history that serves several models, as the library manager's does. Only its tasks answer.
    virtual bool UsesModel(const CTreeModel&) const { return false; }
    /// The material of that name which the task has deleted and can bring back; null when there is none.
    virtual std::shared_ptr<CTreeItem> FindDeleted(const std::string& /*material*/) const { return nullptr; }
};

} // namespace zelto
