#pragma once

#include <QLocalServer>
#include <QLockFile>

namespace zelto {

/// Keeps the program to one running instance per user, to which later starts hand their file.
class SingleInstance : public QObject {
    Q_OBJECT

public:
    /// Lock and socket lie in `folder`.
    explicit SingleInstance(const QString& folder);

    /// False when another instance runs. Where no lock can be made at all, every start is the first.
    bool Claim();

    /// Asks the running instance to come to the front and, unless `path` is empty, to open that file.
    bool HandOver(const QString& path) const;

signals:
    /// The program was started again, with this absolute path or with none.
    void startedAgain(const QString& path);

private:
    void Receive(QLocalSocket& socket);

    QString m_socketPath;
    QLockFile m_lock;
    QLocalServer m_server; // after the lock: the socket is gone before the lock is free
};

} // namespace zelto
