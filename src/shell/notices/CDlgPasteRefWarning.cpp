/*
 * Lists the references that cannot be pasted and lets the user choose between a partial paste and
 * none. The dialog changes nothing itself.
 */
#include "shell/notices/CDlgPasteRefWarning.h"

namespace zelto {

CDlgPasteRefWarning::CDlgPasteRefWarning(const std::vector<std::string>& references, QWidget* parent)
    : NoticeDialog(tr("Pasting Reference Objects Warning"), QStyle::SP_MessageBoxWarning, parent,
                   QDialogButtonBox::Ok | QDialogButtonBox::Cancel)
{
    AddText(tr("This object cannot be completely pasted because the following descendants are referencing objects "
               "that are outside this hierarchy:"));
    AddList("references", references);
    AddText(tr("You have the choice of pasting the rest of the object hierarchy (excluding the reference objects), or "
               "you can choose to abort the entire pasting operation."));
    // The new captions leave the roles alone: Ok still accepts, and Cancel, like Escape, rejects
    // and so pastes nothing.
    RenameButton(QDialogButtonBox::Ok, tr("&Paste The Rest Anyway"));
    RenameButton(QDialogButtonBox::Cancel, tr("Don't Paste Anything"));
}

} // namespace zelto
