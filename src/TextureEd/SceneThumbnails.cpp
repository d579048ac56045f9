/*
 * Keeps the thumbnails of the scene's materials in the folder that belongs to the scene's path. A
 * scene without a path uses the folder for ModelPath instead. A change of title drives the move
 * from one folder to the other, and the opening of a file brings its pictures to a scene that is
 * still untitled. m_sceneIsUntitled remembers which case held last.
 */
#include "TextureEd/SceneThumbnails.h"

#include "editing/EditSession.h"
#include "editing/SceneFiles.h"
#include "foundation/settings/GlobalState.h"
#include "materials/CTextureDoc.h"
#include "model/CZeltoDoc.h"

#include <utility>

namespace zelto {

SceneThumbnails::SceneThumbnails(EditSession& session) : m_session(session)
{
    connect(&session, &EditSession::titleChanged, this, &SceneThumbnails::FollowScenePath);
    connect(&session.GetFiles(), &SceneFiles::sceneOpened, this, &SceneThumbnails::BringThumbnailsOf);
    // Called once by hand, so that the document has its path before the first signal.
    FollowScenePath();
}

CTextureDoc& SceneThumbnails::GetDoc() const
{
    return *AsTextureDoc(m_session.GetDocument().GetMaterials());
}

UserInterface& SceneThumbnails::GetUser() const
{
    return m_session.GetContext().user;
}

void SceneThumbnails::FollowNewScene()
{
    ThumbnailFolder::OfScene(m_session.GetState().ModelPath).DeleteAll(GetUser());
    // Keeps the next call from taking the new scene's path for the first save of an untitled one.
    m_sceneIsUntitled = false;
    FollowScenePath();
}

void SceneThumbnails::FollowScenePath()
{
    const std::string& path = m_session.GetDocument().GetScenePath();
    CTextureDoc& doc = GetDoc();
    // Stores the new state and yields the old one in a single step.
    const bool wasUntitled = std::exchange(m_sceneIsUntitled, path.empty());
    // From "a" to "b" is a rename, and so is the first path of an untitled scene. A document that
    // had no path otherwise just receives one.
    const bool isRenamed = !path.empty() && path != doc.GetPath() && (wasUntitled || !doc.GetPath().empty());
    const ThumbnailFolder before = ThumbnailFolder::Of(doc), after = ThumbnailFolder::OfScene(path);
    // A copy that was made of the scene's file has no pictures, and may come to replace the original.
    if (isRenamed && !before.IsSameAs(after) && (wasUntitled || before.Exists())) {
        const bool copied = before.CopyAllTo(after, GetUser());
        // The old scene's folder stays and gets its saved pictures back. This must precede
        // SetPath, while the document still has the old path.
        if (!wasUntitled)
            Restore(GetUser());
        else if (copied)
            before.DeleteAll(GetUser());
    }
    doc.SetPath(path.empty() ? m_session.GetState().ModelPath : path);
    if (!m_session.GetDocument().IsModified())
        doc.GetPictures().SetSaved();
}

void SceneThumbnails::BringThumbnailsOf(const std::string& openedScene)
{
    if (!m_session.GetDocument().GetScenePath().empty())
        return;
    const auto untitled = ThumbnailFolder::OfScene(m_session.GetState().ModelPath);
    ThumbnailFolder::OfScene(openedScene).CopyAllTo(untitled, GetUser());
    emit thumbnailsChanged();
}

void SceneThumbnails::Restore(UserInterface& user)
{
    if (!m_sceneIsUntitled)
        GetDoc().GetPictures().RestoreSaved(user);
}

} // namespace zelto
