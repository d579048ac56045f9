#pragma once

// What a plugin reads from, writes to and prints into during one call. The address of each is the handle that the
// plugin gets beside the function. Any other handle, and one whose time is over, is ignored.

#include "plugins/zelto_plugin.h"

#include <string>
#include <string_view>

namespace zelto {

class PovText;

/// Knows which `Channel`s are open on this thread.
template <class Channel>
class PluginChannel {
public:
    PluginChannel(const PluginChannel&) = delete;

    void* GetHandle() { return this; }

protected:
    PluginChannel() : m_outer(s_innermost) { s_innermost = this; }
    ~PluginChannel() { s_innermost = m_outer; }

    static Channel* Find(const void* handle)
    {
        PluginChannel* open = s_innermost;
        while (open && open != handle)
            open = open->m_outer;
        return static_cast<Channel*>(open);
    }

private:
    static inline thread_local PluginChannel* s_innermost = nullptr;
    PluginChannel* m_outer;
};

class PluginReader : public PluginChannel<PluginReader> {
public:
    /// The bytes outlive it.
    explicit PluginReader(std::string_view bytes) : m_bytes(bytes) {}

    /// Ends with the bytes: what is asked for beyond them is zero.
    static int Read(ZeltoStream stream, void* buffer, int length);
    /// May be more than there is.
    int64_t GetAmountAsked() const { return m_asked; }

private:
    std::string_view m_bytes;
    int64_t m_asked = 0;
};

class PluginWriter : public PluginChannel<PluginWriter> {
public:
    static int Write(ZeltoStream stream, const void* buffer, int length);
    const std::string& GetBytes() const { return m_bytes; }

private:
    std::string m_bytes;
};

class PluginPrinter : public PluginChannel<PluginPrinter> {
public:
    explicit PluginPrinter(PovText& out) : m_out(out) {}

    static void ExportPrintCallback(ZeltoFile file, const char* text);

private:
    PovText& m_out;
};

} // namespace zelto
