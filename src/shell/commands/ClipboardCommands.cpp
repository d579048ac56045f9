/*
 * Carries out Copy, Cut and Paste on either the focused text field or the object at hand. Each
 * command is added with a second function that tells whether it is enabled, and both ask the same
 * helpers, so the state shown fits what the command will do. What the clipboard holds is kept in
 * two flags that OnClipboardChanged renews. A change of clipboard, focus or text selection emits
 * statesChanged, on which the states can be asked for again.
 */
#include "shell/commands/ClipboardCommands.h"

#include "controls/ClipboardBlock.h"
#include "controls/Keyboard.h"
#include "controls/number/NumberText.h"
#include "editing/EditSession.h"
#include "editing/SceneFiles.h"
#include "editing/mesh/SystemClipboard.h"
#include "foundation/UserInterface.h"
#include "model/objects/meshes/Mesh.h"

#include <QApplication>
#include <QClipboard>
#include <QLineEdit>
#include <QMimeData>

namespace zelto {

ClipboardCommands::ClipboardCommands(QWidget& window, EditSession& editor) : m_window(window), m_editor(editor)
{
    Add(
        CommandId::Copy, [this] { Copy(); }, [this] { return CommandState{.enabled = CanTake(GetTextToCopy())}; });
    Add(
        CommandId::Cut, [this] { Cut(); }, [this] { return CommandState{.enabled = CanTake(GetFocusedField())}; });
    Add(
        CommandId::Paste, [this] { Paste(); }, [this] { return CommandState{.enabled = CanPaste()}; });

    connect(QApplication::clipboard(), &QClipboard::dataChanged, this, &ClipboardCommands::OnClipboardChanged);
    connect(qApp, &QApplication::focusChanged, this, &ClipboardCommands::OnFocusChanged);
    // The signal reports later changes only, so the flags are filled once by hand.
    OnClipboardChanged();
}

QLineEdit* ClipboardCommands::GetFocusedField() const
{
    // The window's own focus widget is remembered while another window is active, unlike that of
    // the application.
    return LineEditOf(m_window.focusWidget());
}

QLineEdit* ClipboardCommands::GetTextToCopy() const
{
    QLineEdit* field = GetFocusedField();
    const auto* number = field ? field->findChild<NumberText*>() : nullptr;
    // Null sends Copy on to the object, although a number field has the focus.
    return number && !number->IsSelectedByUser() ? nullptr : field;
}

Object* ClipboardCommands::GetObjectToCopy() const
{
    Object* object = m_editor.GetObjectAtHand();
    return !object || object->GetType() == ObjectType::BoundingBox ? nullptr : object;
}

Group* ClipboardCommands::GetGroupToPasteInto() const
{
    BaseObject* selected = m_editor.GetSelectedObject();
    return selected && m_editor.GetHighlightedObject() ? selected->AsGroup() : nullptr;
}

bool ClipboardCommands::CanTake(const QLineEdit* field) const
{
    // A field without a selection disables the command, even when an object could be taken.
    return field ? field->hasSelectedText() : GetObjectToCopy() != nullptr;
}

bool ClipboardCommands::CanPaste() const
{
    const QLineEdit* field = GetFocusedField();
    // An object can be pasted whatever has the focus; text needs a field that can be written to.
    return m_clipboardHasObject || (m_clipboardHasText && field && !field->isReadOnly());
}

void ClipboardCommands::Copy()
{
    if (const QLineEdit* field = GetTextToCopy())
        field->copy();
    else
        CopyObject();
}

bool ClipboardCommands::CopyObject()
{
    // Needs an object to copy. CanTake sees to that: without a field, the command is enabled only
    // when there is one.
    QByteArray block = m_editor.GetFiles().CopyObject(*GetObjectToCopy(), kClipboardLengthBytes);
    if (block.isEmpty())
        return false;

    auto* data = new QMimeData;
    data->setData(kObjectClipboardFormat, FinishClipboardBlock(std::move(block)));
    // The clipboard takes ownership of the data.
    QApplication::clipboard()->setMimeData(data);
    // Looks at the clipboard again at once, so that the flag tells whether the object has really
    // arrived there.
    OnClipboardChanged();
    if (!m_clipboardHasObject)
        m_editor.GetContext().user.Tell(tr("Cannot open the Clipboard!").toStdString(), MessageIcon::Error);
    return m_clipboardHasObject;
}

// An object is deleted only after CopyObject has reported success, so a failed copy does not lose
// it.
void ClipboardCommands::Cut()
{
    if (const QLineEdit* field = GetFocusedField())
        field->copy();
    else if (CopyObject())
        m_editor.DeleteObject(*GetObjectToCopy());
}

void ClipboardCommands::Paste()
{
    // Text goes first: in a writable field it is pasted even when the clipboard holds an object
    // too.
    if (QLineEdit* field = GetFocusedField(); m_clipboardHasText && field && !field->isReadOnly()) {
        field->paste();
        return;
    }
    if (ClipboardHasFaces())
        return PasteFaces();
    const QMimeData* data = QApplication::clipboard()->mimeData();
    if (const auto objectFile = data ? ReadClipboardBlock(data->data(kObjectClipboardFormat)) : std::nullopt)
        m_editor.GetFiles().PasteObject(*objectFile, GetGroupToPasteInto());
}

void ClipboardCommands::PasteFaces()
{
    std::optional<CopiedFaces> faces = GetFacesFromClipboard();
    if (!faces)
        return;
    // Moves the mesh out of the copied faces, so it can run only once. The edges are built before
    // the move.
    const auto fill = [&](Object& mesh) {
        faces->mesh.BuildEdges();
        static_cast<Mesh&>(mesh).SetControlMesh(std::move(faces->mesh));
        mesh.SetSubTextureNames(faces->materials);
        return true;
    };
    emit m_editor.GetFiles().mergeBegins(true);
    // Kept as a handle and looked up again after mergeEnded, whose receivers run in between;
    // nothing is selected when it is no longer in the scene.
    const ObjectHandle mesh(
        m_editor.CreateNewObject(ObjectType::Mesh, {.mayAskName = false, .prepare = fill, .isPasted = true}));
    emit m_editor.GetFiles().mergeEnded(true);
    if (Object* pasted = m_editor.FindInScene(mesh))
        m_editor.SelectObject(pasted);
}

void ClipboardCommands::OnClipboardChanged()
{
    const QMimeData* data = QApplication::clipboard()->mimeData();
    m_clipboardHasObject = data && (data->hasFormat(kObjectClipboardFormat) || data->hasFormat(kMeshClipboardFormat));
    m_clipboardHasText = data && data->hasText();
    emit statesChanged();
}

void ClipboardCommands::OnFocusChanged()
{
    // A field can get the focus many times. Without the unique connection, each time would add
    // another signal for the same change of selection.
    if (const QLineEdit* field = GetFocusedField())
        connect(field, &QLineEdit::selectionChanged, this, &ClipboardCommands::statesChanged, Qt::UniqueConnection);
    emit statesChanged();
}

} // namespace zelto
