/*
 * Adapts the common name prompt to new objects. A taken name brings a message that offers a way
 * out of the whole prompt.
 */
#include "dialogs/prompts/CNewNameDlg.h"

#include "foundation/UserInterface.h"
#include "foundation/text/QtText.h"
#include "model/CZeltoDoc.h"

namespace zelto {

CNewNameDlg::CNewNameDlg(const CZeltoDoc& document, const std::string& proposal, QWidget* parent)
    : NameDialog(tr("Object Name"), tr("Enter the &Objects name"), document, proposal, parent)
{
}

void CNewNameDlg::RefuseTakenName()
{
    const QString text =
        tr("An object with this name (%1) already exists.\nPlease enter another name.").arg(ToQString(GetName()));
    // Cancel in the message also cancels this dialog, while OK only closes the message, so that
    // another name can be typed.
    if (m_document.GetContext().user.ShowMessage(MessageIcon::Warning, MessageButtons::OkCancel, text.toStdString()) ==
        MessageAnswer::Cancel)
        reject();
}

} // namespace zelto
