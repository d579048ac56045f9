/*
 * Makes objects for the Create commands and for imports. A command first asks for what its kind
 * needs, a file or the values of a dialog, and nothing is made when the user cancels. It then goes
 * through Create, which hands the options to the EditSession. Work on the new object itself is
 * passed along as a prepare function, whose result tells whether the object could be set up.
 */
#include "shell/commands/CreateCommands.h"

#include "controls/Keyboard.h"
#include "controls/user/ApplicationCursors.h"
#include "dialogs/prompts/CDlgCreatePatch.h"
#include "editing/EditSession.h"
#include "editing/ObjectKinds.h"
#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/QtText.h"
#include "imaging/HeightImage.h"
#include "model/CZeltoDoc.h"
#include "model/objects/meshes/TriangleMesh.h"
#include "model/objects/patches/Patch.h"
#include "model/objects/primitives/HeightField.h"

#include <QApplication>

namespace zelto {

CreateCommands::CreateCommands(EditSession& editor, CommandTarget& window) : m_editor(editor), m_window(window)
{
    for (const ObjectKind& kind : editor.GetKinds().GetRows()) {
        // Plain kinds need nothing but their type, so one loop serves them all; the others get
        // their own functions below. The type is copied, since the command runs long after the
        // loop.
        if (kind.plain)
            Add(kind.command, [this, type = kind.type] { Create(type, {}); });
    }
    Add(CommandId::CreateHeightField, [this] { CreateHeightField(); });
    Add(CommandId::CreateTriangleMesh, [this] { CreateTriangleMesh(); });
    Add(CommandId::CreateBlob, [this] { CreateFromFile(ObjectType::Blob, prompts::kImportBlob); });
    Add(CommandId::CreateUserObject, [this] { CreateFromFile(ObjectType::UserObject, prompts::kImportUserObject); });
    Add(CommandId::CreateBezierPatch, [this] { CreatePatch(); });
}

void CreateCommands::Import(ObjectType type, const std::string& path)
{
    // Unlike CreateFromFile, which leaves the question for a name at its default.
    Create(type, {.file = path, .mayAskName = false});
}

void CreateCommands::Create(ObjectType type, const CreateOptions& options)
{
    const WaitCursor wait; // for a terrain of a large picture
    // Shift is read before the object is made: that may take long or ask for a name, and the key
    // may be up by then. Holding it leaves the settings tab as it is.
    const bool showSettings = m_editor.GetState().SwitchToModifyAfterCreate && !IsShiftDown();
    Object* object = m_editor.CreateNewObject(type, options);
    // Without an object, the selection and the tab stay as they were.
    if (!object)
        return;
    m_editor.SelectObject(object);
    if (showSettings)
        m_window.Execute(CommandId::ModifyTab);
}

void CreateCommands::CreateHeightField()
{
    const SceneContext& context = m_editor.GetContext();
    std::string path;
    if (!context.files.PromptForFilename(path, prompts::kSetHeightField, FileMustExist))
        return;

    // Refers to the local path and context, so it must run before this function returns. The cast
    // relies on the type given to Create below.
    const auto loadImage = [&](Object& object) {
        auto& field = static_cast<HeightField&>(object);
        field.SetImageFile(path);
        if (field.LoadImage())
            return true;
        // A picture that cannot be loaded here is still accepted when POV-Ray can read it: the
        // user is told and the terrain is kept. Any other failure is an error and refuses the
        // object.
        if (IsReadOnlyByPovRay(path)) {
            const QString text = tr("Only POV-Ray reads this type of picture. The panes show the terrain as a box.");
            context.user.Tell(text.toStdString(), MessageIcon::Information);
            return true;
        }
        context.user.Tell(tr("Cannot import %1.").arg(ToQString(path)).toStdString(), MessageIcon::Error);
        return false;
    };
    Create(ObjectType::HeightField, {.prepare = loadImage});
}

void CreateCommands::CreatePatch()
{
    // Has to outlive Create, because its Shape function forms the patch from what was entered.
    CDlgCreatePatch dialog(QApplication::activeWindow());
    if (dialog.exec() == QDialog::Accepted)
        Create(ObjectType::Patch, {.prepare = [&](Object& made) { return dialog.Shape(static_cast<Patch&>(made)); }});
}

void CreateCommands::CreateFromFile(ObjectType type, const FilePrompt& prompt)
{
    if (std::string path; m_editor.GetContext().files.PromptForFilename(path, prompt, FileMustExist))
        Create(type, {.file = path});
}

void CreateCommands::CreateTriangleMesh()
{
    const SceneContext& context = m_editor.GetContext();
    std::string path;
    if (!context.files.PromptForFilename(path, prompts::kLoadTriangles, FileMustExist))
        return;

    const auto readTriangles = [&](Object& object) {
        auto& mesh = static_cast<TriangleMesh&>(object);
        mesh.SetFileName(path);
        // The file name is set first, as the mesh reads the file it has been given. A failure is
        // told here, and false is returned to refuse the object.
        if (mesh.ReadOwnFile())
            return true;
        context.user.Tell(tr("Cannot import RAW file.").toStdString(), MessageIcon::Warning);
        return false;
    };
    Create(ObjectType::TriangleMesh, {.prepare = readTriangles});
}

} // namespace zelto
