#pragma once

#include "foundation/UserInterface.h"
#include "materials/undo/CTask.h"

#include <QObject>

#include <memory>

namespace zelto {

class CForeman;
class CTextureDoc;
class CTreeItem;
class CTreePosition;
class EditSession;
class Object;

/// What the user does to materials: to those of the open scene, or of the library that is shown in their place.
/// Everything goes through the undo history of its document, and the scene hears of what concerns it.
class MaterialEdits : public QObject {
    Q_OBJECT

public:
    /// The session's scenes must have been made with `MakeSceneMaterials`.
    explicit MaterialEdits(EditSession& session);

    EditSession& GetSession() const { return m_session; }
    /// The selected object, when it takes a material.
    Object* GetTarget() const;

    /// The document that is shown.
    CTextureDoc& GetDoc() const { return m_shownLibrary ? *m_shownLibrary : GetSceneDoc(); }
    CTextureDoc& GetSceneDoc() const;
    bool IsSceneShown() const { return !m_shownLibrary; }
    /// Shows the library, which must last until another document is shown. A new scene is shown at once.
    void SelectDocument(CTextureDoc* library);
    void ShowScene() { SelectDocument(nullptr); }

    // These concern the shown document.

    /// The material that is or holds the current node, or null.
    const CTreeItem* GetCurrentMaterialItem() const;
    /// Its name; empty when there is none.
    std::string GetCurrentMaterial() const;
    /// Makes the material current, unless the current node lies in it.
    void SelectMaterial(const std::string& name);
    void AddTask(std::unique_ptr<CTask> task) { AddTask(GetDoc(), std::move(task)); }
    void Undo();
    void Redo();
    /// A white material with a standard texture, which becomes current.
    void CreateMaterial(const std::string& name);
    /// A material that the scene uses stays, and the user is told why.
    void DeleteItem(const CTreePosition& position);
    /// Gives the selected object the current material, or takes its own away. A library's is copied into the scene.
    void AssignCurrentMaterial(bool clear);

    // These concern the scene's.

    /// To the selected object; an empty name takes its material away.
    void AssignMaterial(const std::string& name);
    void DeleteUnusedMaterials();

    void Tell(const QString& text, MessageIcon icon) const;

signals:
    void historyChanged();
    /// Let go of the shown document.
    void documentLeaving();
    void documentShown();

private:
    void AddTask(CTextureDoc& doc, std::unique_ptr<CTask> task);
    void Step(CTextureDoc& doc, const std::function<void(CForeman&)>& step);
    void AssignCopy(std::shared_ptr<CTreeItem> copy);
    /// These two tell the user why not.
    bool MayDelete(const std::string& material) const;
    bool FitsTarget(bool isMesh2) const;

    EditSession& m_session;
    CTextureDoc* m_shownLibrary = nullptr;
};

} // namespace zelto
