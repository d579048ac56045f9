/*
 * Opens regular files only and reads no further than the size found at opening. OpenToRead sets
 * that size, readData holds the reads to it, and ReadWholeFile puts the two together.
 */
#include "foundation/files/PlainFile.h"

#include "foundation/text/QtText.h"

#include <QFileInfo>

#include <algorithm>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace zelto {

PlainFile::PlainFile(const std::string& path) : QFile(ToQString(path)) {}

bool PlainFile::OpenToRead(qint64 mostBytes)
{
    const QFileInfo info(*this);
    if (!info.isFile()) // some devices notice that they are opened
        return false;
    if (info.isNativePath()) {
        // Another file may have come into its place since.
        const int file = ::open(encodeName(fileName()).constData(), O_RDONLY | O_NONBLOCK | O_NOCTTY | O_CLOEXEC);
        // O_NONBLOCK keeps the open from waiting on a pipe; fstat then judges the file that is
        // really open, not its name.
        struct stat status {};
        if (file < 0 || fstat(file, &status) != 0 || !S_ISREG(status.st_mode) ||
            !open(file, ReadOnly, AutoCloseHandle)) {
            ::close(file);
            return false;
        }
    } else if (!open(ReadOnly)) {
        return false;
    }
    m_size = QFile::size();
    if (m_size > mostBytes)
        close();
    return isOpen();
}

qint64 PlainFile::readData(char* data, qint64 size)
{
    // The device reads ahead into a buffer, so the descriptor's own offset tells how much has been
    // taken.
    const qint64 place = handle() >= 0 ? lseek(handle(), 0, SEEK_CUR) : 0;
    return QFile::readData(data, std::clamp<qint64>(m_size - place, 0, size));
}

QByteArray ReadWholeFile(const std::string& path, qint64 mostBytes)
{
    PlainFile file(path);
    if (path.empty() || !file.OpenToRead(mostBytes))
        return {};
    const QByteArray bytes = file.readAll();
    // Null means failure, so an empty file comes back as empty but not null.
    return bytes.isNull() ? QByteArray("") : bytes;
}

} // namespace zelto
