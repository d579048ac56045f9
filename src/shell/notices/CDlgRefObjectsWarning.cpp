/*
 * Explains why an object cannot be deleted and lists what refers to it. AskReference runs the
 * dialog and turns the selected row into an index, with which the caller can find the reference.
 */
#include "shell/notices/CDlgRefObjectsWarning.h"

#include "foundation/text/QtText.h"

#include <QApplication>
#include <QListWidget>

namespace zelto {

CDlgRefObjectsWarning::CDlgRefObjectsWarning(const std::string& object, const std::vector<std::string>& references,
                                             QWidget* parent)
    : NoticeDialog(tr("Reference Objects Warning"), QStyle::SP_MessageBoxWarning, parent,
                   QDialogButtonBox::Ok | QDialogButtonBox::Cancel)
{
    AddField("object", tr("Object to delete:"), ToQString(object));
    GetForm().Gap();
    AddText(tr("This object cannot be deleted because of one of these reasons:"));
    AddText(tr("1. This object is referenced by a Reference Object in the scene."));
    AddText(tr("2. A descendant of this object is referenced by a Reference Object in the scene."));
    AddText(tr("3. This object is referenced by deleted object in the Undo Buffer (in this case you can clear the Undo "
               "Buffer (see View|Configurations) and retry)."));
    GetForm().Gap();
    AddText(tr("Objects referencing this object (or its descendants)"));
    m_list = AddList("references", references);
    // A double click on a row does the same as the button for selecting.
    connect(m_list, &QListWidget::itemDoubleClicked, this, &QDialog::accept);
    RenameButton(QDialogButtonBox::Ok, tr("&Select"));
    RenameButton(QDialogButtonBox::Cancel, tr("Close"));
}

// Gives the row counted from 0, so the second reference in the list yields 1.
std::optional<std::size_t> CDlgRefObjectsWarning::AskReference()
{
    QApplication::beep();
    // The dialog can be accepted with no row selected, which counts as no answer, just like
    // closing it. This also keeps first() from an empty list.
    if (exec() != Accepted || m_list->selectedItems().isEmpty())
        return std::nullopt;
    return m_list->row(m_list->selectedItems().first());
}

} // namespace zelto
