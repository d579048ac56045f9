#pragma once

#include <QCoreApplication>

namespace zelto {

class EditSession;
class Group;
class Object;

/// The edits of how the open scene is put together. It keeps no state, so make one where it is needed. What is
/// refused is told to the user and changes nothing.
class SceneStructure {
    Q_DECLARE_TR_FUNCTIONS(SceneStructure)

public:
    explicit SceneStructure(EditSession& session) : m_session(session) {}

    /// Moves the object to the end of the group, undoably. With `keepWorld` it stays where it is in the world,
    /// else it keeps its own values. False when it may not join.
    bool AddObjectToGroup(Object& object, Group& group, bool keepWorld = true) const;
    /// Moves a member of any depth to the head of the top level, undoably. False when it is in no group.
    bool RemoveObjectFromGroup(Object& object, bool keepWorld = true) const;

private:
    EditSession& m_session;
};

} // namespace zelto
