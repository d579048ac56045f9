#include "enginehost/render/WorkFolder.h"

#include "foundation/files/WriteFailure.h"
#include "foundation/text/QtText.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>

#include <algorithm>

namespace zelto {
namespace {

constexpr char kPrefix[] = "pvengine-render-";
/// Appears in a folder once its owner holds the lock on it.
constexpr char kLockedMark[] = "locked";

/// Invalid for a link, for the folder of another user, and for one that is locked already.
FileDescriptor Lock(const QString& folder)
{
    FileDescriptor lock(open(QFile::encodeName(folder), O_RDONLY | O_DIRECTORY | O_NOFOLLOW | O_CLOEXEC));
    struct stat status {};
    if (!lock || fstat(lock.Get(), &status) != 0 || status.st_uid != geteuid() ||
        flock(lock.Get(), LOCK_EX | LOCK_NB) != 0)
        return {};
    return lock;
}

void RemoveAbandonedFolders(const std::function<void(const QDir&)>& save)
{
    for (const QFileInfo& entry : WorkFolder::GetRoot().entryInfoList({QString(kPrefix) + '*'}, QDir::Dirs)) {
        QDir folder(entry.filePath());
        const FileDescriptor lock = folder.exists(kLockedMark) ? Lock(folder.path()) : FileDescriptor();
        if (!lock)
            continue;
        if (save)
            save(folder);
        folder.removeRecursively();
    }
}

} // namespace

QDir WorkFolder::GetRoot()
{
    return IsPlainFileName(QDir::tempPath()) ? QDir::temp() : QDir("/tmp");
}

QString WorkFolder::ExplainFullDisk()
{
    return ToQString(ExplainWriteFailure(GetRoot().filePath("any").toStdString()));
}

WorkFolder::WorkFolder(const std::function<void(const QDir&)>& saveAbandoned)
    : m_folder(WorkFolder::GetRoot().absoluteFilePath(QString(kPrefix) + "XXXXXX"))
{
    if (IsValid())
        m_lock = Lock(m_folder.path());
    if (m_lock)
        QFile(PathOf(kLockedMark)).open(QIODevice::WriteOnly);
    RemoveAbandonedFolders(saveAbandoned);
}

QString WorkFolder::LeaveBehind(const QStringList& names)
{
    const QDir folder(m_folder.path());
    for (const QString& other : folder.entryList(QDir::Files | QDir::System | QDir::Hidden)) {
        if (!names.contains(other))
            QFile::remove(folder.filePath(other)); // the mark as well, without which nobody cleans up here
    }
    m_folder.setAutoRemove(false);
    return PathOf(names.first());
}

bool IsPlainFileName(const QString& path)
{
    return std::ranges::all_of(path,
                               [](QChar c) { return c >= u' ' && c <= u'~' && !QStringView(u"\"\\;").contains(c); });
}

} // namespace zelto
