#include "shell/app/SingleInstance.h"

#include <QDeadlineTimer>
#include <QDir>
#include <QLocalSocket>
#include <QThread>
#include <QtEndian>

namespace zelto {
namespace {

constexpr char kName[] = "ZeltoSingleMutex";
constexpr int kHandOverTimeoutMs = 3000;
constexpr int kRetryMs = 50;
constexpr quint32 kMaxPathBytes = 64 * 1024;

// A message is the path's length in bytes, then the path as UTF-8.
using Length = quint32_le;

} // namespace

SingleInstance::SingleInstance(const QString& folder)
    : m_socketPath(QDir(folder).filePath(kName)), m_lock(m_socketPath + ".lock")
{
    m_lock.setStaleLockTime(0); // stale only when its process is gone
    m_server.setSocketOptions(QLocalServer::UserAccessOption);
    connect(&m_server, &QLocalServer::newConnection, this, [this] {
        while (QLocalSocket* socket = m_server.nextPendingConnection()) {
            socket->setParent(this);
            connect(socket, &QLocalSocket::readyRead, this, [this, socket] { Receive(*socket); });
            connect(socket, &QLocalSocket::disconnected, socket, &QObject::deleteLater);
        }
    });
}

bool SingleInstance::Claim()
{
    if (!m_lock.tryLock())
        return m_lock.error() != QLockFile::LockFailedError;
    QLocalServer::removeServer(m_socketPath);
    m_server.listen(m_socketPath);
    return true;
}

bool SingleInstance::HandOver(const QString& path) const
{
    // The other instance listens a moment after it took the lock.
    const QDeadlineTimer deadline(kHandOverTimeoutMs);
    QLocalSocket socket;
    for (socket.connectToServer(m_socketPath); !socket.waitForConnected(kHandOverTimeoutMs);
         socket.connectToServer(m_socketPath)) {
        if (deadline.hasExpired())
            return false;
        QThread::msleep(kRetryMs);
    }

    const QByteArray bytes = path.isEmpty() ? QByteArray() : QFileInfo(path).absoluteFilePath().toUtf8();
    const Length length(static_cast<quint32>(bytes.size()));
    socket.write(QByteArray(reinterpret_cast<const char*>(&length), sizeof length) + bytes);
    return socket.waitForBytesWritten(kHandOverTimeoutMs);
}

void SingleInstance::Receive(QLocalSocket& socket)
{
    Length length(0);
    if (socket.peek(reinterpret_cast<char*>(&length), sizeof length) != sizeof length)
        return;
    if (length > kMaxPathBytes) {
        socket.abort();
        return;
    }
    if (socket.bytesAvailable() < static_cast<qint64>(sizeof length + length))
        return;
    socket.skip(sizeof length);
    // Later: the receiver may run a dialog, and the socket would be gone when that returns here.
    const QString path = QString::fromUtf8(socket.read(length));
    QMetaObject::invokeMethod(
        this, [this, path] { emit startedAgain(path); }, Qt::QueuedConnection);
}

} // namespace zelto
