/*
 * Edits the name of a node and, for a material, its mesh2 mark, and reports OK only if one of them
 * differs from the item. The item is held by reference and compared on closing, so it must outlive
 * the dialog.
 */
#include "TextureEd/dialogs/CDlgTextureChangeName.h"

#include "controls/Icons.h"
#include "materials/CTextureDoc.h"

#include <QCheckBox>

namespace zelto {

CDlgTextureChangeName::CDlgTextureChangeName(const CTextureModel& model, const CTreeItem& item, const CZeltoDoc& scene,
                                             QWidget* parent)
    : NodeNameDialog(tr("Properties"), GetItemNode(item).GetName(), model, scene, parent), m_item(item),
      m_mesh2(CTextureDoc::IsMesh2Material(item))
{
    SetPicture(Icon("rename"));
    if (item.GetKind() != NodeKind::Material)
        return;
    GetForm()
        .Check("mesh2", tr("This is a &mesh2 texture (no interior\nand no transformations are allowed)"), m_mesh2)
        .EnabledWhen([this, &item] {
            // A material that has an interior or a trafo keeps its mark as it is, since the box
            // stays disabled.
            return !m_mesh2Locked && !item.HasChildOfKind(NodeKind::Interior) && !item.HasChildOfKind(NodeKind::Trafo);
        });
}

bool CDlgTextureChangeName::IsRenamed() const
{
    return GetName() != GetItemNode(m_item).GetName();
}

bool CDlgTextureChangeName::Validate()
{
    // An unchanged name skips CheckName, which would find the node's own name in the model and
    // reject it.
    return (!IsRenamed() && !GetName().empty()) || CheckName(m_item.GetKind() != NodeKind::Material);
}

void CDlgTextureChangeName::done(int result)
{
    const bool changed = IsRenamed() || m_mesh2 != CTextureDoc::IsMesh2Material(m_item);
    NodeNameDialog::done(changed ? result : int(Rejected));
}

} // namespace zelto
