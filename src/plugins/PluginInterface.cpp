/*
 * Binds a plugin's function tables, and turns raw plugin bytes into text and ids. `Bind` looks up
 * the library's exported function and lets it fill the table for the entry's index; its answer
 * decides `IsOk`. The constructor of each kind settles whether the host's callbacks go in before
 * or after that, and the menu kind also checks what the plugin has filled in.
 */
#include "plugins/PluginInterface.h"

#include "foundation/text/Text.h"
#include "plugins/PluginDll.h"
#include "plugins/PluginVisitor.h"
#include "plugins/callbacks/Callbacks.h"

#include <QStringDecoder>

#include <cstring>

namespace zelto {

std::string PluginText(const char* field, std::size_t size)
{
    QStringDecoder decode(QStringDecoder::Utf8); // it leaves out a character that was cut
    // At most `size - 1` bytes are read, so `size` must be at least 1; a full buffer of 4 bytes
    // without a terminator gives 3.
    const QString text = decode(QByteArrayView(field, static_cast<qsizetype>(strnlen(field, size - 1))));
    // The replacement character takes 3 bytes: 9 wrong bytes in a buffer of 10 would grow to 27,
    // so the text is cut back to 9.
    return CutToBytes(text.toStdString(), size - 1); // what replaces a wrong byte is longer
}

PluginId ToPluginId(const void* bytes)
{
    PluginId id;
    // Copying bytes works at any alignment, which a cast of the address would not.
    std::memcpy(id.bytes.data(), bytes, id.bytes.size());
    return id;
}

void PluginInterface::Accept(PluginVisitor& visitor)
{
    visitor.Visit(*this);
}

std::optional<int> PluginInterface::FindCommand(int command) const
{
    const auto found = m_commands.find(command);
    return found == m_commands.end() ? std::nullopt : std::optional(found->second);
}

// Called from the constructors of the kinds and not from the base's, because `GetFunctionTable` is
// virtual and the table must already exist.
void PluginInterface::Bind()
{
    const auto fill = reinterpret_cast<ZeltoGetInterfaceFunctionsFunction>(m_dll.FindSymbol("GetInterfaceFunctions"));
    m_ok = fill && fill(m_index, GetFunctionTable()) == ZELTO_OK;
}

ObjectInterface::ObjectInterface(PluginDll& dll, int index, int version) : TableInterface(dll, index, version)
{
    // Unlike the scene, files and controller kinds, this one fills in the callbacks after the
    // plugin's function has returned, so the plugin cannot rely on them in the table during that
    // call.
    Bind();
    FillCallbacks(GetTable());
}

void ObjectInterface::Accept(PluginVisitor& visitor)
{
    visitor.VisitObjectInterface(*this);
}

SceneInterface::SceneInterface(PluginDll& dll, int index, int version) : TableInterface(dll, index, version)
{
    FillCallbacks(GetTable());
    Bind();
}

FilesInterface::FilesInterface(PluginDll& dll, int index, int version) : TableInterface(dll, index, version)
{
    FillCallbacks(GetTable());
    Bind();
}

ImportInterface::ImportInterface(PluginDll& dll, int index, int version) : TableInterface(dll, index, version)
{
    Bind();
}

ExportInterface::ExportInterface(PluginDll& dll, int index, int version) : TableInterface(dll, index, version)
{
    Bind();
}

MenuInterface::MenuInterface(PluginDll& dll, int index, int version) : TableInterface(dll, index, version)
{
    constexpr int kItemRecordsVersion = 102;
    Bind();
    const ZeltoMenuTable& table = GetTable();
    // A menu needs `Command` and a way to list its items. `GetItemEx` counts only from table
    // version 102 on, so a table of version 101 with nothing but that one is refused.
    if (!table.Command || !(table.GetItem || (table.version >= kItemRecordsVersion && table.GetItemEx)))
        Refuse();
}

ExternalInterface::ExternalInterface(PluginDll& dll, int index, int version) : TableInterface(dll, index, version)
{
    Bind();
}

ControllerInterface::ControllerInterface(PluginDll& dll, int index, int version) : TableInterface(dll, index, version)
{
    FillCallbacks(GetTable());
    Bind();
}

} // namespace zelto
