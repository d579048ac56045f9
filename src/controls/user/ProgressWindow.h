#pragma once

#include <QDialog>

class QLabel;
class QProgressBar;
class QPushButton;

namespace zelto {

/// The window of a long operation: a text, a bar, the percentage in its title, and Cancel, which sends `rejected`.
/// While it is shown no other window takes input, so the operation may let events through. A cancelled one stays and
/// asks for patience until the operation has let go.
class ProgressWindow : public QDialog {
    Q_OBJECT

public:
    /// It comes up where it was left the last time.
    ProgressWindow(const QString& title, QWidget* parent);
    ~ProgressWindow() override;

    void SetText(const QString& text);
    void SetProgress(int done, int steps);

    void reject() override;

private:
    QString m_title;
    QLabel* m_text;
    QProgressBar* m_bar;
    QPushButton* m_cancel;
};

} // namespace zelto
