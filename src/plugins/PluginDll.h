#pragma once

#include "model/file/PluginSections.h"
#include "plugins/PluginInterface.h"

#include <memory>
#include <vector>

namespace zelto {

class PluginManager;

/// One plugin library with the interfaces that were accepted from it.
class PluginDll {
public:
    /// Takes over what `dlopen` gave, and binds the interfaces. Warnings are queued in the manager.
    PluginDll(void* library, const std::string& path, PluginManager& manager);
    PluginDll(const PluginDll&) = delete;
    ~PluginDll();

    /// Whether any interface was accepted. All below is for a library that is loaded.
    bool IsLoaded() const { return !m_interfaces.empty(); }

    /// Without the folder.
    const std::string& GetFileName() const { return m_fileName; }
    std::string GetPluginName() const { return PluginText(m_info->name); }
    ZeltoPluginInfo* GetInfo() const { return m_info; }
    /// The texts of its information, as notices and scene files tell them.
    PluginTexts GetTexts() const;
    bool IsLibrary(const void* library) const { return library == m_library; }
    /// Null when the library exports no such name.
    void* FindSymbol(const char* name) const;

    const std::vector<std::unique_ptr<PluginInterface>>& GetInterfaces() const { return m_interfaces; }
    PluginInterface* FindById(const PluginId& id) const;

private:
    bool ReadInfo(const std::string& path);
    /// False when the entry rules the whole library out.
    bool AddInterface(int index);
    void Keep(std::unique_ptr<PluginInterface> bound);

    void* m_library;
    std::string m_fileName;
    PluginManager& m_manager;
    ZeltoPluginInfo* m_info = nullptr;
    std::vector<std::unique_ptr<PluginInterface>> m_interfaces;
    std::vector<std::unique_ptr<PluginInterface>> m_dropped; // the plugin may hold on to their tables
};

} // namespace zelto
