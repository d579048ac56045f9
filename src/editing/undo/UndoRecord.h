#pragma once

#include <string>

namespace zelto {

class BaseObject;
class UndoContext;

enum class UndoType {
    Transform = 0,
    Delete = 1,
    Create = 2,
    Paste = 3,
    AddToGroup = 4,
    RemoveFromGroup = 5,
    Copy = 6,
    IKTransforms = 7,
    Plugin = 8,
    SweepEdit = 10,
    BezierEdit = 11,
    MeshEdit = 12,
    Rename = 13,
    AssignMaterial = 14,
};

/// Remembers just enough of the scene to take one edit back.
class UndoRecord {
public:
    virtual ~UndoRecord() = default;

    virtual UndoType GetType() const = 0;
    /// The text of the Undo menu item, with a tab and the key behind it. An "&" in a name is doubled.
    virtual std::string GetMenuText() const = 0;
    /// False while what the record is about is not there. It is passed over then, and dropped once an older one is
    /// undone.
    virtual bool IsValid() const = 0;
    /// True once it can never be valid again. The next push drops it.
    virtual bool IsSpent() const { return false; }
    /// False when the edit came back to where it began, or is not to be undone: it is not pushed then.
    virtual bool IsWorthKeeping() const { return true; }
    /// Undoing it may take thousands of objects in or out, and runs as one batch.
    virtual bool IsBulky() const { return false; }
    /// Puts the scene back. Runs at most once, after all newer records.
    virtual void Undo(UndoContext& scene) = 0;
    virtual void FollowMaterialRename(const std::string& /*from*/, const std::string& /*to*/) {}

protected:
    /// A menu text with the object's name in place of "%1".
    static std::string MenuText(const char* text, const BaseObject* object = nullptr);
    static std::string MenuText(const char* text, const std::string& name);
};

} // namespace zelto
