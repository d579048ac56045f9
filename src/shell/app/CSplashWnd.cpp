/*
 * Shows a banner with a status line during start-up and centres it on the screen. New texts are
 * painted on the spot instead of waiting for the event loop. A filter on the whole application
 * watches for dialogs and hides the banner when one is shown.
 */
#include "shell/app/CSplashWnd.h"

#include <QApplication>
#include <QCloseEvent>
#include <QDialog>
#include <QLabel>
#include <QScreen>
#include <QWindow>

namespace zelto {

namespace {

constexpr QSize kSize(472, 206);
constexpr QRect kBuildArea(172, 92, 228, 20);
constexpr QRect kStatusArea(173, 131, 273, 20);

} // namespace

CSplashWnd::CSplashWnd() : Banner("splash", kSize), m_status(AddLine("status", kStatusArea, {}))
{
    AddBuildLine(kBuildArea);
    setWindowFlags(Qt::SplashScreen | Qt::FramelessWindowHint | Qt::WindowStaysOnTopHint);
    move(screen()->geometry().center() - rect().center());
    show();
    qApp->installEventFilter(this);
    SetSplashStatus(tr("Initializing ..."));
}

void CSplashWnd::SetSplashStatus(const QString& text)
{
    m_status->setText(text);
    // User input stays queued, so a click cannot set off anything in the middle of start-up.
    QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
    repaint();
}

bool CSplashWnd::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() == QEvent::Show && qobject_cast<QDialog*>(watched))
        hide();
    return false;
}

// A close request is refused: the banner goes when its owner destroys it.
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
