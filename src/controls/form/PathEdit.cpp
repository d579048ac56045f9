/*
 * Shows a path in a read-only field and lets a button replace it: `Browse` gets a new path from
 * the subclass's `AskPath`, shows it and then signals the change.
 */
#include "controls/form/PathEdit.h"

#include "controls/ToolTip.h"
#include "controls/prompts/CDlgDir.h"
#include "controls/prompts/CGetFileNameDialog.h"

#include <QHBoxLayout>
#include <QLineEdit>
#include <QToolButton>

namespace zelto {

PathEdit::PathEdit(QWidget* parent) : QWidget(parent), m_field(new QLineEdit)
{
    m_field->setReadOnly(true);
    auto* browse = new QToolButton;
    browse->setText(tr("..."));
    browse->setToolTip(tr("Modify"));
    connect(browse, &QToolButton::clicked, this, &PathEdit::Browse);

    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins({});
    layout->setSpacing(2);
    layout->addWidget(m_field, 1);
    layout->addWidget(browse);
    // The field can't be edited, so focus given to the whole control goes to the button.
    setFocusProxy(browse);
}

QString PathEdit::GetPath() const
{
    return m_field->text();
}

// Emits nothing, so a caller can load a path without it counting as the user's edit.
void PathEdit::ShowPath(const QString& path)
{
    m_field->setText(path);
    m_field->setToolTip(ToolTipOf(path));
}

void PathEdit::Browse()
{
    const QString path = AskPath();
    if (path.isEmpty() || path == GetPath())
        return;
    // Shown before the signal, so that a receiver calling `GetPath` already gets the new path.
    ShowPath(path);
    emit pathEdited(path);
}

CFileNameCtrl::CFileNameCtrl(Mode mode, const QString& title, const QString& filter, QWidget* parent)
    : PathEdit(parent), m_mode(mode), m_title(title), m_filter(filter)
{
}

QString CFileNameCtrl::AskPath()
{
    CGetFileNameDialog dialog(m_title, GetPath(), m_filter, this);
    // `FileToWrite` takes `AnyFile` too, as the file needn't exist yet.
    dialog.setFileMode(m_mode == Mode::ExistingFile ? QFileDialog::ExistingFile : QFileDialog::AnyFile);
    return dialog.Ask(m_mode == Mode::FileToWrite);
}

CFolderNameCtrl::CFolderNameCtrl(const QString& title, QWidget* parent) : PathEdit(parent), m_title(title) {}

QString CFolderNameCtrl::AskPath()
{
    return CDlgDir(m_title, GetPath(), this).Ask();
}

} // namespace zelto
