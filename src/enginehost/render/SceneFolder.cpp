#include "enginehost/render/SceneFolder.h"

#include "enginehost/render/RenderRequest.h"
#include "enginehost/render/WorkFolder.h"

namespace zelto {

SceneFolder::SceneFolder(const RenderRequest& request, const WorkFolder& work)
    : m_exported(request.folder), m_own((request.IsPreview() ? QDir(work.PathOf({})) : request.folder)
                                            .absoluteFilePath(QFileInfo(request.scene).fileName() + "-files")),
      m_link(work.PathOf("exported"))
{
    // One that came with the scene would lead its files elsewhere.
    if (QFileInfo(m_own.path()).isSymLink())
        QFile::remove(m_own.path());
    RemoveOptions();
    QDir().rmdir(m_own.path()); // when it is empty
    m_isOwn = m_own.exists() && !m_own.exists(kPovrayOptions);
    QFile::link(m_exported.absolutePath(), m_link);
}

SceneFolder::~SceneFolder()
{
    if (m_isOwn)
        QDir().rmdir(m_own.path());
    QFile::remove(m_link); // the work folder may stay
}

bool SceneFolder::MakeOwn()
{
    if (m_isOwn)
        return false;
    m_isOwn = QDir().mkdir(m_own.path());
    return m_isOwn;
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
