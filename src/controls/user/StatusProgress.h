#pragma once

#include <QWidget>

class QLabel;
class QProgressBar;

namespace zelto {

/// The text and bar of running work, for a status bar. It is hidden while nothing runs.
class StatusProgress : public QWidget {
    Q_OBJECT

public:
    explicit StatusProgress(QWidget* parent = nullptr);

    /// Paints at once, since the work keeps the event loop waiting.
    void ShowProgress(const QString& text, int thousandths);
    /// For work elsewhere: is painted together with what else has changed in the window.
    void ShowProgressLater(const QString& text, int thousandths);
    void ShowIdle();

private:
    QLabel* m_text;
    QProgressBar* m_bar;
};

} // namespace zelto
