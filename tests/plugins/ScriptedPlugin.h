#pragma once

#include "plugins/zelto_plugin.h"
#include "support/TestFiles.h"

#include <cstring>
#include <dlfcn.h>
#include <functional>
#include <optional>
#include <vector>

namespace zelto::test {

/// False silences every `Entry`, as is needed when what they captured is gone.
inline bool entriesAreLive = true;

/// Makes a table's entry of a lambda with captures: `table.OnEvent = Entry([&](ZeltoObject, int event) { ... });`.
/// Each lambda in the source is one entry, however often it is passed.
template <class Lambda>
class Entry {
public:
    explicit Entry(Lambda lambda)
    {
        s_lambda.emplace(std::move(lambda));
        entriesAreLive = true;
    }

    template <class Result, class... Arguments>
    using Function = Result (*)(Arguments...);
    template <class Result, class... Arguments>
    operator Function<Result, Arguments...>() const
    {
        return [](Arguments... arguments) { return entriesAreLive ? Result((*s_lambda)(arguments...)) : Result(); };
    }

private:
    static inline std::optional<Lambda> s_lambda;
};

/// A real library in a plugin folder, whose interfaces the test describes. It outlives the host that loads it.
class ScriptedPlugin {
public:
    /// `name` is the plugin's, and with ".so" its file's.
    ScriptedPlugin(const std::string& folder, const std::string& name)
    {
        name.copy(info.name, sizeof info.name - 1);
        const std::string path = folder + name + ".so";
        WriteFile(path, ReadFile(BuildFile("tests/plugins/fixtures/scripted.so")));
        m_library = dlopen(path.c_str(), RTLD_NOW | RTLD_LOCAL);
        using Fill = int (*)(void*, int, void*);
        const Fill fill = [](void* self, int index, void* table) {
            return static_cast<ScriptedPlugin*>(self)->m_fills.at(index)(table);
        };
        reinterpret_cast<void (*)(ZeltoPluginInfo*, Fill, void*)>(dlsym(m_library, "SetScript"))(&info, fill, this);
    }
    ScriptedPlugin(const ScriptedPlugin&) = delete;
    ~ScriptedPlugin() { dlclose(m_library); }

    /// One more interface. `id` has up to eight characters; `answer` is that of GetInterfaceFunctions.
    template <class Table = ZeltoTableHeader>
    ScriptedPlugin& Add(int kind, int version, std::string id,
                        std::function<void(std::type_identity_t<Table>&)> fill = {}, int answer = ZELTO_OK)
    {
        m_entries.push_back({kind, version});
        info.interfaces = m_entries.data();
        ++info.interfaceCount;
        m_fills.push_back([=](void* address) {
            Table& table = *static_cast<Table*>(address);
            std::memcpy(table.id, id.data(), std::min(id.size(), sizeof table.id));
            if (fill)
                fill(table);
            return answer;
        });
        return *this;
    }
    ScriptedPlugin& AddScene(std::string id, std::function<void(ZeltoSceneTable&)> fill = {},
                             int version = ZELTO_SCENE_VERSION)
    {
        return Add<ZeltoSceneTable>(ZELTO_INTERFACE_SCENE, version, std::move(id), std::move(fill));
    }

    ZeltoPluginInfo info{ZELTO_PLUGIN_VERSION, "", "(c) Somebody", "Somebody", "example.org", "For tests", 0, nullptr};

private:
    void* m_library;
    std::vector<ZeltoInterfaceEntry> m_entries;
    std::vector<std::function<int(void*)>> m_fills;
};

} // namespace zelto::test
