#include "controls/prompts/CGetFileNameDialog.h"

#include <QMessageBox>

namespace zelto {

CGetFileNameDialog::CGetFileNameDialog(const QString& title, const QString& startPath, const QString& filter,
                                       QWidget* parent)
    : QFileDialog(parent, title, startPath, filter)
{
    setOption(DontConfirmOverwrite);
    setLabelText(Accept, tr("OK"));
}

QString CGetFileNameDialog::Ask(bool confirmOverwrite)
{
    // Only a desktop's dialog for saving lets a new name be typed.
    setAcceptMode(fileMode() == ExistingFile ? AcceptOpen : AcceptSave);
    while (exec() == Accepted) {
        const QString path = selectedFiles().value(0);
        if (!confirmOverwrite || !QFileInfo::exists(path))
            return path;
        QMessageBox question(QMessageBox::Question, windowTitle(),
                             tr("%1\nThis file already exists.\nReplace existing file?").arg(path),
                             QMessageBox::Yes | QMessageBox::No, parentWidget());
        question.setTextFormat(Qt::PlainText);
        if (question.exec() == QMessageBox::Yes)
            return path;
    }
    return {};
}

} // namespace zelto
