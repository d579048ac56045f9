/*
 * Writes a new file beside its target and renames it over the target when it is complete. The
 * order is Begin, the writes, then Replace; the destructor removes a staged file that was not
 * renamed. A failed write is remembered, so Replace refuses afterwards. Staged names carry the
 * process id, by which RemoveLeftovers tells abandoned files from those still being written.
 */
#include "foundation/files/ReplacingFile.h"

#include "foundation/text/QtText.h"

#include <QDirIterator>
#include <QFileInfo>
#include <QRandomGenerator>

#include <cerrno>
#include <csignal>
#include <cstdio>
#include <unistd.h>

namespace zelto {
namespace {

constexpr char kStageMark[] = ".zelto-save-";
constexpr int kMostLinksFollowed = 128;
constexpr int kStageNameLetters = 64; // of the file's name: the whole must stay a legal name

QString FollowLinks(const QString& path)
{
    QFileInfo file(path);
    // The limit ends the walk when links form a circle.
    for (int i = 0; i < kMostLinksFollowed && file.isSymLink(); ++i)
        file.setFile(file.symLinkTarget());
    return file.absoluteFilePath();
}

} // namespace

ReplacingFile::ReplacingFile(const QString& path, Links links)
    : m_target(links == Links::Follow ? FollowLinks(path) : QFileInfo(path).absoluteFilePath())
{
    // The staged file shares the target's folder because a rename works only within one file
    // system. For "room.mdl" it may be called ".room.mdl.zelto-save-1234.k3x".
    const QString mark = QString("%1.%2").arg(getpid()).arg(QRandomGenerator::system()->generate(), 0, 36);
    setFileName(QFileInfo(m_target).path() + '/' + GetStagePrefix() + mark);
}

ReplacingFile::~ReplacingFile()
{
    close();
    if (m_isStaged)
        QFile::remove(fileName());
}

bool ReplacingFile::Begin()
{
    const QFileInfo target(m_target);
    // A link counts as no old file: the rename replaces the link itself, so the permissions of
    // what it points to don't matter.
    m_hasOld = target.exists() && !target.isSymLink();
    if (target.fileName().isEmpty() || (m_hasOld && (target.isDir() || !target.isWritable())))
        return false;
    m_isStaged = open(WriteOnly | NewOnly);
    if (m_isStaged && m_hasOld)
        setPermissions(target.permissions());
    return m_isStaged;
}

bool ReplacingFile::Replace(bool waitForDisk)
{
    // Some file systems have no way to wait.
    if (m_hasFailed || !flush() || (waitForDisk && fdatasync(handle()) != 0 && errno != EINVAL))
        return false;
    // Closing can still bring a write error to light, so error() is asked before the rename.
    close();
    if (error() != NoError || std::rename(encodeName(fileName()).constData(), encodeName(m_target).constData()) != 0)
        return false;
    m_isStaged = false;
    if (m_hasOld) // a search for each of many new files would take long
        RemoveLeftovers(QFileInfo(m_target).path(), GetStagePrefix());
    return true;
}

qint64 ReplacingFile::writeData(const char* data, qint64 size)
{
    // The next write would clear the error.
    const qint64 written = QFile::writeData(data, size);
    m_hasFailed |= written != size;
    return written;
}

QString ReplacingFile::GetStagePrefix() const
{
    // 64 UTF-16 units take at most 192 bytes in UTF-8, which leaves room for the mark and the
    // numbers within the usual 255. The cut may split a surrogate pair, whose lone half could not
    // be encoded.
    QString name = QFileInfo(m_target).fileName().left(kStageNameLetters);
    if (!name.isEmpty() && name.back().isHighSurrogate())
        name.chop(1);
    return '.' + name + kStageMark;
}

void RemoveLeftovers(const QString& folder, const QString& prefix)
{
    for (QDirIterator files(folder, {".*"}, QDir::Files | QDir::Hidden); files.hasNext();) {
        const QString path = files.next();
        // The last mark counts, since the target's own name may contain one.
        const qsizetype mark = files.fileName().lastIndexOf(kStageMark);
        if (mark < 0 || !files.fileName().startsWith(prefix))
            continue;
        const int writer = files.fileName().mid(mark + qstrlen(kStageMark)).section('.', 0, 0).toInt();
        // Signal 0 only asks whether the process exists. ESRCH alone proves that it is gone; a
        // process of another user gives EPERM, and its file stays.
        if (writer > 0 && kill(writer, 0) != 0 && errno == ESRCH)
            QFile::remove(path);
    }
}

bool ReplaceFile(const std::string& path, std::string_view bytes, ReplacingFile::Links links)
{
    ReplacingFile file(ToQString(path), links);
    return file.Begin() && file.write(bytes.data(), std::ssize(bytes)) == std::ssize(bytes) && file.Replace();
}

} // namespace zelto
