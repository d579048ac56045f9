/*
 * Serves the C functions through which plugins read, write and print. Each looks its handle up
 * among the channels open on the calling thread before touching it, so an unknown handle has no
 * effect.
 */
#include "plugins/PluginStream.h"

#include "povray/export/PovText.h"

#include <cstring>

namespace zelto {

int PluginReader::Read(ZeltoStream stream, void* buffer, int length)
{
    PluginReader* reader = Find(stream);
    if (!reader || !buffer || length <= 0)
        return 0;
    char* target = static_cast<char*>(buffer);
    // With 3 bytes left and a length of 8, 3 are copied, 5 are zeroed, 3 is returned and the
    // amount asked grows by 8.
    const std::size_t count = reader->m_bytes.copy(target, length);
    std::memset(target + count, 0, length - count);
    reader->m_bytes.remove_prefix(count);
    reader->m_asked += length;
    return static_cast<int>(count);
}

int PluginWriter::Write(ZeltoStream stream, const void* buffer, int length)
{
    PluginWriter* writer = Find(stream);
    if (!writer || !buffer || length <= 0)
        return 0;
    writer->m_bytes.append(static_cast<const char*>(buffer), length);
    return length;
}

void PluginPrinter::ExportPrintCallback(ZeltoFile file, const char* text)
{
    if (PluginPrinter* printer = Find(file); printer && text)
        printer->m_out.Append(text);
}

} // namespace zelto
