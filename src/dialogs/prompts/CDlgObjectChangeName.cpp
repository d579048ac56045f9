/*
 * Adapts the common name prompt to renaming: a taken name only brings a warning.
 */
#include "dialogs/prompts/CDlgObjectChangeName.h"

#include "foundation/UserInterface.h"
#include "model/CZeltoDoc.h"

namespace zelto {

CDlgObjectChangeName::CDlgObjectChangeName(const CZeltoDoc& document, const std::string& oldName, QWidget* parent)
    : NameDialog(tr("Name"), tr("Name"), document, oldName, parent)
{
}

void CDlgObjectChangeName::done(int result)
{
    // OK with the old name ends as `Rejected`, so a caller that sees `Accepted` has a different
    // name to apply.
    NameDialog::done(IsUnchanged() ? Rejected : result);
}

void CDlgObjectChangeName::RefuseTakenName()
{
    m_document.GetContext().user.Tell(tr("Name already exists. Please enter a new name.").toStdString(),
                                      MessageIcon::Warning);
}

} // namespace zelto
