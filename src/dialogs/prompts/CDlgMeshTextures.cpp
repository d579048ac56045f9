/*
 * Lists the scene's materials that the mesh does not use yet and assigns the selected one at once,
 * while the dialog stays open for more. The list is worked out anew by `GetAvailable` and
 * `m_current` is an index into it, so the index has meaning only until the next addition. After
 * each one `AddSelected` reloads the form, which updates the list, the note and the Add button.
 */
#include "dialogs/prompts/CDlgMeshTextures.h"

#include "controls/HelpTopic.h"
#include "editing/EditSession.h"
#include "editing/structure/SceneStructure.h"
#include "foundation/text/QtText.h"
#include "materials/CTextureDoc.h"
#include "model/CZeltoDoc.h"

#include <QLabel>
#include <QListWidget>
#include <QPushButton>

namespace zelto {

CDlgMeshTextures::CDlgMeshTextures(EditSession& session, Object& mesh, QWidget* parent)
    : FormDialog(tr("Available Mesh2 Textures"), parent, QDialogButtonBox::Cancel), m_session(session), m_mesh(mesh),
      m_add(GetButtons().addButton(tr("&Add"), QDialogButtonBox::ActionRole))
{
    SetHelpTopic(*this, HelpTopic::Mesh);
    constexpr QSize kListSize(280, 200);
    Form& form = GetForm();
    QListWidget* list = form.List(
                                "materials", {}, [this] { return GetAvailable(); }, m_current)
                            .Get();
    list->setMinimumSize(kListSize);
    form.Note(tr("There is no material to add. The materials editor makes new ones.")).ShownWhen([this] {
        return GetAvailable().empty();
    });
    form.OnReload([this] { m_add->setEnabled(m_current >= 0); });

    m_add->setObjectName("add");
    m_add->setDefault(true);
    GetButtons().button(QDialogButtonBox::Cancel)->setText(tr("&Cancel"));
    connect(m_add, &QPushButton::clicked, this, &CDlgMeshTextures::AddSelected);
    // Queued, so that the list finishes handling the double click before `AddSelected` reloads it.
    connect(list, &QListWidget::doubleClicked, this, &CDlgMeshTextures::AddSelected, Qt::QueuedConnection);
}

QStringList CDlgMeshTextures::GetAvailable() const
{
    QStringList names;
    // Without a material document the result stays empty, and the form shows its note.
    if (const CTextureDoc* materials = AsTextureDoc(m_session.GetDocument().GetMaterials())) {
        for (const std::string& name : materials->GetMaterialNames()) {
            if (!name.empty() && !m_mesh.UsesMaterial(name))
                names << ToQString(name);
        }
    }
    return names;
}

void CDlgMeshTextures::AddSelected()
{
    // The index is taken and cleared in one step, since the entries move up when a material drops
    // out. With A, B and C and index 1, B is added, and index 1 would then mean C.
    SceneStructure(m_session).AssignMaterial(m_mesh, GetAvailable().value(std::exchange(m_current, -1)).toStdString());
    // The material is already assigned, so leaving the dialog no longer cancels anything.
    GetButtons().button(QDialogButtonBox::Cancel)->setText(tr("&Close"));
    GetForm().Reload();
}

} // namespace zelto
