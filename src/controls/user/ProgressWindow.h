#pragma once

#include <QDialog>

class QLabel;
class QProgressBar;

namespace zelto {

/// The window of a long operation: a text, a bar, the percentage in its title, and Cancel, which sends `rejected`.
/// While it is shown no other window takes input, so the operation may let events through.
class ProgressWindow : public QDialog {
    Q_OBJECT

public:
    /// It comes up where it was left the last time.
    ProgressWindow(const QString& title, QWidget* parent);
    ~ProgressWindow() override;

    void SetText(const QString& text);
    void SetProgress(int done, int steps);

private:
    QString m_title;
    QLabel* m_text;
    QProgressBar* m_bar;
};

} // namespace zelto
