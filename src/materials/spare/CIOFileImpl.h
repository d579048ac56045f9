/*
 * Puts a QFile behind the back-end interface, opened by path or attached to a file the caller has
 * open. The result of opening lands in m_ok, and a read, write or flush is skipped once that is
 * false, so a failure lasts until the next opening.
 */
#pragma once

#include "foundation/text/QtText.h"
#include "materials/text/CIOImpl.h"

#include <QFile>

#include <cstdio>
#include <string>

namespace zelto {

/// Bytes in a file.
class CIOFileImpl final : public CIOImpl {
public:
    CIOFileImpl() = default;
    CIOFileImpl(const std::string& path, bool append) : m_file(ToQString(path)), m_append(append) {}

    /// Works on a file that is open, and that stays the caller's.
    bool AttachFile(std::FILE* file, bool reading)
    {
        return m_ok = m_file.open(file, reading ? QIODevice::ReadOnly : QIODevice::WriteOnly);
    }

    bool IsOk() const override { return m_ok; }
    bool OpenRead() override { return m_ok = m_file.open(QIODevice::ReadOnly); }
    // WriteOnly alone empties an existing file; Append keeps it and writes at its end.
    bool OpenWrite() override { return m_ok = m_file.open(m_append ? QIODevice::Append : QIODevice::WriteOnly); }
    bool Read(std::span<char> bytes) override
    {
        // A short read is a failure, even though the bytes that were there may already be in the
        // buffer.
        return m_ok = m_ok && m_file.read(bytes.data(), std::ssize(bytes)) == std::ssize(bytes);
    }
    bool Write(std::string_view bytes) override
    {
        return m_ok = m_ok && m_file.write(bytes.data(), std::ssize(bytes)) == std::ssize(bytes);
    }
    bool Flush() override { return m_ok = m_ok && (!m_file.isWritable() || m_file.flush()); }
    size_t GetSize() const override { return size_t(m_file.size()); }

private:
    QFile m_file;
    bool m_append = false;
    bool m_ok = false;
};

} // namespace zelto
