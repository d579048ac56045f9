/*
 * Finds plugin libraries in folders, opens them and answers lookups over the interfaces they
 * offer. The list of libraries is the shared state: loading appends to it, and the lookups and the
 * broadcast walk it front to back. Load order therefore decides which plugin wins when two could
 * answer. Warnings collect separately until they are shown.
 */
#include "plugins/PluginManager.h"

#include "foundation/UserInterface.h"
#include "foundation/log/Log.h"
#include "foundation/text/QtText.h"

#include <QDateTime>
#include <QDir>
#include <QUrl>

#include <dlfcn.h>

namespace zelto {

namespace {

void LogFailedLibrary(const QFileInfo& file, std::string_view systemText)
{
    const auto time = [](const QDateTime& when) { return when.toString("HH:mm:ss   dd.MM.yyyy").toStdString(); };
    PluginLog("************\nDLL was not loaded!\nGetLastError ->  {}\nFile information:", systemText);
    PluginLog("  Length          : {}", file.size());
    // Not every file system records a creation time, so the line is left out when there is none.
    if (file.birthTime().isValid())
        PluginLog("  Creation time   : {}", time(file.birthTime()));
    PluginLog("  Last Access time: {}", time(file.lastRead()));
    PluginLog("  Last Write time : {}", time(file.lastModified()));
    PluginLog("  Is Read-Only    : {:d}", !file.isWritable());
    PluginLog("  Is Directory    : {:d}", file.isDir());
    PluginLog("  Is Hidden       : {:d}", file.isHidden());
    PluginLog("  GetFilename     : {}", file.fileName().toStdString());
    PluginLog("  GetFilePath     : {}", file.absoluteFilePath().toStdString());
    PluginLog("  GetFileTitle    : {}", file.completeBaseName().toStdString());
    PluginLog("  GetFIleURL      : {}", QUrl::fromLocalFile(file.absoluteFilePath()).toString().toStdString());
    PluginLog("  GetRoot         : {}/\n************", file.absolutePath().toStdString());
}

} // namespace

void PluginManager::LoadPlugins(std::string_view folders, PluginPrompts& prompts, UserInterface& user)
{
    // An empty element would be the current folder, whatever lies there.
    for (const QString& folder : ToQString(folders).split(';', Qt::SkipEmptyParts)) {
        // Sorting by name makes the load order, and with it the order of lookups, the same on each
        // start. Folders are taken in the order given.
        for (const QFileInfo& file : QDir(folder).entryInfoList({"*.so"}, QDir::Files, QDir::Name)) {
            const std::string path = file.absoluteFilePath().toStdString();
            PluginLog("--------------\nAttempting to Load {} ...\n-----------------", path);
            prompts.ShowStatus(fmt::format("Loading Plugin {} ...", file.fileName().toStdString()));
            LoadPlugin(path, user);
        }
    }
}

void PluginManager::LoadPlugin(const std::string& path, UserInterface& user)
{
    const QFileInfo file(ToQString(path));
    const std::string name = file.fileName().toStdString();
    // RTLD_NOW resolves all functions here, so a missing one fails the load and not some later
    // call. RTLD_LOCAL keeps one plugin's symbols from satisfying those of the next.
    void* library = dlopen(path.c_str(), RTLD_NOW | RTLD_LOCAL);
    if (!library) {
        LogFailedLibrary(file, std::string(dlerror()));
        user.Tell(fmt::format("The Plugin '{}' could not be loaded. Make sure any other DLLs the plugin requires are "
                              "present. Contact the author of the plugin if you're not sure what the problem could be.",
                              name),
                  MessageIcon::Error);
        return;
    }
    // The same file by a second way is the same library: binding it again would take its tables from it.
    if (std::ranges::any_of(m_dlls, [&](const auto& dll) { return dll->IsLibrary(library); })) {
        // dlopen counts its openings and returns the same handle for an open library. This gives
        // back only the extra count, and the first plugin stays usable.
        dlclose(library);
        return PluginLog("{} is loaded already", name);
    }
    auto dll = std::make_unique<PluginDll>(library, path, *this);
    PluginLog("{} {}", dll->IsLoaded() ? "Successfully loaded" : "Failed to load", name);
    // A library joins the list only after it has loaded, so lookups made while it is being
    // constructed see just the earlier ones. One that failed is destroyed at the end of this
    // function.
    if (dll->IsLoaded())
        m_dlls.push_back(std::move(dll));
}

PluginDll* PluginManager::GetDll(int index) const
{
    return index >= 0 && index < GetDllCount() ? m_dlls[index].get() : nullptr;
}

PluginDll* PluginManager::FindDllById(const PluginId& id) const
{
    const PluginInterface* found = FindInterface(id);
    return found ? &found->GetDll() : nullptr;
}

std::string PluginManager::GetDllNameById(const PluginId& id) const
{
    const PluginDll* dll = FindDllById(id);
    return dll ? dll->GetFileName() : std::string();
}

PluginInterface* PluginManager::FindInterface(const PluginId& id) const
{
    for (const auto& dll : m_dlls) {
        if (PluginInterface* found = dll->FindById(id))
            return found;
    }
    return nullptr;
}

PluginInterface* PluginManager::FindCommandTarget(int command, int& pluginCommand) const
{
    for (const auto& dll : m_dlls) {
        for (const auto& entry : dll->GetInterfaces()) {
            // The test is for presence, not for the value: an own id of 0 is a valid hit. Without
            // a hit pluginCommand keeps what the caller put there.
            if (const std::optional<int> own = entry->FindCommand(command)) {
                pluginCommand = *own;
                return entry.get();
            }
        }
    }
    return nullptr;
}

int PluginManager::Broadcast(PluginVisitor& visitor) const
{
    for (const auto& dll : m_dlls) {
        for (const auto& entry : dll->GetInterfaces())
            entry->Accept(visitor);
    }
    return GetDllCount();
}

void PluginManager::ShowWarnings(PluginPrompts& prompts)
{
    // The list is emptied before the first prompt appears. A warning queued while one is showing
    // goes into the new list, without disturbing this loop, and waits for the next call.
    for (const PluginWarning& warning : std::exchange(m_warnings, {}))
        prompts.ShowWarning(warning);
}

} // namespace zelto
