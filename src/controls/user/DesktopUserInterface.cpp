#include "controls/user/DesktopUserInterface.h"

#include "controls/form/FormDialog.h"
#include "controls/user/ApplicationCursors.h"
#include "foundation/files/FileSelectorType.h"
#include "foundation/files/Paths.h"
#include "foundation/text/QtText.h"

#include <QApplication>
#include <QDialogButtonBox>
#include <QFileDialog>
#include <QHeaderView>
#include <QLabel>
#include <QLineEdit>
#include <QListWidget>
#include <QMainWindow>
#include <QMessageBox>
#include <QPushButton>
#include <QTreeView>

namespace zelto {

namespace {

constexpr int kPathListWidth = 480;

/// Finds the file of a typed name also when the name lacks the extension that saving adds.
class FileNameDialog : public QFileDialog {
public:
    FileNameDialog(const FileSelectorType& kind, QWidget* parent, const QString& title, const QString& startPath)
        : QFileDialog(parent, title, startPath), m_kind(kind), m_name(findChild<QLineEdit*>("fileNameEdit"))
    {
        if (m_name)
            connect(m_name, &QLineEdit::textChanged, this, &FileNameDialog::EnableOpen);
    }

    void accept() override
    {
        if (m_name && LacksExtension())
            m_name->setText(ToQString(m_kind.WithExtension(m_name->text().toStdString())));
        QFileDialog::accept();
    }

private:
    void EnableOpen()
    {
        const auto* buttons = findChild<QDialogButtonBox*>("buttonBox");
        if (QPushButton* open = buttons->button(QDialogButtonBox::Open); open && LacksExtension())
            open->setEnabled(true);
    }

    bool LacksExtension() const
    {
        const std::string path = selectedFiles().value(0).toStdString();
        return fileMode() == ExistingFile && !FileExists(path) && FileExists(m_kind.WithExtension(path));
    }

    const FileSelectorType& m_kind;
    QLineEdit* m_name;
};

/// Sizes and dates would be cut short. A dialog of the desktop has no such list.
void ShowWholeColumns(const QFileDialog& dialog)
{
    if (const auto* files = dialog.findChild<QTreeView*>("treeView")) {
        files->header()->setSectionResizeMode(QHeaderView::ResizeToContents);
        files->header()->setSectionResizeMode(0, QHeaderView::Stretch);
    }
}

QMessageBox::Icon IconOf(MessageIcon icon)
{
    switch (icon) {
    case MessageIcon::Question: return QMessageBox::Question;
    case MessageIcon::Warning: return QMessageBox::Warning;
    case MessageIcon::Error: return QMessageBox::Critical;
    default: return QMessageBox::Information;
    }
}

QMessageBox::StandardButtons ButtonsOf(MessageButtons buttons)
{
    switch (buttons) {
    case MessageButtons::OkCancel: return QMessageBox::Ok | QMessageBox::Cancel;
    case MessageButtons::YesNo: return QMessageBox::Yes | QMessageBox::No;
    case MessageButtons::YesNoCancel: return QMessageBox::Yes | QMessageBox::No | QMessageBox::Cancel;
    case MessageButtons::RetryCancel: return QMessageBox::Retry | QMessageBox::Cancel;
    case MessageButtons::AbortRetryIgnore: return QMessageBox::Abort | QMessageBox::Retry | QMessageBox::Ignore;
    default: return QMessageBox::Ok;
    }
}

MessageAnswer AnswerOf(int button)
{
    switch (button) {
    case QMessageBox::Ok: return MessageAnswer::Ok;
    case QMessageBox::Yes: return MessageAnswer::Yes;
    case QMessageBox::No: return MessageAnswer::No;
    case QMessageBox::Retry: return MessageAnswer::Retry;
    case QMessageBox::Abort: return MessageAnswer::Abort;
    case QMessageBox::Ignore: return MessageAnswer::Ignore;
    default: return MessageAnswer::Cancel;
    }
}

} // namespace

void DesktopUserInterface::SetMainWindow(QWidget* window)
{
    m_window = window;
    m_progress.SetMainWindow(window);
    QObject::disconnect(qApp, nullptr, &m_focusWatch, nullptr);
    QObject::connect(qApp, &QApplication::focusChanged, &m_focusWatch, [this](QWidget*, QWidget* focus) {
        if (focus && qobject_cast<QMainWindow*>(focus->window()))
            m_lastUsedWindow = focus->window();
    });
}

QWidget* DesktopUserInterface::GetOwner() const
{
    if (QWidget* modal = QApplication::activeModalWidget())
        return modal;
    if (m_lastUsedWindow && m_lastUsedWindow->isVisible())
        return m_lastUsedWindow;
    return m_window && m_window->isVisible() ? m_window.get() : nullptr;
}

MessageAnswer DesktopUserInterface::ShowMessage(MessageIcon icon, MessageButtons buttons, std::string_view text)
{
    const ArrowCursor arrow;
    const bool plain = icon == MessageIcon::None && buttons == MessageButtons::Ok;
    QString caption = ToQString(TakeCaption());
    if (caption.isEmpty())
        caption = plain ? QApplication::applicationFilePath() : QApplication::applicationDisplayName();
    QMessageBox box(IconOf(icon), caption, ToQString(text), ButtonsOf(buttons), GetOwner());
    box.setTextFormat(Qt::PlainText); // names from files are no markup
    // Such a question comes before what can't be undone: a stray Enter must not say OK.
    if (icon == MessageIcon::Question && buttons == MessageButtons::OkCancel)
        box.setDefaultButton(QMessageBox::Cancel);
    return AnswerOf(box.exec());
}

std::optional<int> DesktopUserInterface::ChoosePath(std::string_view question, const std::vector<std::string>& paths)
{
    const ArrowCursor arrow;
    FormDialog dialog(QApplication::applicationDisplayName(), GetOwner());
    dialog.GetForm().Note(ToQString(question))->setTextFormat(Qt::PlainText);
    auto* list = dialog.GetForm().Custom("paths", {}, new QListWidget).Get();
    list->setMinimumWidth(kPathListWidth);
    for (const std::string& path : paths)
        list->addItem(ToQString(path));
    list->setCurrentRow(0);
    QObject::connect(list, &QListWidget::itemDoubleClicked, &dialog, &QDialog::accept);
    if (dialog.exec() != QDialog::Accepted || list->currentRow() < 0)
        return std::nullopt;
    return list->currentRow();
}

std::optional<std::string> DesktopUserInterface::AskFile(std::string_view title, const FileSelectorType& kind,
                                                         std::string_view startPath, FileFlags flags)
{
    const ArrowCursor arrow;
    FileNameDialog dialog(kind, GetOwner(), ToQString(title), ToQString(startPath));
    if (kind.id == FileKind::Scene && !(flags & SaveDialog) && m_readScenePreview)
        new FilePreview(dialog, m_readScenePreview);
    QStringList filters;
    for (const std::string& filter : kind.NameFilters())
        filters << ToQString(filter);
    dialog.setNameFilters(filters);
    dialog.setFileMode(flags & FileMustExist ? QFileDialog::ExistingFile : QFileDialog::AnyFile);
    if (flags & SaveDialog) {
        dialog.setAcceptMode(QFileDialog::AcceptSave);
        dialog.setDefaultSuffix(ToQString(kind.extension));
        dialog.setOption(QFileDialog::DontConfirmOverwrite); // it would ask about "v1.2" where "v1.2.mdl" is meant
    }
    ShowWholeColumns(dialog);
    while (dialog.exec() == QDialog::Accepted && !dialog.selectedFiles().isEmpty()) {
        const std::string chosen = dialog.selectedFiles().front().toStdString();
        if (!(flags & SaveDialog))
            return chosen;
        const std::string path = kind.WithExtension(chosen);
        const QString question =
            QObject::tr("%1 already exists.\nDo you want to replace it?").arg(ToQString(FileNameOf(path)));
        if (!(flags & AskOverwrite) || !FileExists(path) ||
            ShowMessage(MessageIcon::Warning, MessageButtons::YesNo, question.toStdString()) == MessageAnswer::Yes)
            return path;
    }
    return std::nullopt;
}

} // namespace zelto
