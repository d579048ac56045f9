#pragma once

#include <QFileDialog>

namespace zelto {

/// Asks for the name of a file that is neither opened nor saved at once.
class CGetFileNameDialog : public QFileDialog {
    Q_OBJECT

public:
    /// `filter` is in the form of `QFileDialog`.
    CGetFileNameDialog(const QString& title, const QString& startPath, const QString& filter, QWidget* parent);

    /// Runs the dialog; empty when the user cancelled. With `confirmOverwrite` a file that exists needs a Yes.
    QString Ask(bool confirmOverwrite);
};

} // namespace zelto
