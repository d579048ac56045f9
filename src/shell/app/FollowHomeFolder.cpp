/*
 * Keeps stored paths valid when the home folder differs from the one noted under HomePath in the
 * machine's registry key. The order matters: files are copied out of a build folder first, because
 * Follow looks at which files exist; then the preferences are loaded and their paths, those of the
 * file selectors and the recent files are rewritten. HomePath is written last, so a run that is
 * cut short before that finds the former folder again.
 */
#include "shell/app/FollowHomeFolder.h"

#include "foundation/files/HomeFolder.h"
#include "foundation/files/Paths.h"
#include "foundation/files/ShippedFiles.h"
#include "foundation/settings/Preferences.h"
#include "foundation/settings/RecentFileList.h"
#include "foundation/settings/RegistryKey.h"

#include <QStringList>

#include <fmt/format.h>

namespace zelto {
namespace {

struct HomeMove {
    std::string from;
    std::string to;

    /// What was left behind and is still there keeps its path.
    std::string Follow(const std::string& path) const
    {
        // Both folders need their closing separator, as the rest is simply appended: from "/old/"
        // to "/new/", "/old/a.mdl" becomes "/new/a.mdl". Without it, "/old" would also match
        // "/older/a.mdl".
        if (!path.starts_with(from))
            return path;
        const std::string moved = to + path.substr(from.size());
        return FileExists(path) && !FileExists(moved) ? path : moved;
    }

    /// The value is a path, or several with ";" between them.
    void FollowValue(RegistryKey& key, const std::string& name) const
    {
        std::string value;
        if (!key.ReadString(name, value))
            return;
        // Empty parts survive split and join, so "a;;b" keeps its form.
        QStringList paths = QString::fromStdString(value).split(';');
        for (QString& path : paths)
            path = QString::fromStdString(Follow(path.toStdString()));
        key.WriteString(name, paths.join(';').toStdString());
    }
};

void FollowFileKinds(const HomeMove& move)
{
    for (const char* group : {"File Selector", "File Selector (Plugins)"}) {
        RegistryKey kinds;
        kinds.Open(RegistryKeyPath(group));
        for (std::string name; kinds.EnumKey(name);) {
            RegistryKey kind;
            kind.Open(RegistryKeyPath(fmt::format("{}\\{}", group, name)));
            move.FollowValue(kind, "Dir");
            move.FollowValue(kind, "Search");
        }
    }
}

void FollowRecentFiles(const HomeMove& move)
{
    RecentFileList files;
    // Relies on Add putting a file in front. A, B, C becomes C, A, B, then B, C, A, then A, B, C
    // again, each followed once. The count is taken beforehand, since each Add fills the list up
    // again.
    for (int left = files.GetCount(); left > 0; --left) {
        const std::string oldest = files.GetAt(files.GetCount() - 1);
        files.Remove(files.GetCount() - 1);
        files.Add(move.Follow(oldest));
    }
}

} // namespace

void LoadAndFollowHomeFolder(Preferences& preferences)
{
    HomeMove move{.from = {}, .to = preferences.Get().HomeFolder};
    RegistryKey machine("Modeller", RegistryKey::Root::Machine);
    machine.Create(RegistryKeyPath());
    const bool wasElsewhere = machine.ReadString("HomePath", move.from) && !move.from.empty() && move.from != move.to;
    move.from = AddBackslash(move.from);
    const bool leavesBuild = wasElsewhere && IsBuildFolder(move.from);
    // A build folder is still there after the move. Without the copy, Follow would find the files
    // only at their old place and keep the old paths.
    if (leavesBuild)
        CopyUsersFiles(move.from, move.to);

    preferences.Load();
    // A former home folder that still exists and is no build folder stays in use: its paths are
    // left alone.
    if (leavesBuild || (wasElsewhere && !FileExists(move.from))) {
        preferences.Change([&](GlobalState& state) {
            for (std::string* path : {&state.ModelPath, &state.StartupScene, &state.PluginsPath,
                                      &state.TextureLibraryPath, &state.IncludeFilePOV, &state.PrintPathPOV})
                *path = move.Follow(*path);
        });
        FollowFileKinds(move);
        FollowRecentFiles(move);
    }
    machine.WriteString("HomePath", move.to);
}

} // namespace zelto
