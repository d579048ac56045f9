/*
 * Puts the same question for one duplicate material after another, with a fresh message each time.
 * The answer is kept in two places: the dialog's own result says yes or no, and `m_toAll` says
 * whether it holds for the later materials too.
 */
#include "dialogs/prompts/CDlgMergeMaterials.h"

#include "foundation/text/QtText.h"

#include <QLabel>
#include <QPushButton>

namespace zelto {

CDlgMergeMaterials::CDlgMergeMaterials(QWidget* parent)
    : NoticeDialog(tr("Merging Materials"), QStyle::SP_MessageBoxQuestion, parent, QDialogButtonBox::NoButton),
      m_message(AddText({}))
{
    m_message->setObjectName("message");
    GetForm().Gap();
    AddText(tr("If you click on Yes, the merged material will be renamed and the merged objects will use this renamed, "
               "merged material."));
    AddText(tr("If you click on No, the merged material will be discarded and the merged objects will use the existing "
               "material."));
    GetForm().Gap();
    AddText(tr("Rename the material and create a copy?"));

    const auto addButton = [this](const char* key, const QString& text, QDialogButtonBox::ButtonRole role, bool toAll) {
        QPushButton* button = GetButtons().addButton(text, role);
        button->setObjectName(key);
        // Only notes the scope of the answer. The roles do the rest: the button box accepts for
        // Yes and rejects for No.
        connect(button, &QPushButton::clicked, this, [this, toAll] { m_toAll = toAll; });
        return button;
    };
    addButton("yes", tr("&Yes"), QDialogButtonBox::YesRole, false)->setDefault(true);
    addButton("yesToAll", tr("Yes To &All"), QDialogButtonBox::YesRole, true);
    addButton("no", tr("&No"), QDialogButtonBox::NoRole, false);
    addButton("noToAll", tr("No &To All"), QDialogButtonBox::NoRole, true);
}

bool CDlgMergeMaterials::AskForCopy(const std::string& material)
{
    // After an answer "to all" the dialog is not run again, and `result()` still holds the last
    // answer. After Yes To All, for example, each later call returns true without a window.
    // Closing the dialog by Escape counts as No for this material alone.
    if (!m_toAll) {
        m_message->setText(tr("The material to merge (%1) is exactly the same as the already present material.")
                               .arg(ToQString(material)));
        exec();
    }
    return result() == Accepted;
}

} // namespace zelto
