/*
 * Keeps the bytes in one string: writes append to its end, while reads advance a position of their
 * own from its start. Opening changes nothing, and a short read is not remembered, so IsOk stays
 * true after it.
 */
#pragma once

#include "materials/text/CIOImpl.h"

#include <string>

namespace zelto {

/// Bytes in memory.
class CIOMemoryImpl final : public CIOImpl {
public:
    explicit CIOMemoryImpl(std::string_view bytes = {}) : m_bytes(bytes) {}

    bool IsOk() const override { return true; }
    bool OpenRead() override { return true; }
    bool OpenWrite() override { return true; }
    bool Read(std::span<char> bytes) override
    {
        // Copies what is left, perhaps less than was asked for. The position grows only by what
        // was copied, so it cannot pass the end, where copy would throw.
        const size_t copied = m_bytes.copy(bytes.data(), bytes.size(), m_position);
        m_position += copied;
        return copied == bytes.size();
    }
    bool Write(std::string_view bytes) override
    {
        m_bytes += bytes;
        return true;
    }
    std::string_view GetBuffer() const override { return m_bytes; }
    size_t GetSize() const override { return m_bytes.size(); }

private:
    std::string m_bytes;
    size_t m_position = 0;
};

} // namespace zelto
