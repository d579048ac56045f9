#include "enginehost/render/SceneFolder.h"

#include "foundation/files/HomeFolder.h"
#include "foundation/settings/StoredOptions.h"
#include "foundation/text/QtText.h"

#include <QCoreApplication>

#include <algorithm>

namespace zelto {
namespace {

/// The folders that must stay as they are.
QStringList FindGuardedFolders()
{
    const QString program = QDir::cleanPath(QCoreApplication::applicationDirPath() + "/..");
    GlobalState options(FindHomeFolder(program.toStdString()));
    ReadRegistry(options);
    return QStringList{QDir::homePath(), ToQString(options.HomeFolder)} +
           ToQString(options.PluginsPath).split(';', Qt::SkipEmptyParts);
}

} // namespace

bool MaySceneWriteInto(const QDir& folder)
{
    const QString written = folder.canonicalPath();
    const QString below = written.endsWith('/') ? written : written + '/';
    return std::ranges::none_of(FindGuardedFolders(), [&](const QString& path) {
        const QString guarded = QFileInfo(path).canonicalFilePath();
        return guarded == written || guarded.startsWith(below);
    });
}

} // namespace zelto
