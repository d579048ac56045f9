#pragma once

#include <QFile>

#include <limits>
#include <string>

namespace zelto {

/// Reads a file that a scene names, which may come from anybody. Only a plain file opens, or a link to one: a pipe or
/// a device could keep us waiting for ever. It ends where its size says, since some files of the system have no end.
class PlainFile : public QFile {
public:
    explicit PlainFile(const QString& path) : QFile(path) {}
    explicit PlainFile(const std::string& path);

    /// False also for a file that is longer.
    bool OpenToRead(qint64 mostBytes = std::numeric_limits<qint64>::max());
    qint64 size() const override { return isOpen() ? m_size : QFile::size(); }

protected:
    qint64 readData(char* data, qint64 size) override;

private:
    qint64 m_size = 0;
};

/// More than any picture or text that is read at once. A file without content may well state a larger size.
inline constexpr qint64 kLargestWholeFile = qint64{1} << 31;

/// Null when the file can't be read, is longer, or is no plain one.
QByteArray ReadWholeFile(const std::string& path, qint64 mostBytes = kLargestWholeFile);

} // namespace zelto
