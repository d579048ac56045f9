#pragma once

#include <QFileDialog>

namespace zelto {

/// Asks for a folder.
class CDlgDir : public QFileDialog {
    Q_OBJECT

public:
    CDlgDir(const QString& title, const QString& startFolder, QWidget* parent);

    /// Runs the dialog. The folder's path ends with a separator; it is empty when the user cancelled.
    QString Ask();
};

} // namespace zelto
