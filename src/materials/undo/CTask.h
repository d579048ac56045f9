#pragma once

#include <string>

namespace zelto {

enum class TaskType {
    Group = -1,
    ChangeData = 1,
    InsertItem = 2,
    RemoveItem = 3,
    AssignMaterial = 6,
    DeleteUnused = 8,
};

/// A change of materials that can be taken back.
class CTask {
public:
    virtual ~CTask() = default;

    /// Carries the change out, at first and on every redo.
    virtual bool Do() = 0;
    virtual bool Undo() = 0;
    /// What the menu shows behind "Undo " and "Redo ".
    virtual std::string GetName() const = 0;
    virtual TaskType GetType() const = 0;
};

} // namespace zelto
