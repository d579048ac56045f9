#pragma once

#include <QObject>

#include <string>

namespace zelto {

class CTextureDoc;
class EditSession;
class UserInterface;

/// The pictures of the open scene's materials. They lie beside the scene's file and follow it to another name, and
/// those that are saved come back when changes are dropped.
class SceneThumbnails : public QObject {
    Q_OBJECT

public:
    explicit SceneThumbnails(EditSession& session);

    /// When another scene has taken the place of the last one.
    void FollowNewScene();
    /// For changes that will not be saved.
    void Restore(UserInterface& user);

signals:
    void thumbnailsChanged();

private:
    CTextureDoc& GetDoc() const;
    UserInterface& GetUser() const;
    /// Gives the scene's materials the path by which their thumbnails are found. These come along to a new one.
    void FollowScenePath();
    /// For a scene that is untitled though it comes from a file.
    void BringThumbnailsOf(const std::string& openedScene);

    EditSession& m_session;
    bool m_sceneIsUntitled = false;
};

} // namespace zelto
