#pragma once

#include "extension/link/LocalSocket.h"

#include <QObject>

#include <functional>

namespace zelto {

/// Marks this process as the running instance, and answers those who look for one.
class InstanceServer : public QObject {
    Q_OBJECT

public:
    explicit InstanceServer(std::function<QString()> getTitle);
    ~InstanceServer() override;

    /// False when another instance was there before.
    bool IsFirst() const { return bool(m_listener); }
    /// Asks that one to show its window.
    static void RaiseFirst();

signals:
    void raiseRequested();

private:
    void Greet();

    std::function<QString()> m_getTitle;
    LocalSocket m_listener;
};

} // namespace zelto
