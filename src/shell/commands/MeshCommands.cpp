/*
 * Runs the mesh commands on the current selection, which each handler fetches anew through
 * `GetSelected`. Converting and subdividing produce a mesh that then becomes the selection, while
 * smoothing changes the selected mesh in place. Handlers whose command has a state function rely
 * on it and dereference the selection directly; the others deal with a missing selection
 * themselves.
 */
#include "shell/commands/MeshCommands.h"

#include "controls/user/ApplicationCursors.h"
#include "dialogs/prompts/CDlgCSGEvaluation.h"
#include "dialogs/prompts/CDlgSubdivisionLevel.h"
#include "editing/EditSession.h"
#include "editing/structure/ConvertToMesh.h"
#include "editing/structure/SceneStructure.h"
#include "foundation/UserInterface.h"
#include "model/objects/groups/Group.h"
#include "model/objects/meshes/Mesh.h"
#include "model/subdivision/MeshSubdivider.h"

namespace zelto {

// A `dynamic_cast` of null is null, so one test of the result covers both an empty selection and
// one of another kind.
template <class Kind>
Kind* MeshCommands::GetSelected() const
{
    return dynamic_cast<Kind*>(m_editor.GetSelectedObject());
}

MeshCommands::MeshCommands(QWidget& window, EditSession& editor) : m_window(window), m_editor(editor)
{
    Add(CommandId::EvaluateAllCsgs, [this] { OnEvaluateAllCSGs(); });
    Add(
        CommandId::ConvertToMesh, [this] { OnConvertToMesh(); },
        [this] {
            const Object* object = GetSelected<Object>();
            return CommandState{.enabled = object && CanConvertToMesh(*object)};
        });
    Add(
        CommandId::SmoothMesh, [this] { OnSmoothMesh(); },
        [this] {
            const Mesh* mesh = GetSelected<Mesh>();
            // Smoothing needs faces to work on, so a mesh with an empty control mesh leaves the
            // command disabled.
            return CommandState{.enabled = mesh && !mesh->GetControlMesh().faces.empty()};
        });
    Add(CommandId::SubdivideMesh, [this] { OnSubdivideMesh(); });
}

void MeshCommands::OnEvaluateAllCSGs()
{
    // The dialog is told whether a group is selected, as only then is there something to restrict
    // the evaluation to.
    CDlgCSGEvaluation dialog(GetSelected<Group>() != nullptr, &m_window);
    // A null group stands for no restriction to the selection.
    if (dialog.exec() == QDialog::Accepted)
        SceneStructure(m_editor).EvaluateCsgs(dialog.IsOnlySelected() ? GetSelected<Group>() : nullptr,
                                              dialog.IsOnlyCuts());
}

void MeshCommands::OnConvertToMesh()
{
    const WaitCursor wait;
    // The selection moves only if a mesh came out; otherwise it stays on the object.
    if (Mesh* mesh = ConvertToMesh(m_editor, *GetSelected<Object>()))
        m_editor.SelectObject(mesh);
}

void MeshCommands::OnSmoothMesh()
{
    Mesh& mesh = *GetSelected<Mesh>();
    // Works on a copy, so a mesh that fails the analysis stays untouched and the user just gets
    // the message. On success the copy is moved in within `Edit`, which is told that the shape
    // changes.
    MeshData smooth = mesh.GetControlMesh();
    if (const SubdivisionResult result = MeshSubdivider::AnalyzeMesh(smooth))
        m_editor.Edit(&mesh, Change::Shape, [&] { mesh.SetControlMesh(std::move(smooth)); });
    else
        m_editor.GetContext().user.Tell(result.GetMessage(), MessageIcon::Warning);
}

void MeshCommands::OnSubdivideMesh()
{
    // This command has no state function and stays available without a mesh, hence the test and
    // the message here.
    const Mesh* source = GetSelected<Mesh>();
    if (!source)
        return m_editor.GetContext().user.Tell(tr("Oooopppss. Please select a mesh object.").toStdString(),
                                               MessageIcon::Warning);
    CDlgSubdivisionLevel dialog(m_editor.GetContext().user, &m_window);
    if (dialog.exec() != QDialog::Accepted)
        return;
    if (Mesh* mesh = CreateSubdividedMesh(m_editor, *source, dialog.GetLevel()))
        m_editor.SelectObject(mesh);
}

} // namespace zelto
