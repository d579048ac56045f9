#include "shell/app/CSplashWnd.h"

#include <QCloseEvent>
#include <QCoreApplication>
#include <QScreen>
#include <QWindow>

namespace zelto {

CSplashWnd::CSplashWnd()
{
    setWindowFlags(Qt::SplashScreen | Qt::FramelessWindowHint | Qt::WindowStaysOnTopHint);
    move(screen()->geometry().center() - rect().center());
    show();
    SetSplashStatus(tr("Initializing ..."));
}

void CSplashWnd::SetSplashStatus(const QString& text)
{
    SetStatus(text);
    QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
    repaint();
}

void CSplashWnd::closeEvent(QCloseEvent* event)
{
    event->ignore();
}

void CSplashWnd::mousePressEvent(QMouseEvent* event)
{
    if (event->button() == Qt::LeftButton)
        windowHandle()->startSystemMove();
}

} // namespace zelto
