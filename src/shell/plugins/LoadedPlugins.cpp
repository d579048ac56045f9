/*
 * Turns the loaded libraries into the entries of the list dialog: the credits of each library, and
 * under them one line of tab-separated columns for each of its interfaces.
 */
#include "shell/plugins/LoadedPlugins.h"

#include "foundation/text/QtText.h"
#include "plugins/PluginManager.h"
#include "shell/plugins/PluginDialogs.h"
#include "shell/plugins/PluginFileSelectorType.h"

#include <fmt/format.h>

namespace zelto {
namespace {

/// In the order of `PluginKind`.
constexpr const char* kInterfaceKindNames[] = {"Object", "Scene", "Files",    "Import",
                                               "Export", "Menu",  "External", "Controller"};

// Only four kinds have a name to show here. Scene, Menu, External and Controller come out as "-".
std::string NameOfInterface(PluginInterface& entry)
{
    switch (entry.GetKind()) {
    case PluginKind::Object: return PluginText(entry.As<ObjectInterface>()->GetTable().name);
    case PluginKind::Import: return PluginText(entry.As<ImportInterface>()->GetTable().name);
    case PluginKind::Export: return PluginText(entry.As<ExportInterface>()->GetTable().name);
    case PluginKind::Files:
        return PluginFileSelectorType::DescriptionOf(PluginText(entry.As<FilesInterface>()->GetTable().description));
    default: return "-";
    }
}

QString LineOfInterface(PluginInterface& entry)
{
    // Kinds count from 1 and the names from 0, hence the subtraction. Versions are kept in
    // hundredths: 109 shows as "V1.09". The tab in front leaves the first column empty.
    return ToQString(fmt::format("\t{}\tV{:.2f}\t{}\t[{}]", kInterfaceKindNames[static_cast<int>(entry.GetKind()) - 1],
                                 entry.GetVersion() / 100.0, NameOfInterface(entry), entry.GetId().ToString()));
}

} // namespace

std::vector<PluginListEntry> ListLoadedPlugins(const PluginManager& manager)
{
    std::vector<PluginListEntry> entries;
    for (int index = 0; index < manager.GetDllCount(); ++index) {
        const PluginDll& dll = *manager.GetDll(index);
        // The entry is added before its interfaces, so that back() below is this library's own.
        entries.push_back({.plugin = ToCredits(dll.GetTexts())});
        for (const auto& entry : dll.GetInterfaces())
            entries.back().interfaces << LineOfInterface(*entry);
    }
    return entries;
}

} // namespace zelto
