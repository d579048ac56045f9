#include "enginehost/render/WorkFolder.h"

#include "foundation/files/WriteFailure.h"
#include "foundation/text/QtText.h"

#include <QDateTime>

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

/// The places for these folders, the best first. A render may take days, and /tmp is emptied whenever the machine
/// starts.
QStringList FindRoots()
{
    if (!qEnvironmentVariableIsEmpty("TMPDIR") && IsPlainFileName(QDir::tempPath()))
        return {QDir::tempPath()};
    QStringList roots{"/var/tmp", "/tmp"};
    if (!QFileInfo(roots[0]).isDir() || !QFileInfo(roots[0]).isWritable())
        roots.removeFirst();
    return roots;
}

void Mark(const QString& folder)
{
    static_cast<void>(QFile(folder + '/' + kLockedMark).open(QIODevice::WriteOnly));
}

void RemoveAbandonedFolders(const QDir& root, const WorkFolder::Save& save)
{
    constexpr int kMostDays = 30; // for one that can't be saved

    for (const QFileInfo& entry : root.entryInfoList({QString(kPrefix) + '*'}, QDir::Dirs)) {
        QDir folder(entry.filePath());
        const FileDescriptor lock = folder.exists(kLockedMark) ? Lock(folder.path()) : FileDescriptor();
        if (lock && (!save || save(folder) || entry.lastModified().daysTo(QDateTime::currentDateTime()) > kMostDays))
            folder.removeRecursively();
    }
}

} // namespace

QDir WorkFolder::GetRoot()
{
    return FindRoots().first();
}

QString WorkFolder::ExplainFullDisk(qint64 size)
{
    return ToQString(ExplainWriteFailure(GetRoot().filePath("any").toStdString(), std::uintmax_t(size)));
}

WorkFolder::WorkFolder(const Save& saveAbandoned)
    : m_folder(WorkFolder::GetRoot().absoluteFilePath(QString(kPrefix) + "XXXXXX"))
{
    m_folder.setAutoRemove(!qEnvironmentVariableIsSet("ZELTO_KEEP_RENDERS")); // for whoever looks into a failure
    if (IsValid() && m_folder.autoRemove())
        m_lock = Lock(m_folder.path());
    if (m_lock)
        Mark(m_folder.path());
    for (const QString& root : FindRoots()) // in any of them an earlier program may have been killed
        RemoveAbandonedFolders(root, saveAbandoned);
}

WorkFolder::~WorkFolder()
{
    const QString path = m_folder.path();
    if (IsValid() && m_folder.autoRemove() && !m_folder.remove()) // a povray on its way out still writes there
        Mark(path);                                               // for the next clean-up
}

QString WorkFolder::LeaveBehind(const QStringList& names)
{
    const QDir folder(m_folder.path());
    QStringList others;
    if (m_folder.autoRemove())
        others = folder.entryList(QDir::AllEntries | QDir::System | QDir::Hidden | QDir::NoDotAndDotDot);
    for (const QString& other : others) {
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
