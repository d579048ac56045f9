#include "enginehost/render/SceneFolder.h"

#include "enginehost/render/RenderRequest.h"
#include "enginehost/render/WorkFolder.h"
#include "foundation/files/PlainFile.h"

#include <QRegularExpression>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>

namespace zelto {
namespace {

/// Invalid for a link.
FileDescriptor Open(const QString& folder, int parent = AT_FDCWD)
{
    return FileDescriptor(openat(parent, QFile::encodeName(folder), O_RDONLY | O_DIRECTORY | O_NOFOLLOW | O_CLOEXEC));
}

/// With the empty ones in it. Leaves a folder in which another render runs.
void RemoveEmptyFolder(const QDir& folder)
{
    const FileDescriptor lock = Open(folder.path());
    if (!lock || flock(lock.Get(), LOCK_EX | LOCK_NB) != 0)
        return;
    for (const QString& name : folder.entryList(QDir::Dirs | QDir::NoSymLinks | QDir::NoDotAndDotDot))
        RemoveEmptyFolder(folder.filePath(name));
    QDir().rmdir(folder.path());
}

/// Makes what is missing of `path`, but nothing behind a link, which could lead elsewhere. False if nothing is.
bool MakeFolders(const QDir& folder, const QString& path)
{
    bool isNew = false;
    FileDescriptor parent = Open(folder.path());
    for (const QString& name : path.split('/')) {
        isNew |= mkdirat(parent.Get(), QFile::encodeName(name), 0777) == 0;
        parent = Open(name, parent.Get());
    }
    return isNew;
}

/// What povray would read in that folder.
QStringList ReadOptions(const QDir& folder)
{
    constexpr qint64 kLargestOptions = 1 << 20;

    const std::string path = folder.filePath(SceneFolder::kPovrayOptions).toStdString();
    return QString::fromUtf8(ReadWholeFile(path, kLargestOptions)).split('\n');
}

} // namespace

SceneFolder::SceneFolder(const RenderRequest& request, const WorkFolder& work)
    : m_exported(request.folder), m_own((request.IsPreview() ? QDir(work.PathOf({})) : request.folder)
                                            .absoluteFilePath(QFileInfo(request.scene).fileName() + "-files")),
      m_link(work.PathOf("exported"))
{
    // One that came with the scene would lead its files elsewhere.
    if (QFileInfo(m_own.path()).isSymLink())
        QFile::remove(m_own.path());
    RemoveOptions();
    QFile::remove(m_own.filePath(QFileInfo(request.scene).fileName())); // povray would take it for the exported scene
    RemoveEmptyFolder(m_own);
    EnterOwn();

    // "Library_Path=my lib", or "+Llib" among other switches. Either may have quotes.
    static const QRegularExpression kRelative(
        R"((?|(?:^\s*library_path\s*=\s*["']?|(?:^|\s)[+-]L["'])([^"'/%;\s][^"';]*)|(?:^|\s)[+-]L([^"'/%;\s][^;\s]*)))",
        QRegularExpression::CaseInsensitiveOption);
    m_libraries << m_link;
    for (const QString& option : request.options + ReadOptions(m_exported)) {
        for (const QRegularExpressionMatch& match : kRelative.globalMatch(option))
            m_libraries << m_link + '/' + match.captured(1).trimmed();
    }
    QFile::link(m_exported.absolutePath(), m_link);
}

SceneFolder::~SceneFolder()
{
    if (m_isOwn) {
        m_lock = {};
        RemoveEmptyFolder(m_own);
    }
}

void SceneFolder::EnterOwn()
{
    m_lock = Open(m_own.path());
    if (m_lock)
        flock(m_lock.Get(), LOCK_SH);
    m_isOwn = m_lock && m_own.exists() && !m_own.exists(kPovrayOptions);
}

bool SceneFolder::MakeOwn()
{
    if (m_isOwn)
        return false;
    QDir().mkdir(m_own.path()); // unless another render of this scene has just done so
    EnterOwn();
    return m_isOwn;
}

bool SceneFolder::MakeRoomFor(const QString& name)
{
    const bool isNew = MakeOwn();
    const QString below = QDir::cleanPath(QFileInfo(name).path());
    const bool isBelow = QDir::isRelativePath(below) && !below.startsWith("..");
    return (m_isOwn && isBelow && QFileInfo(m_exported, below).isDir() && MakeFolders(m_own, below)) || isNew;
}

QStringList SceneFolder::GetLibraries() const
{
    return m_isOwn ? m_libraries : QStringList();
}

QString SceneFolder::PathOf(const QString& name) const
{
    return m_isOwn && QFileInfo(m_own, name).exists() ? m_own.filePath(name) : m_exported.filePath(name);
}

QString SceneFolder::NameFor(const QString& name) const
{
    const bool isExported = m_isOwn && QDir::isRelativePath(name) && !QFileInfo(m_own, name).exists() &&
                            QFileInfo(m_exported, name).exists();
    return isExported ? m_link + '/' + name : name;
}

void SceneFolder::RemoveOptions() const
{
    QFile::remove(m_own.filePath(kPovrayOptions));
}

} // namespace zelto
