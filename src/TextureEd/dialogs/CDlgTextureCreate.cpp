#include "TextureEd/dialogs/CDlgTextureCreate.h"

#include "controls/Icons.h"
#include "materials/CTextureModel.h"

namespace zelto {

CDlgTextureCreate::CDlgTextureCreate(const CTextureModel& model, const CZeltoDoc& scene, QWidget* parent)
    : NodeNameDialog(tr("Create Material"), model.MakeUniqueName("Material"), model, scene, parent)
{
    SetPicture(Icon("material-new"));
}

} // namespace zelto
