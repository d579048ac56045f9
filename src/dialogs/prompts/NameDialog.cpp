/*
 * Builds a dialog with one text field and decides whether its text may be taken as a name.
 * Validate has CheckName judge the trimmed text, and on a refusal selects the whole text again for
 * retyping. Each refusal is told to the user; the one for a name that the document already uses is
 * left to the derived class.
 */
#include "dialogs/prompts/NameDialog.h"

#include "controls/Icons.h"
#include "controls/widgets/ByteLimit.h"
#include "foundation/SceneMaterials.h"
#include "foundation/UserInterface.h"
#include "foundation/text/QtText.h"
#include "foundation/text/Text.h"
#include "model/CZeltoDoc.h"

#include <QLabel>
#include <QLineEdit>

namespace zelto {

namespace {

constexpr int kFieldWidth = 280;

} // namespace

NameDialog::NameDialog(const QString& title, const QString& caption, const CZeltoDoc& document, std::string name,
                       QWidget* parent)
    : FormDialog(title, parent), m_document(document), m_original(std::move(name)),
      m_field(new QLineEdit(ToQString(m_original)))
{
    LimitBytes(*m_field, NameTable::kMaxNameBytes);
    SetPicture(Icon("rename"));
    GetForm().Custom({}, {}, new QLabel(caption))->setBuddy(m_field);
    GetForm().Custom("name", {}, m_field)->setMinimumWidth(kFieldWidth);
    m_field->selectAll();
    m_field->setFocus();
}

std::string NameDialog::GetName() const
{
    return Trim(m_field->text().toStdString());
}

bool NameDialog::IsUnchanged() const
{
    return GetName() == m_original;
}

bool NameDialog::Validate()
{
    if (CheckName())
        return true;
    m_field->selectAll();
    m_field->setFocus();
    return false;
}

bool NameDialog::CheckName()
{
    UserInterface& user = m_document.GetContext().user;
    const std::string name = GetName();
    if (name.empty())
        user.Tell(tr("Please enter a name.").toStdString());
    else if (IsUnchanged())
        return true;
    else if (!m_document.IsNameFree(name))
        RefuseTakenName();
    else if (m_document.GetMaterials() && m_document.GetMaterials()->IsNameUsed(name))
        user.Tell(tr("Name is already used by a material.").toStdString(), MessageIcon::Warning);
    else
        return true;
    return false;
}

} // namespace zelto
