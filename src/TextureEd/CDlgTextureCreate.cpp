/*
 * Asks for the name of a new material, starting from a suggestion that the model makes unique.
 * GetName cleans up what was typed, FindObjection tests that cleaned name, and Validate shows the
 * objection and keeps the dialog from being accepted.
 */
#include "TextureEd/CDlgTextureCreate.h"

#include "controls/Icons.h"
#include "foundation/QtText.h"
#include "foundation/UserInterface.h"
#include "materials/CTextureModel.h"
#include "model/CZeltoDoc.h"

#include <QLineEdit>

namespace zelto {

namespace {

constexpr int kFieldWidth = 260;
/// What a file keeps of a name.
constexpr size_t kMaxNameBytes = 254;

} // namespace

CDlgTextureCreate::CDlgTextureCreate(const CTextureModel& model, const CZeltoDoc& scene, QWidget* parent)
    : FormDialog(tr("Create Material"), parent), m_model(model), m_scene(scene),
      m_name(new QLineEdit(ToQString(model.MakeUniqueName("Material"))))
{
    SetPicture(Icon("material-new"));
    GetForm().Custom("name", tr("&Name:"), m_name)->setMinimumWidth(kFieldWidth);
    m_name->selectAll();
    m_name->setFocus();
}

std::string CDlgTextureCreate::GetName() const
{
    // Trimmed once more after the cut, which may fall right behind a space between two words.
    return Trim(CutToBytes(m_name->text().simplified().toStdString(), kMaxNameBytes));
}

QString CDlgTextureCreate::FindObjection() const
{
    const std::string name = GetName();
    if (name.empty())
        return tr("Please enter a name.");
    if (m_model.IsNameUsed(name))
        return tr("%1 already exists. Please enter another name.").arg(ToQString(name));
    // Materials and objects may not share a name, so the scene is asked as well as the model.
    if (!m_scene.IsNameFree(name))
        return tr("The name %1 is already used as an object name.").arg(ToQString(name));
    return {};
}

bool CDlgTextureCreate::Validate()
{
    const QString objection = FindObjection();
    if (objection.isEmpty())
        return true;
    m_scene.GetContext().user.Tell(objection.toStdString(), MessageIcon::Warning);
    // Selects the refused name, so that typing replaces it.
    m_name->selectAll();
    m_name->setFocus();
    return false;
}

} // namespace zelto
