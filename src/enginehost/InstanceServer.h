#pragma once

#include "extension/link/LocalSocket.h"

#include <QObject>

#include <functional>

namespace zelto {

/// Marks this process as the running instance, and answers those who look for one.
class InstanceServer : public QObject {
    Q_OBJECT

public:
    InstanceServer();
    ~InstanceServer() override;

    /// False when another instance of this user was there before.
    bool IsFirst() const;
    /// Asks that one to show its window.
    static void RaiseFirst();

    /// What callers are greeted with. It is asked for in the event loop only.
    void SetTitleSource(std::function<QString()> getTitle) { m_getTitle = std::move(getTitle); }

signals:
    void raiseRequested();

private:
    void Greet();

    std::function<QString()> m_getTitle;
    LocalSocket m_listener;
};

} // namespace zelto
