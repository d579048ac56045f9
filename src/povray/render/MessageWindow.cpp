#include "povray/render/MessageWindow.h"

#include <QRandomGenerator>
#include <QSocketNotifier>

#include <memory>

namespace zelto {

MessageWindow::MessageWindow()
{
    constexpr int kTries = 8;
    for (int i = 0; i < kTries && !m_listener; ++i) {
        m_token = QRandomGenerator::system()->generate() | 1;
        m_listener = LocalSocket::Listen(WindowSocketName(m_token));
    }
    if (!m_listener) {
        m_token = 0;
        return;
    }
    auto* notifier = new QSocketNotifier(m_listener.GetDescriptor(), QSocketNotifier::Read, this);
    connect(notifier, &QSocketNotifier::activated, this, &MessageWindow::AcceptSender);
}

MessageWindow::~MessageWindow()
{
    qDeleteAll(findChildren<QSocketNotifier*>()); // before their sockets close
}

void MessageWindow::AcceptSender()
{
    const auto sender = std::make_shared<LocalSocket>(m_listener.Accept());
    if (!*sender)
        return;
    auto* notifier = new QSocketNotifier(sender->GetDescriptor(), QSocketNotifier::Read, this);
    connect(notifier, &QSocketNotifier::activated, this, [this, sender, notifier] {
        const std::optional<std::string> packet = sender->Receive();
        const std::optional<WindowMessage> message = packet ? WindowMessage::Decode(*packet) : std::nullopt;
        if (!message) {
            notifier->setEnabled(false);
            notifier->deleteLater();
            return;
        }
        emit received(*message);
        if (message->wantsReply)
            sender->Send(*packet);
    });
}

} // namespace zelto
