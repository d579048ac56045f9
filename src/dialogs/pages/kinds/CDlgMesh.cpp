/*
 * Shows a mesh's material list and export settings. The selected row lives in m_current, which the
 * list shares with the button tests and with Remove and Move, so code that removes or reorders
 * rows must update it as well. Those two change the list through SceneStructure rather than
 * through the mesh directly.
 */
#include "dialogs/pages/kinds/CDlgMesh.h"

#include "dialogs/prompts/CDlgMeshTextures.h"
#include "editing/structure/SceneStructure.h"
#include "foundation/text/QtText.h"
#include "model/objects/meshes/Mesh.h"

#include <QCheckBox>
#include <QListWidget>
#include <QPushButton>

namespace zelto {

CDlgMesh::CDlgMesh(const PageContext& context) : CDialogBase(tr("Mesh Parameters"), context)
{
    constexpr int kListHeight = 96;
    SetHelpTopic(*this, HelpTopic::Mesh);
    Form& form = GetForm();
    const auto names = [this] {
        QStringList texts;
        for (const std::string& name : Bound<Mesh>().GetSubTextureNames())
            texts << ToQString(name);
        return texts;
    };
    // Builds the enabling test for a button: a row must be selected, and the row that many places
    // away must exist. With three rows and row 2 selected, canMove(1) asks for row 3 and fails;
    // canMove(0) asks just for a selection.
    const auto canMove = [this](int by) { return [this, by] { return IsRow(m_current) && IsRow(m_current + by); }; };

    form.Section(tr("Texture List"), [&] {
        QListWidget* list =
            form.List("textures", {}, names, m_current)
                .Tip(tr("Faces show the first material, unless they were given another place in this list"))
                .Get();
        list->setFixedHeight(kListHeight);
        list->setAccessibleName(tr("Texture List"));
        form.Grid({}, 4, [&] {
            form.Button("addTexture", tr("Add"), [this] { Add(); });
            form.Button("removeTexture", tr("Remove"), [this] { Remove(); }).EnabledWhen(canMove(0));
            form.Button("textureUp", tr("Up"), [this] { Move(-1); }).EnabledWhen(canMove(-1));
            form.Button("textureDown", tr("Down"), [this] { Move(1); }).EnabledWhen(canMove(1));
        });
    });
    form.Check("mesh2", tr("E&xport as mesh2 object"), Field(&Mesh::GetExportAsMesh2, &Mesh::SetExportAsMesh2));
    form.Check("useUVMapping", tr("&Use UV Mapping"), Field(&Mesh::GetUseUVMapping, &Mesh::SetUseUVMapping))
        .EnabledWhen([this] { return Bound<Mesh>().GetExportAsMesh2(); });
}

bool CDlgMesh::IsRow(int row) const
{
    return row >= 0 && row < std::ssize(Bound<Mesh>().GetSubTextureNames());
}

void CDlgMesh::Add()
{
    CDlgMeshTextures(GetSession(), Bound<Mesh>(), this).exec();
}

void CDlgMesh::Remove()
{
    GetForm().Commit({}, [this, &mesh = Bound<Mesh>()] {
        // The exchange hands over the selected row and clears the selection, so m_current cannot
        // point past the shortened list.
        SceneStructure(GetSession()).RemoveMaterial(mesh, std::exchange(m_current, -1));
    });
}

void CDlgMesh::Move(int by)
{
    GetForm().Commit({}, [this, by, &mesh = Bound<Mesh>()] {
        // The selection travels with the material: with row 2 selected and by = -1, the material
        // moves from 2 to 1 and row 1 becomes the selected one.
        const int from = std::exchange(m_current, m_current + by);
        SceneStructure(GetSession()).MoveMaterial(mesh, from, m_current);
    });
}

} // namespace zelto
