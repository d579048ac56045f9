#include "enginehost/InstanceServer.h"

#include "extension/link/EngineContract.h"

#include <QSocketNotifier>

#include <memory>

namespace zelto {

InstanceServer::InstanceServer() : m_listener(LocalSocket::Listen(engine::InstanceSocketName()))
{
    if (m_listener) {
        auto* notifier = new QSocketNotifier(m_listener.GetDescriptor(), QSocketNotifier::Read, this);
        connect(notifier, &QSocketNotifier::activated, this, &InstanceServer::Greet);
    }
}

InstanceServer::~InstanceServer()
{
    qDeleteAll(findChildren<QSocketNotifier*>()); // before their sockets close
}

bool InstanceServer::IsFirst() const
{
    // Any user can take the name; that must not keep this one from rendering.
    return m_listener || !LocalSocket::Connect(engine::InstanceSocketName());
}

void InstanceServer::RaiseFirst()
{
    // Closing with the greeting unread would take the request with it.
    const LocalSocket first = LocalSocket::Connect(engine::InstanceSocketName());
    if (first && first.WaitForInput(std::chrono::seconds(2)) && first.Receive())
        first.Send("raise");
}

void InstanceServer::Greet()
{
    const auto caller = std::make_shared<LocalSocket>(m_listener.Accept());
    if (!caller->Send(m_getTitle().toStdString()))
        return;
    auto* notifier = new QSocketNotifier(caller->GetDescriptor(), QSocketNotifier::Read, this);
    connect(notifier, &QSocketNotifier::activated, this, [this, caller, notifier] {
        notifier->setEnabled(false);
        notifier->deleteLater();
        if (caller->Receive())
            emit raiseRequested();
    });
}

} // namespace zelto
