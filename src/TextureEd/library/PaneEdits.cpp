#include "TextureEd/library/PaneEdits.h"

#include "TextureEd/MaterialEdits.h"
#include "TextureEd/NodeEdits.h"
#include "TextureEd/dialogs/CDlgTextureChangeName.h"
#include "TextureEd/library/LibraryPane.h"
#include "editing/EditSession.h"
#include "materials/CTextureDoc.h"
#include "materials/undo/CTaskGroup.h"

#include <fmt/format.h>

namespace zelto {

PaneEdits::PaneEdits(MaterialEdits& edits, LibraryPane& left, LibraryPane& right)
    : m_edits(edits), m_panes{&left, &right}
{
}

void PaneEdits::Copy(LibraryPane& source)
{
    const std::vector<int> indexes = source.CollectSelectedListMaterials();
    if (!indexes.empty() && GetOther(source).GetDoc())
        AddTask(MakeCopyTask(source, indexes));
}

void PaneEdits::Move(LibraryPane& source)
{
    const std::vector<int> indexes = source.CollectSelectedListMaterials();
    if (indexes.empty())
        return;
    auto group = std::make_unique<CTaskGroup>(NameTransfer("move", source));
    group->AddTask(MakeCopyTask(source, indexes));
    group->AddTask(MakeDeleteTask(source, indexes));
    AddTask(std::move(group));
}

void PaneEdits::Delete(LibraryPane& pane)
{
    if (const std::vector<int> indexes = pane.CollectSelectedListMaterials(); !indexes.empty())
        AddTask(MakeDeleteTask(pane, indexes));
}

void PaneEdits::RenameMaterial(LibraryPane& pane)
{
    const std::vector<int> indexes = pane.CollectSelectedListMaterials();
    if (indexes.size() > 1)
        return m_edits.Tell(tr("Please select a single texture only"), MessageIcon::Warning);
    if (indexes.empty())
        return;

    const PaneMaterials materials = pane.GetMaterials();
    const CTreePosition position(indexes.front());
    CDlgTextureChangeName dialog(materials.model, materials.model.GetItemAt(position),
                                 m_edits.GetSession().GetDocument(), pane.window());
    dialog.LockMesh2();
    if (dialog.exec() != QDialog::Accepted)
        return;
    AddTask(std::make_unique<CTaskLibProperties>(*this, materials, position, dialog.GetName(),
                                                 "change material properties"));
}

std::unique_ptr<CTask> PaneEdits::MakeCopyTask(LibraryPane& source, const std::vector<int>& indexes)
{
    return std::make_unique<CTaskLibCopy>(*this, source.GetMaterials(), GetOther(source).GetMaterials(), indexes,
                                          NameTransfer("copy", source));
}

std::unique_ptr<CTask> PaneEdits::MakeDeleteTask(LibraryPane& pane, const std::vector<int>& indexes)
{
    return std::make_unique<CTaskLibDelete>(*this, pane.GetMaterials(), indexes,
                                            fmt::format("delete texture(s) from {} pane", pane.GetSideName()));
}

std::string PaneEdits::NameTransfer(std::string_view verb, const LibraryPane& source) const
{
    return fmt::format("{} texture(s) from {} to {} pane", verb, source.GetSideName(), GetOther(source).GetSideName());
}

void PaneEdits::AddTask(std::unique_ptr<CTask> task)
{
    if (m_history.IsSavedStateAhead())
        RememberChanges();
    m_history.AddTask(std::move(task));
    emit historyChanged();
}

void PaneEdits::Undo()
{
    m_undoIsRefused = false;
    m_history.Undo([this] { return !m_undoIsRefused; });
    emit historyChanged();
}

void PaneEdits::Redo()
{
    m_history.Redo();
    emit historyChanged();
}

bool PaneEdits::IsModified(const LibraryPane& pane) const
{
    return pane.IsLibrary() && (pane.GetDoc()->IsModified() || m_history.IsModelModified(pane.GetDoc()->GetModel()));
}

void PaneEdits::RememberChanges()
{
    for (LibraryPane* pane : m_panes)
        if (IsModified(*pane))
            pane->GetDoc()->GetForeman().SetModified();
    m_history.SetSaved();
}

void PaneEdits::SetSaved(LibraryPane& pane)
{
    RememberChanges();
    pane.SetSaved();
}

void PaneEdits::ClearHistory()
{
    RememberChanges();
    m_history.Reset();
    emit historyChanged();
}

UserInterface& PaneEdits::GetUser()
{
    return m_edits.GetUser();
}

void PaneEdits::OnModelChanged(const CTextureModel& model)
{
    for (LibraryPane* pane : m_panes)
        if (pane->GetDoc() && &pane->GetDoc()->GetModel() == &model)
            pane->Refresh();
}

void PaneEdits::AddSceneTask(std::unique_ptr<CTask> task)
{
    m_edits.AddTask(std::move(task));
}

bool PaneEdits::UndoSceneTask()
{
    m_undoIsRefused = !m_edits.Undo();
    return !m_undoIsRefused;
}

void PaneEdits::RedoSceneTask()
{
    m_edits.Redo();
}

InsertFlags PaneEdits::WithSceneThumbnail(ThumbnailReader read)
{
    return m_edits.GetSceneDoc().GetPictures().Bring(std::move(read), GetUser());
}

std::unique_ptr<CTask> PaneEdits::MakeRenameTask(const CTreePosition& position, std::unique_ptr<CTreeData> node)
{
    return NodeEdits(m_edits).MakeRenameTask(position, std::move(node));
}

} // namespace zelto
