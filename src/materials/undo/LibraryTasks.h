#pragma once

// The tasks of the library manager. They take the thumbnails along, and no trouble with those makes them fail.

#include "materials/CTextureModel.h"
#include "materials/library/Thumbnails.h"
#include "materials/undo/ModelTasks.h"

namespace zelto {

/// What these tasks need of the manager, and through it of the editor.
class LibraryTaskHost {
public:
    virtual ~LibraryTaskHost() = default;

    virtual UserInterface& GetUser() = 0;
    /// After every `Do` and `Undo`.
    virtual void OnModelChanged(const CTextureModel& model) = 0;

    // The history of the scene's materials. Nobody else may work on it while the manager's own history lasts.
    virtual void AddSceneTask(std::unique_ptr<CTask> task) = 0;
    /// False when the scene refuses it, and nothing has changed.
    virtual bool UndoSceneTask() = 0;
    virtual void RedoSceneTask() = 0;
    /// For the insertion of a new material, which brings what `read` answers when it is inserted first.
    virtual InsertFlags WithSceneThumbnail(ThumbnailReader read) = 0;
    /// The task that gives a material of the scene a node of another name, and lets objects and thumbnail follow.
    virtual std::unique_ptr<CTask> MakeRenameTask(const CTreePosition& position, std::unique_ptr<CTreeData> node) = 0;
};

/// What one pane of the manager shows.
struct PaneMaterials {
    CTextureModel& model;
    ThumbnailFolder thumbnails;
    /// Then its changes are steps of the scene's history as well.
    bool isScene = false;
};

/// A task that changes one pane.
class LibraryTask : public CTask {
public:
    bool Do() final;
    bool Undo() final;
    /// Only of one that the scene has refused.
    bool TakeUndoBack() final { return true; }
    std::string GetName() const final { return m_name; }
    bool UsesModel(const CTreeModel& model) const final { return &model == &m_pane.model; }

protected:
    LibraryTask(LibraryTaskHost& host, PaneMaterials pane, std::string name);

    virtual void Apply() = 0;
    virtual void Revert() = 0;
    /// The first time `make` gives the step; later it is redone.
    void DoInScene(const std::function<std::unique_ptr<CTask>()>& make);

    LibraryTaskHost& m_host;
    const PaneMaterials m_pane;

private:
    std::string m_name;
    bool m_handedToScene = false;
};

/// Deletes top-level items of a library; not for the scene's materials.
class CTaskLibDelete final : public LibraryTask {
public:
    CTaskLibDelete(LibraryTaskHost& host, PaneMaterials pane, std::vector<int> indexes, std::string name);

    TaskType GetType() const override { return TaskType::LibDelete; }

private:
    struct Removed {
        int index;
        TreeItemPtr item;
        ThumbnailPicture thumbnail;
    };

    void Apply() override;
    void Revert() override;

    std::vector<int> m_indexes; // from the largest down
    std::vector<Removed> m_removed;
};

/// Appends copies of top-level items to the other pane, under free names. They are made when the task is.
class CTaskLibCopy final : public LibraryTask {
public:
    CTaskLibCopy(LibraryTaskHost& host, const PaneMaterials& source, PaneMaterials target,
                 const std::vector<int>& indexes, std::string name);

    TaskType GetType() const override { return TaskType::LibCopy; }

private:
    struct Copy {
        TreeItemPtr item;
        ThumbnailReader read; ///< The pictures of a whole library would take much memory at once.
        ThumbnailPicture thumbnail = {};
    };

    void Apply() override;
    void Revert() override;
    void ExchangeThumbnail(Copy& copy);
    /// Hands the copies over.
    std::unique_ptr<CTask> MakeSceneTask();

    std::vector<Copy> m_copies;
};

/// Renames the material at a position.
class CTaskLibProperties final : public LibraryTask {
public:
    CTaskLibProperties(LibraryTaskHost& host, PaneMaterials pane, CTreePosition position, std::string newName,
                       std::string name);

    TaskType GetType() const override { return TaskType::LibProperties; }

private:
    void Apply() override;
    void Revert() override;
    std::unique_ptr<CTreeData> CloneNode(const std::string& name) const;
    void RenameInLibrary(const std::string& from, const std::string& to);
    std::unique_ptr<CTask> MakeSceneTask() const;

    CTreePosition m_position;
    std::string m_oldName;
    std::string m_newName;
};

} // namespace zelto
