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

/// Each is heard once, so that the next one ends the program at once.
void ListenForSignals()
{
    struct sigaction action = {};
    action.sa_handler = OnEndSignal;
    action.sa_flags = SA_RESTART | static_cast<int>(SA_RESETHAND);
    for (const int number : {SIGINT, SIGTERM, SIGHUP}) {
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
        m_hasAsked = logout.allowsInteraction();
        if (m_hasAsked && !m_window.ConfirmClose())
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
    connect(notifier, &QSocketNotifier::activated, this, [] {
        eventfd_t count = 0;
        eventfd_read(SignalEvent(), &count);
        QCoreApplication::quit();
        ListenForSignals(); // the user would rather go on
    });
    ListenForSignals();
}

} // namespace zelto
