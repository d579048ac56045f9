#pragma once

#include "controls/commands/CommandSet.h"

class QWidget;

namespace zelto {

class BaseObject;
class EditSession;
class Object;

/// Undo, Check Scene, and what can be done to the selected object: delete, duplicate, rename, remove its
/// material, and go on to its neighbours, member, parent, bound or material.
class ObjectCommands : public CommandSet {
public:
    ObjectCommands(QWidget& window, EditSession& editor);

private:
    /// A command that is enabled while a scene object is selected.
    void AddForObject(CommandId id, std::function<void(Object&)> run);
    /// A command that selects what `find` gives, and is enabled when it gives something.
    void AddSelectionMove(CommandId id, std::function<BaseObject*(const BaseObject& selected)> find);
    Object* GetSelectedObject() const;
    /// The same; for a selected material, the object that has it.
    Object* GetObjectAround() const;
    void OnDuplicate(Object& object);
    void OnRename(Object& object);

    QWidget& m_window;
    EditSession& m_editor;
};

} // namespace zelto
