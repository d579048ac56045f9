/*
 * Reads the information record of an opened plugin library, checks its versions and binds an
 * interface object for each acceptable entry. The constructor drives it all: `ReadInfo` sets
 * `m_info`, `AddInterface` picks the maker for an entry, and `Keep` decides whether the result is
 * accepted or only stored. An incompatible entry takes back all that was accepted before it, so
 * the library counts as not loaded. Problems go to the log, and some of them also to the manager
 * as warnings.
 */
#include "plugins/PluginDll.h"

#include "foundation/files/Paths.h"
#include "foundation/log/Log.h"
#include "plugins/PluginManager.h"

#include <dlfcn.h>

namespace zelto {

namespace {

// Library versions count thousandths, so 2000 is logged as V2.000; interface versions such as 111
// count hundredths and are logged as V1.11.
constexpr int kFirstUnknownDllVersion = 2000;
constexpr int kLastOutdatedDllVersion = 1102;
constexpr int kBetaObjectVersion = 111;

struct InterfaceKindRow {
    const char* name;
    std::unique_ptr<PluginInterface> (*make)(PluginDll& dll, int index, int version);
};

// Gives every kind the same plain function signature, since the address of a constructor cannot be
// put in a table.
template <class Kind>
std::unique_ptr<PluginInterface> MakeInterface(PluginDll& dll, int index, int version)
{
    return std::make_unique<Kind>(dll, index, version);
}

/// In the order of `PluginKind`.
constexpr InterfaceKindRow kInterfaceKinds[] = {
    {"Object", MakeInterface<ObjectInterface>},     {"Scene", MakeInterface<SceneInterface>},
    {"Files", MakeInterface<FilesInterface>},       {"Import", MakeInterface<ImportInterface>},
    {"Export", MakeInterface<ExportInterface>},     {"Menu", MakeInterface<MenuInterface>},
    {"External", MakeInterface<ExternalInterface>}, {"Controller", MakeInterface<ControllerInterface>},
};

/// Empty when the entry is acceptable.
std::string FindIncompatibility(const ZeltoPluginInfo& info, const ZeltoInterfaceEntry& entry)
{
    const auto tell = [](std::string_view writtenFor, std::string_view changedIn) {
        return fmt::format("This plugin was written for Zelto {} and cannot be used with Zelto {} and later. Please "
                           "contact the author listed below or visit his website to check for a newer version.",
                           writtenFor, changedIn);
    };
    const bool isObject = entry.kind == ZELTO_INTERFACE_OBJECT;
    // For object and scene entries the version of the library decides: 1102 is refused, 1103
    // passes. An object entry is then still refused when its own version is exactly 111.
    if ((isObject || entry.kind == ZELTO_INTERFACE_SCENE) && info.version <= kLastOutdatedDllVersion)
        return tell("V3.1", "V3.2");
    return isObject && entry.version == kBetaObjectVersion ? tell("V3.3 Beta", "V3.3 Official") : std::string();
}

} // namespace

PluginDll::PluginDll(void* library, const std::string& path, PluginManager& manager)
    : m_library(library), m_fileName(FileNameOf(path)), m_manager(manager)
{
    // Leaving here means no interfaces, so `IsLoaded` answers false. `m_info` may still be null
    // then, and `GetTexts` and `GetPluginName` would read through it.
    if (!ReadInfo(path) || !m_info->interfaces)
        return;
    for (int index = 0; index < m_info->interfaceCount; ++index) {
        if (!AddInterface(index)) {
            // The entries before this one have already offered their tables to the plugin, so they
            // are moved aside and live on until this object is destroyed. The entries after it are
            // not looked at.
            std::ranges::move(m_interfaces, std::back_inserter(m_dropped));
            m_interfaces.clear();
            break;
        }
    }
}

PluginDll::~PluginDll()
{
    dlclose(m_library); // before the tables go, which its own destructors may use
}

bool PluginDll::ReadInfo(const std::string& path)
{
    const auto getInfo = reinterpret_cast<ZeltoGetDLLInfoFunction>(FindSymbol("GetDLLInfo"));
    if (!getInfo) {
        PluginLog("Call to GetProcAddress(\"GetDLLInfo\") failed!");
        return false;
    }
    // The plugin hands out a pointer to its own record, which is read in place from here on and
    // not copied. A success without a record counts as a failure.
    if (!getInfo(&m_info) || !m_info) {
        PluginLog("Call to GetDLLInfo returned false");
        return false;
    }
    PluginLog("--------\nDLL '{}' loaded\n--------\n  Plugin DLL Version : {:.3f}", path, m_info->version / 1000.0);
    if (m_info->version >= kFirstUnknownDllVersion) {
        PluginLog("Incompatible version: Plugin reports V{:.3f}. Zelto support up to V{:.3f}", m_info->version / 1000.0,
                  int{ZELTO_PLUGIN_VERSION} / 1000.0);
        return false;
    }
    const PluginTexts texts = GetTexts();
    PluginLog(" Name        : {}\n Copyright   : {}\n Contact     : {}\n Description : {}\n Interfaces  : {}",
              texts.name, texts.copyright, texts.contact, texts.description, m_info->interfaceCount);
    return true;
}

bool PluginDll::AddInterface(int index)
{
    const ZeltoInterfaceEntry entry = m_info->interfaces[index];
    // Kinds count from 1 and rows from 0, so kind 3 takes row 2, "Files". A kind outside 1 to 8 is
    // skipped with a warning; answering true lets the loop go on to the next entry.
    if (entry.kind < 1 || entry.kind > std::ssize(kInterfaceKinds)) {
        PluginLog("  {:2}. : Interface was NULL (unknown)!", index + 1);
        m_manager.QueueWarning({PluginWarning::Kind::UnknownInterface, GetTexts()});
        return true;
    }
    const InterfaceKindRow& kind = kInterfaceKinds[entry.kind - 1];
    PluginLog("  {:2}. : Plugin {} V{:.2f}", index + 1, kind.name, entry.version / 100.0);
    if (std::string reason = FindIncompatibility(*m_info, entry); !reason.empty()) {
        PluginLog("Interface was NULL (unknown)!");
        m_manager.QueueWarning({PluginWarning::Kind::Incompatible, GetTexts(), std::move(reason)});
        return false;
    }
    Keep(kind.make(*this, index, entry.version));
    return true;
}

void PluginDll::Keep(std::unique_ptr<PluginInterface> bound)
{
    // A failed binding costs only this interface, and the others of the library stay.
    if (!bound->IsOk()) {
        m_dropped.push_back(std::move(bound));
        return PluginLog("Could not load interface!");
    }
    // The id stands in the table that the plugin fills during binding, so a duplicate shows only
    // now. The manager's libraries are asked first, then the entries already accepted from this
    // one; whoever holds the id keeps it, and the newcomer is dropped with a warning that names
    // both.
    const PluginDll* holder = m_manager.FindDllById(bound->GetId());
    if (!holder && FindById(bound->GetId()))
        holder = this;
    if (holder)
        m_manager.QueueWarning({PluginWarning::Kind::DuplicateInterface, GetTexts(), {}, holder->GetTexts()});
    (holder ? m_dropped : m_interfaces).push_back(std::move(bound));
}

PluginTexts PluginDll::GetTexts() const
{
    return {.name = GetPluginName(),
            .fileName = m_fileName,
            .copyright = PluginText(m_info->copyright),
            .contact = PluginText(m_info->contact),
            .site = PluginText(m_info->site),
            .description = PluginText(m_info->description)};
}

void* PluginDll::FindSymbol(const char* name) const
{
    return dlsym(m_library, name);
}

PluginInterface* PluginDll::FindById(const PluginId& id) const
{
    // Dropped interfaces are not searched, so an id leads to the accepted holder and not to its
    // duplicate.
    for (const auto& entry : m_interfaces) {
        if (PluginInterface* found = entry->FindById(id))
            return found;
    }
    return nullptr;
}

} // namespace zelto
