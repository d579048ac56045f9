#include "shell/app/SessionEnd.h"

#include "shell/CMainFrame.h"

#include <QApplication>
#include <QSessionManager>
#include <QSocketNotifier>

#include <sys/eventfd.h>

#include <cerrno>
#include <csignal>

namespace zelto {
namespace {

/// What a signal handler may use to wake the event loop.
int SignalEvent()
{
    static const int kDescriptor = eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK);
    return kDescriptor;
}

void OnEndSignal(int)
{
    const int error = errno;
    eventfd_write(SignalEvent(), 1);
    errno = error;
}

/// Each is heard once, so that the next one ends the program at once. But a terminal that is closed may send two.
void ListenForSignals()
{
    struct sigaction action = {};
    action.sa_handler = OnEndSignal;
    for (const int number : {SIGINT, SIGTERM, SIGHUP}) {
        action.sa_flags = number == SIGHUP ? SA_RESTART : SA_RESTART | static_cast<int>(SA_RESETHAND);
        struct sigaction before = {};
        sigaction(number, nullptr, &before);
        if (before.sa_handler != SIG_IGN) // as nohup wants it
            sigaction(number, &action, nullptr);
    }
}

} // namespace

SessionEnd::SessionEnd(CMainFrame& window) : QObject(&window), m_window(window)
{
    qApp->installEventFilter(this);
    connect(qApp, &QGuiApplication::commitDataRequest, this, [this](QSessionManager& logout) {
        const bool mayAsk = logout.allowsInteraction();
        m_hasAsked = mayAsk && m_window.ConfirmClose();
        if (mayAsk && !m_hasAsked)
            logout.cancel();
    });
    CatchSignals();
}

bool SessionEnd::eventFilter(QObject* watched, QEvent* event)
{
    // The logout goes on, or was called off by another program, and then a closing window asks again.
    if (watched == qApp && event->type() == QEvent::Quit && std::exchange(m_hasAsked, false))
        m_window.CloseWithoutAsking();
    return false;
}

void SessionEnd::CatchSignals()
{
    auto* notifier = new QSocketNotifier(SignalEvent(), QSocketNotifier::Read, this);
    connect(notifier, &QSocketNotifier::activated, this, [this, notifier] {
        notifier->setEnabled(false); // one question is enough
        m_hasAsked = false;          // that was for a logout, which may have been called off long ago
        QCoreApplication::quit();
        // The user would rather go on.
        eventfd_t count = 0;
        eventfd_read(SignalEvent(), &count);
        notifier->setEnabled(true);
        ListenForSignals();
    });
    ListenForSignals();
}

} // namespace zelto
