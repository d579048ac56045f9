#pragma once

#include "TextureEd/SceneThumbnails.h"
#include "foundation/UserInterface.h"
#include "materials/library/Thumbnails.h"
#include "materials/undo/CTask.h"

#include <QObject>

#include <memory>
#include <set>
#include <string>

namespace zelto {

class CForeman;
class CTextureDoc;
class CTreeItem;
class CTreePosition;
class EditSession;
class MaterialLibraries;
class Object;

/// What the user does to materials: to those of the open scene, or of the library that is shown in their place.
/// Everything goes through the undo history of its document, and the scene hears of what concerns it.
class MaterialEdits : public QObject {
    Q_OBJECT

public:
    /// The session's scenes must have been made with `MakeSceneMaterials`.
    explicit MaterialEdits(EditSession& session);
    /// Drops the scene's unsaved changes.
    ~MaterialEdits() override;

    EditSession& GetSession() const { return m_session; }
    UserInterface& GetUser() const;
    /// The selected object, when it takes a material.
    Object* GetTarget() const;

    /// The document that is shown.
    CTextureDoc& GetDoc() const { return m_shownLibrary ? *m_shownLibrary : GetSceneDoc(); }
    CTextureDoc& GetSceneDoc() const;
    bool IsSceneShown() const { return !m_shownLibrary; }
    /// Shows the library, which must last until another document is shown. A new scene is shown at once.
    void SelectDocument(CTextureDoc* library);
    void ShowScene() { SelectDocument(nullptr); }
    /// Those that the folder of libraries held at the first call.
    MaterialLibraries& GetLibraries();
    /// Asks about each library that has unsaved changes; false when the user wants to stay.
    bool AskToSaveLibraries();

    // These concern the shown document.

    /// The material that is or holds the current node, or null.
    const CTreeItem* GetCurrentMaterialItem() const;
    /// Its name; empty when there is none.
    std::string GetCurrentMaterial() const;
    /// Makes the material current, unless the current node lies in it.
    void SelectMaterial(const std::string& name, bool expand);
    void AddTask(std::unique_ptr<CTask> task) { AddTask(GetDoc(), std::move(task)); }
    /// For a change that is no task.
    void Change(const std::function<void(CTextureDoc&)>& change) { Step(GetDoc(), change); }
    /// These two leave a material that the scene uses: then they answer false, and the user is told why.
    bool Undo();
    bool Redo();
    /// It becomes current.
    void CreateMaterial(std::shared_ptr<CTreeItem> material, ThumbnailPicture thumbnail);
    /// A material that the scene uses stays, and the user is told why.
    void DeleteItem(const CTreePosition& position);
    /// Gives the selected object the current material, or takes its own away. A library's is copied into the scene.
    void AssignCurrentMaterial(bool clear);

    // These concern the scene's.

    /// To the selected object; an empty name takes its material away.
    void AssignMaterial(const std::string& name);
    void DeleteUnusedMaterials();
    /// Tells the viewers and the scene that anything may have changed.
    void RefreshScene();

    void Tell(const QString& text, MessageIcon icon) const;
    /// When others than the editor have written pictures.
    void NotifyThumbnailsChanged() { emit thumbnailsChanged(); }

signals:
    void historyChanged();
    void materialDeleted();
    void thumbnailsChanged();
    /// Let go of the shown document.
    void documentLeaving();
    void documentShown();

private:
    void AddTask(CTextureDoc& doc, std::unique_ptr<CTask> task);
    void Step(CTextureDoc& doc, const std::function<void(CTextureDoc&)>& step);
    bool Walk(bool (CForeman::*step)(const std::function<bool()>&));
    /// Those that objects name but the scene does not have; the atmosphere's media likewise.
    std::set<std::string> FindMissingMaterials() const;
    void AssignCopy(const CTreeItem& material);
    /// These two tell the user why not.
    bool MayDelete(const std::string& material) const;
    bool FitsTarget(bool isMesh2) const;

    EditSession& m_session;
    std::unique_ptr<MaterialLibraries> m_libraries;
    CTextureDoc* m_shownLibrary = nullptr;
    SceneThumbnails m_thumbnails;
};

} // namespace zelto
