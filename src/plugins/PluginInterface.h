#pragma once

#include "foundation/PluginId.h"
#include "plugins/zelto_plugin.h"

#include <algorithm>
#include <map>
#include <optional>
#include <string>

namespace zelto {

class PluginDll;
class PluginVisitor;

enum class PluginKind { Object = 1, Scene, Files, Import, Export, Menu, External, Controller };

/// The text in a buffer that a plugin filled, as valid UTF-8. One without a terminator is cut.
std::string PluginText(const char* field, std::size_t size);
template <std::size_t Size>
std::string PluginText(const char (&field)[Size])
{
    return PluginText(field, Size);
}

/// The eight bytes at that address.
PluginId ToPluginId(const void* bytes);

/// One entry of a plugin's list of interfaces, with the function table that host and plugin fill together.
class PluginInterface {
public:
    PluginInterface(const PluginInterface&) = delete;
    virtual ~PluginInterface() = default;

    /// Whether the plugin took the table.
    bool IsOk() const { return m_ok; }
    PluginKind GetKind() const { return m_kind; }
    PluginDll& GetDll() const { return m_dll; }
    virtual PluginId GetId() const = 0;
    /// Times 100.
    virtual int GetVersion() const = 0;
    /// It never moves: plugins may keep its address.
    virtual void* GetFunctionTable() = 0;

    PluginInterface* FindById(const PluginId& id) { return GetId() == id ? this : nullptr; }
    virtual void Accept(PluginVisitor& visitor);
    /// Null for an interface of another kind.
    template <class Kind>
    Kind* As()
    {
        return m_kind == Kind::kKind ? static_cast<Kind*>(this) : nullptr;
    }

    /// Makes a command of the program this interface's; `pluginCommand` is what the plugin calls it.
    void AddCommand(int command, int pluginCommand) { m_commands[command] = pluginCommand; }
    /// The plugin's own id for the command; nothing when the command is not this interface's.
    std::optional<int> FindCommand(int command) const;
    /// For the kinds that have one command: object, import and export. 0 until it is registered.
    int GetCommandId() const { return m_commands.empty() ? 0 : m_commands.begin()->first; }
    void SetCommandId(int command) { m_commands = {{command, command}}; }

protected:
    PluginInterface(PluginKind kind, PluginDll& dll, int index) : m_kind(kind), m_dll(dll), m_index(index) {}

    /// Offers the table to the plugin.
    void Bind();
    void Refuse() { m_ok = false; }

private:
    PluginKind m_kind;
    PluginDll& m_dll;
    int m_index;
    bool m_ok = false;
    std::map<int, int> m_commands;
};

/// An interface with its kind's table, cleared but for size and version.
template <PluginKind Kind, class Table, int NewestVersion>
class TableInterface : public PluginInterface {
public:
    static constexpr PluginKind kKind = Kind;

    Table& GetTable() { return m_table; }
    const Table& GetTable() const { return m_table; }
    PluginId GetId() const override { return ToPluginId(&m_table.id); }
    int GetVersion() const override { return m_table.version; }
    void* GetFunctionTable() override { return &m_table; }

protected:
    TableInterface(PluginDll& dll, int index, int version) : PluginInterface(Kind, dll, index)
    {
        m_table.size = sizeof(Table);
        m_table.version = std::min(version, NewestVersion);
    }

private:
    Table m_table{};
};

// Each constructor binds the entry of that index in the plugin's list, which asks for that version.

/// A kind of scene object.
class ObjectInterface : public TableInterface<PluginKind::Object, ZeltoObjectTable, ZELTO_OBJECT_VERSION> {
public:
    ObjectInterface(PluginDll& dll, int index, int version);
    void Accept(PluginVisitor& visitor) override;
};

/// General access to the modeller: callbacks, events, export phases and data in the scene file.
class SceneInterface : public TableInterface<PluginKind::Scene, ZeltoSceneTable, ZELTO_SCENE_VERSION> {
public:
    SceneInterface(PluginDll& dll, int index, int version);
};

/// A kind of file, with a search path of its own.
class FilesInterface : public TableInterface<PluginKind::Files, ZeltoFilesTable, ZELTO_FILES_VERSION> {
public:
    FilesInterface(PluginDll& dll, int index, int version);
};

/// An item of File | Import.
class ImportInterface : public TableInterface<PluginKind::Import, ZeltoImportTable, ZELTO_IMPORT_VERSION> {
public:
    ImportInterface(PluginDll& dll, int index, int version);
};

/// An item of File | Export.
class ExportInterface : public TableInterface<PluginKind::Export, ZeltoExportTable, ZELTO_EXPORT_VERSION> {
public:
    ExportInterface(PluginDll& dll, int index, int version);
};

/// Items in the main window's menus.
class MenuInterface : public TableInterface<PluginKind::Menu, ZeltoMenuTable, ZELTO_MENU_VERSION> {
public:
    MenuInterface(PluginDll& dll, int index, int version);
};

/// What a plugin offers to other plugins. The host calls none of it.
class ExternalInterface : public TableInterface<PluginKind::External, ZeltoExternalTable, ZELTO_EXTERNAL_VERSION> {
public:
    ExternalInterface(PluginDll& dll, int index, int version);
};

/// An edit mode for a plugin's kind of object.
class ControllerInterface
    : public TableInterface<PluginKind::Controller, ZeltoControllerTable, ZELTO_CONTROLLER_VERSION> {
public:
    ControllerInterface(PluginDll& dll, int index, int version);
};

} // namespace zelto
