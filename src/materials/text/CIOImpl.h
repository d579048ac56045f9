#pragma once

#include <span>
#include <string_view>

namespace zelto {

/// Where the bytes of a `CTextStream` come from or go to.
class CIOImpl {
public:
    virtual ~CIOImpl() = default;

    virtual bool IsOk() const = 0;
    virtual bool OpenRead() = 0;
    virtual bool OpenWrite() = 0;
    /// All or failure.
    virtual bool Read(std::span<char> bytes) = 0;
    virtual bool Write(std::string_view bytes) = 0;
    /// False when bytes that were held back cannot be written.
    virtual bool Flush() { return IsOk(); }
    /// What was written, where that is kept in memory.
    virtual std::string_view GetBuffer() const { return {}; }
    /// The bytes there are to read, or those written so far.
    virtual size_t GetSize() const = 0;
};

} // namespace zelto
