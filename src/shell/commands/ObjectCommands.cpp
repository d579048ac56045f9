/*
 * Connects the editing commands to the selected object. Two helpers pair each action with its
 * enabling rule: `AddForObject` for what needs a scene object, and `AddSelectionMove` for what
 * leads from the selection to another one. A selection can also be a material, which is no
 * `Object`; `GetSelectedObject` then gives null, while `GetObjectAround` gives the object that has
 * the material. The handlers take a reference because the state functions rule out null.
 */
#include "shell/commands/ObjectCommands.h"

#include "controls/user/ApplicationCursors.h"
#include "dialogs/prompts/CDlgCopyObject.h"
#include "dialogs/prompts/CDlgObjectChangeName.h"
#include "editing/EditSession.h"
#include "editing/structure/SceneStructure.h"
#include "foundation/text/QtText.h"
#include "model/CZeltoDoc.h"
#include "model/objects/TextureLink.h"
#include "model/objects/groups/BoundingBox.h"
#include "model/walks/Searches.h"

namespace zelto {

ObjectCommands::ObjectCommands(QWidget& window, EditSession& editor) : m_window(window), m_editor(editor)
{
    Add(
        CommandId::Undo, [this] { m_editor.Undo(); },
        [this] {
            const UndoStack& undo = m_editor.GetUndoStack();
            const QString text = ToQString(undo.GetMenuText());
            // The mnemonic is put in front only while there is something to undo; otherwise the
            // text is shown as it comes.
            return CommandState{.enabled = undo.CanUndo(), .text = undo.CanUndo() ? '&' + text : text};
        });
    Add(CommandId::CheckScene, [this] { m_editor.CheckScene(true); });

    // Deletes the object at hand and not the one passed in. The two can differ, as the test of
    // SelectHighlighted shows, though the enabling goes by the selection.
    AddForObject(CommandId::Delete, [this](Object&) { m_editor.DeleteObject(*m_editor.GetObjectAtHand()); });
    AddForObject(CommandId::Duplicate, [this](Object& object) { OnDuplicate(object); });
    AddForObject(CommandId::Rename, [this](Object& object) { OnRename(object); });
    // Assigning an empty material is what removes the present one.
    Add(
        CommandId::RemoveMaterial, [this] { SceneStructure(m_editor).AssignMaterial(*GetSelectedObject(), {}); },
        [this] {
            const Object* object = GetSelectedObject();
            return CommandState{.enabled = object && object->GetTextureLink()};
        });

    // With a material selected, the search starts from its object, so stepping on does not get
    // stuck at the material.
    Add(CommandId::SelectNext, [this] { m_editor.SelectObject(FindNext(m_editor.GetDocument(), GetObjectAround())); });
    Add(CommandId::SelectPrevious,
        [this] { m_editor.SelectObject(FindPrevious(m_editor.GetDocument(), GetObjectAround())); });
    // Gives null when the object at hand is already the selected one, which disables the command.
    AddSelectionMove(CommandId::SelectHighlighted, [this](const BaseObject& selected) {
        return m_editor.GetObjectAtHand() == &selected ? nullptr : m_editor.GetObjectAtHand();
    });
    AddSelectionMove(CommandId::SelectParent, [](const BaseObject& selected) { return selected.GetParent(); });
    // Only scene objects have a bound, so a selected material gives null here and in the next
    // command.
    AddSelectionMove(CommandId::SelectBound, [](const BaseObject& selected) {
        return selected.AsObject() ? selected.AsObject()->GetBound() : nullptr;
    });
    AddSelectionMove(CommandId::SelectTexture, [](const BaseObject& selected) {
        return selected.AsObject() ? selected.AsObject()->GetTextureLink() : nullptr;
    });
}

void ObjectCommands::AddForObject(CommandId id, std::function<void(Object&)> run)
{
    Add(
        id, [this, run] { run(*GetSelectedObject()); },
        [this] { return CommandState{.enabled = GetSelectedObject() != nullptr}; });
}

void ObjectCommands::AddSelectionMove(CommandId id, std::function<BaseObject*(const BaseObject&)> find)
{
    // Enabling and running share this function, so a command is enabled exactly when it would find
    // something. The target is searched anew each time and not stored, as the selection may have
    // changed in between.
    const auto destination = [this, find] {
        const BaseObject* selected = m_editor.GetSelectedObject();
        return selected ? find(*selected) : nullptr;
    };
    Add(
        id, [this, destination] { m_editor.SelectObject(destination()); },
        [destination] { return CommandState{.enabled = destination() != nullptr}; });
}

Object* ObjectCommands::GetSelectedObject() const
{
    BaseObject* selected = m_editor.GetSelectedObject();
    return selected ? selected->AsObject() : nullptr;
}

Object* ObjectCommands::GetObjectAround() const
{
    const BaseObject* selected = m_editor.GetSelectedObject();
    // Relies on a selected material having a parent. With nothing selected, the second branch
    // returns null.
    return selected && !selected->AsObject() ? selected->GetParent()->AsObject() : GetSelectedObject();
}

void ObjectCommands::OnDuplicate(Object& object)
{
    // A bounding box is not duplicated; the command just clears the selection.
    if (object.GetType() == ObjectType::BoundingBox)
        return m_editor.SelectObject(nullptr);
    DuplicateOptions options;
    // A camera is duplicated without a question, with the default options.
    if (object.GetType() != ObjectType::Camera) {
        CDlgCopyObject dialog(object, m_editor.GetState(), &m_window);
        if (dialog.exec() != QDialog::Accepted)
            return;
        options = dialog.GetOptions();
    }
    // Set up after the dialog has closed, so that the user does not answer it under a wait cursor.
    const WaitCursor wait;
    if (Object* first = SceneStructure(m_editor).Duplicate(object, options))
        m_editor.SelectObject(first);
}

void ObjectCommands::OnRename(Object& object)
{
    CDlgObjectChangeName dialog(m_editor.GetDocument(), object.GetName(), &m_window);
    if (dialog.exec() == QDialog::Accepted)
        m_editor.RenameObject(object, dialog.GetName());
}

} // namespace zelto
