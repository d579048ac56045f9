/*
 * Supplies the name row and its checks to the dialogs that name a node. GetName gives the cleaned
 * text, FindObjection looks for the first reason against it, and CheckName tells the user that
 * reason and returns to the field.
 */
#include "TextureEd/dialogs/NodeNameDialog.h"

#include "controls/widgets/ByteLimit.h"
#include "foundation/UserInterface.h"
#include "foundation/text/QtText.h"
#include "materials/CTextureModel.h"
#include "model/CZeltoDoc.h"

#include <QLineEdit>
#include <QRegularExpression>

namespace zelto {

namespace {

constexpr int kFieldWidth = 260;

} // namespace

NodeNameDialog::NodeNameDialog(const QString& title, const std::string& name, const CTextureModel& model,
                               const CZeltoDoc& scene, QWidget* parent)
    : FormDialog(title, parent), m_model(model), m_scene(scene), m_name(new QLineEdit(ToQString(name)))
{
    // The limit is in bytes, so a name with letters beyond ASCII may hold fewer characters.
    LimitBytes(*m_name, CTextureModel::kMaxNameBytes);
    GetForm().Custom("name", tr("&Name:"), m_name)->setMinimumWidth(kFieldWidth);
    m_name->selectAll();
    m_name->setFocus();
}

std::string NodeNameDialog::GetName() const
{
    // Works on a copy of the text and leaves the field alone: a tab, "Oak", a line break and "red"
    // become "Oak red".
    return Trim(m_name->text().replace(QRegularExpression("[\\t\\r\\n]"), " ").toStdString());
}

QString NodeNameDialog::FindObjection(bool mayBeEmpty) const
{
    const std::string name = GetName();
    // Decided first, so an empty name that is allowed is not looked up at all.
    if (name.empty())
        return mayBeEmpty ? QString() : tr("Please enter a name.");
    if (m_model.IsNameUsed(name))
        return tr("%1 already exists. Please enter another name.").arg(ToQString(name));
    if (!m_scene.IsNameFree(name))
        return tr("The name %1 is already used as an object name.").arg(ToQString(name));
    return {};
}

bool NodeNameDialog::CheckName(bool mayBeEmpty)
{
    const QString objection = FindObjection(mayBeEmpty);
    if (objection.isEmpty())
        return true;
    m_scene.GetContext().user.Tell(objection.toStdString(), MessageIcon::Warning);
    // Selects the rejected name, so that typing replaces it.
    m_name->selectAll();
    m_name->setFocus();
    return false;
}

} // namespace zelto
