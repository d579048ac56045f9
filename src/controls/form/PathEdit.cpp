#include "controls/form/PathEdit.h"

#include <QFileDialog>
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
    setFocusProxy(browse);
}

void PathEdit::SetBrowseInfo(Mode mode, const QString& title, const QString& filter)
{
    m_mode = mode;
    m_title = title;
    m_filter = filter;
}

QString PathEdit::GetPath() const
{
    return m_field->text();
}

void PathEdit::ShowPath(const QString& path)
{
    m_field->setText(path);
    m_field->setToolTip(path);
}

QString PathEdit::AskPath()
{
    switch (m_mode) {
    case Mode::ExistingFile: return QFileDialog::getOpenFileName(this, m_title, GetPath(), m_filter);
    case Mode::FileToWrite: return QFileDialog::getSaveFileName(this, m_title, GetPath(), m_filter);
    case Mode::AnyFile:
        return QFileDialog::getSaveFileName(this, m_title, GetPath(), m_filter, nullptr,
                                            QFileDialog::DontConfirmOverwrite);
    case Mode::Folder: break;
    }
    const QString folder = QFileDialog::getExistingDirectory(this, m_title, QDir::cleanPath(GetPath()));
    return folder.isEmpty() || folder.endsWith(u'/') ? folder : folder + u'/';
}

void PathEdit::Browse()
{
    const QString path = AskPath();
    if (path.isEmpty() || path == GetPath())
        return;
    ShowPath(path);
    emit pathEdited(path);
}

} // namespace zelto
