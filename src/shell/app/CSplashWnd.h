#pragma once

#include "shell/help/Banner.h"

namespace zelto {

/// Stays on top of the screen while the program starts, until it is destroyed or a dialog opens, which it would cover.
class CSplashWnd : public Banner {
    Q_OBJECT

public:
    CSplashWnd();

    /// Shows the text at once, although start-up keeps the event loop waiting.
    void SetSplashStatus(const QString& text);

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void closeEvent(QCloseEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;

private:
    QLabel* m_status;
};

} // namespace zelto
