#include "foundation/files/ReplacingFile.h"

#include <QDirIterator>
#include <QFileInfo>

#include <cerrno>
#include <csignal>
#include <cstdio>
#include <unistd.h>

namespace zelto {
namespace {

constexpr int kMostLinksFollowed = 128;
constexpr int kStageNameLetters = 64; // of the file's name: the whole must stay a legal name

QString FollowLinks(const QString& path)
{
    QFileInfo file(path);
    for (int i = 0; i < kMostLinksFollowed && file.isSymLink(); ++i)
        file.setFile(file.symLinkTarget());
    return file.absoluteFilePath();
}

} // namespace

ReplacingFile::ReplacingFile(const QString& path) : m_target(FollowLinks(path))
{
    setFileName(QFileInfo(m_target).path() + '/' + GetStagePrefix() + QString::number(getpid()));
}

bool ReplacingFile::Begin()
{
    const QFileInfo target(m_target);
    if (target.fileName().isEmpty() || (target.exists() && (target.isDir() || !target.isWritable())))
        return false;
    if (!open(WriteOnly))
        return false;
    if (target.exists())
        setPermissions(target.permissions());
    return true;
}

bool ReplacingFile::Replace()
{
    // QSaveFile::commit would hide a failed last write.
    if (!flush() || !commit())
        return false;
    if (std::rename(QFile::encodeName(fileName()).constData(), QFile::encodeName(m_target).constData()) != 0) {
        QFile::remove(fileName());
        return false;
    }
    RemoveLeftovers();
    return true;
}

QString ReplacingFile::GetStagePrefix() const
{
    QString name = QFileInfo(m_target).fileName().left(kStageNameLetters);
    if (!name.isEmpty() && name.back().isHighSurrogate())
        name.chop(1);
    return '.' + name + ".zelto-save-";
}

void ReplacingFile::RemoveLeftovers() const
{
    const QString prefix = GetStagePrefix();
    for (QDirIterator files(QFileInfo(m_target).path(), {".*"}, QDir::Files | QDir::Hidden); files.hasNext();) {
        const QString path = files.next();
        if (!files.fileName().startsWith(prefix))
            continue;
        const int writer = files.fileName().mid(prefix.size()).section('.', 0, 0).toInt();
        if (writer > 0 && kill(writer, 0) != 0 && errno == ESRCH)
            QFile::remove(path);
    }
}

} // namespace zelto
