#pragma once

#include "materials/undo/CForeman.h"
#include "materials/undo/LibraryTasks.h"

#include <QObject>

#include <array>

namespace zelto {

class LibraryPane;
class MaterialEdits;

/// What the user does to the materials selected in the manager's two panes, and the one history of it all.
/// The editor must show the scene's materials for as long as this lasts.
class PaneEdits : public QObject, public LibraryTaskHost {
    Q_OBJECT

public:
    PaneEdits(MaterialEdits& edits, LibraryPane& left, LibraryPane& right);

    LibraryPane& GetOther(const LibraryPane& pane) const { return *m_panes[&pane == m_panes[0]]; }

    /// These two go to the other pane.
    void Copy(LibraryPane& source);
    void Move(LibraryPane& source);
    void Delete(LibraryPane& pane);
    void RenameMaterial(LibraryPane& pane);

    const CForeman& GetHistory() const { return m_history; }
    void Undo();
    void Redo();

    /// Never true of the scene's materials, which are saved with the scene.
    bool IsModified(const LibraryPane& pane) const;
    /// Neither of these two makes it forget the changes of a pane that is not saved.
    void SetSaved(LibraryPane& pane);
    void ClearHistory();

signals:
    void historyChanged();

private:
    std::unique_ptr<CTask> MakeCopyTask(LibraryPane& source, const std::vector<int>& indexes);
    std::unique_ptr<CTask> MakeDeleteTask(LibraryPane& pane, const std::vector<int>& indexes);
    std::string NameTransfer(std::string_view verb, const LibraryPane& source) const;
    void AddTask(std::unique_ptr<CTask> task);
    /// Marks the modified libraries themselves, so that the history can count anew from here.
    void RememberChanges();

    UserInterface& GetUser() override;
    void OnModelChanged(const CTextureModel& model) override;
    void AddSceneTask(std::unique_ptr<CTask> task) override;
    bool UndoSceneTask() override;
    void RedoSceneTask() override;
    InsertFlags WithSceneThumbnail(ThumbnailReader read) override;
    std::unique_ptr<CTask> MakeRenameTask(const CTreePosition& position, std::unique_ptr<CTreeData> node) override;

    MaterialEdits& m_edits;
    std::array<LibraryPane*, 2> m_panes;
    CForeman m_history;
    bool m_undoIsRefused = false; ///< The last one, by the scene.
};

} // namespace zelto
