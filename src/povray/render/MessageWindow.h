#pragma once

#include "extension/link/LocalSocket.h"
#include "extension/link/WindowMessage.h"

#include <QObject>

namespace zelto {

/// Receives the messages that ZeltoCtrl sends from POV-Ray's process, in the event loop.
class MessageWindow : public QObject {
    Q_OBJECT

public:
    MessageWindow();
    ~MessageWindow() override;

    WindowToken GetToken() const { return m_token; }

signals:
    /// The sender waits until this returns: open no dialog from it.
    void received(const zelto::WindowMessage& message);

private:
    void AcceptSender();

    WindowToken m_token = 0;
    LocalSocket m_listener;
};

} // namespace zelto
