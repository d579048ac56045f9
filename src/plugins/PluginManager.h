#pragma once

#include "plugins/PluginDll.h"
#include "plugins/PluginPrompts.h"

#include <string_view>
#include <unordered_map>

namespace zelto {

class CPluginObj;
class UserInterface;

/// The loaded plugins. It outlives everything that calls into them: windows, scenes and undo records.
class PluginManager {
public:
    /// Loads every "*.so" of the folders, which ";" separates. `user` is told of files that are no library.
    void LoadPlugins(std::string_view folders, PluginPrompts& prompts, UserInterface& user);

    int GetDllCount() const { return static_cast<int>(m_dlls.size()); }
    /// In the order of loading; null beyond the count.
    PluginDll* GetDll(int index) const;
    PluginDll* FindDllById(const PluginId& id) const;

    PluginInterface* FindInterface(const PluginId& id) const;
    /// Null also for an interface of another kind.
    template <class Kind>
    Kind* Find(const PluginId& id) const
    {
        PluginInterface* found = FindInterface(id);
        return found ? found->As<Kind>() : nullptr;
    }
    /// The interface that owns the command, and its own id for it; null when none does.
    PluginInterface* FindCommandTarget(int command, int& pluginCommand) const;

    /// To every interface, in the order of loading. Answers the number of libraries.
    int Broadcast(PluginVisitor& visitor) const;
    /// Those of one kind, in the same order.
    template <class Kind>
    std::vector<Kind*> GetInterfaces() const
    {
        std::vector<Kind*> found;
        for (const auto& dll : m_dlls) {
            for (const auto& entry : dll->GetInterfaces()) {
                if (Kind* ofKind = entry->As<Kind>())
                    found.push_back(ofKind);
            }
        }
        return found;
    }

    /// Every living plugin object, by the handle that its plugin gave it.
    std::unordered_map<const void*, CPluginObj*>& GetObjects() { return m_objects; }

    /// Warnings wait until the start is over.
    void QueueWarning(PluginWarning warning) { m_warnings.push_back(std::move(warning)); }
    void ShowWarnings(PluginPrompts& prompts);

    // ---- Called by no program so far.

    /// Empty when no plugin has that interface.
    std::string GetDllNameById(const PluginId& id) const;
    bool HasWarnings() const { return !m_warnings.empty(); }

private:
    void LoadPlugin(const std::string& path, UserInterface& user);

    std::vector<std::unique_ptr<PluginDll>> m_dlls;
    std::vector<PluginWarning> m_warnings;
    std::unordered_map<const void*, CPluginObj*> m_objects;
};

} // namespace zelto
