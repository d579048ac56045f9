/*
 * Carries out the library manager's delete, copy and rename as undoable steps on one pane. `Do`
 * runs the task's `Apply` and then reports the change. In a library pane the model and the
 * thumbnail folder are edited directly, and `Revert` takes that back. Copy and rename in the scene
 * pane instead hand one task to the scene's history; from then on `Undo` and a repeated `Do` only
 * drive that history, and `Revert` is no longer called.
 */
#include "materials/undo/LibraryTasks.h"

#include "materials/CTexFabrik.h"
#include "materials/undo/CTaskGroup.h"
#include "materials/undo/ModelTasks.h"

#include <algorithm>
#include <ranges>
#include <utility>

namespace zelto {

LibraryTask::LibraryTask(LibraryTaskHost& host, PaneMaterials pane, std::string name)
    : m_host(host), m_pane(std::move(pane)), m_name(std::move(name))
{
}

bool LibraryTask::Do()
{
    Apply();
    m_host.OnModelChanged(m_pane.model);
    return true;
}

bool LibraryTask::Undo()
{
    // A step that went to the scene is undone by the scene's own history. Reverting here as well
    // would change the model twice.
    if (!m_handedToScene)
        Revert();
    const bool succeeded = !m_handedToScene || m_host.UndoSceneTask();
    m_host.OnModelChanged(m_pane.model);
    return succeeded;
}

void LibraryTask::DoInScene(const std::function<std::unique_ptr<CTask>()>& make)
{
    // `exchange` answers the old flag: the first `Do` sees false and adds a new task, a redo sees
    // true and repeats the task already in the scene's history.
    if (std::exchange(m_handedToScene, true))
        m_host.RedoSceneTask();
    else
        m_host.AddSceneTask(make());
}

CTaskLibDelete::CTaskLibDelete(LibraryTaskHost& host, PaneMaterials pane, std::vector<int> indexes, std::string name)
    : LibraryTask(host, std::move(pane), std::move(name)), m_indexes(std::move(indexes))
{
    // Removal from the largest index down leaves the smaller ones valid: 1, 4, 2 becomes 4, 2, 1,
    // and taking out 4 moves neither 2 nor 1. An index may occur only once, or its second turn
    // would hit the next item.
    std::ranges::sort(m_indexes, std::greater());
}

void CTaskLibDelete::Apply()
{
    for (const int index : m_indexes) {
        const TreeItemPtr item = m_pane.model.RemoveItem(CTreePosition(index));
        m_removed.push_back({index, item, m_pane.thumbnails.SetAside(GetItemNode(*item).GetName(), m_host.GetUser())});
    }
}

void CTaskLibDelete::Revert()
{
    // Works from the back, so the smallest index returns first and each item finds its old place:
    // 1, then 2, then 4. The list ends empty, ready for a redo to fill.
    for (; !m_removed.empty(); m_removed.pop_back()) {
        const auto& [index, item, thumbnail] = m_removed.back();
        CTreePosition position(index);
        m_pane.model.InsertItem(position, item);
        m_pane.thumbnails.PutBack(GetItemNode(*item).GetName(), thumbnail, m_host.GetUser());
    }
}

CTaskLibCopy::CTaskLibCopy(LibraryTaskHost& host, const PaneMaterials& source, PaneMaterials target,
                           const std::vector<int>& indexes, std::string name)
    : LibraryTask(host, std::move(target), std::move(name))
{
    CTreeItem arriving(CTexFabrik::CreateNode(NodeKind::Root));
    for (const int index : indexes) {
        const TreeItemPtr copy = source.model.GetRoot().GetChild(index).Clone();
        // The reader is fetched while the copy still bears the source's name. After the renaming
        // below, the source folder could not be asked by it.
        m_copies.push_back({copy, source.thumbnails.ReaderOf(GetItemNode(*copy).GetName())});
        arriving.AddChild(copy);
    }
    // The temporary root shares its items with `m_copies`, so new names given here are those that
    // `Apply` later uses.
    m_pane.model.RenameClashingNames(arriving);
}

void CTaskLibCopy::Apply()
{
    if (m_pane.isScene)
        return DoInScene([this] { return MakeSceneTask(); });
    for (Copy& copy : m_copies) {
        // The picture is read at the first `Do` only. The reader is then null, and a redo works
        // with what the last exchange left in `thumbnail`.
        if (copy.read)
            copy.thumbnail = std::exchange(copy.read, nullptr)();
        ExchangeThumbnail(copy);
        m_pane.model.AddTopItem(copy.item);
    }
}

void CTaskLibCopy::Revert()
{
    // The last copy added leaves first, so that the item removed is the one whose picture is
    // exchanged. The same exchange serves both directions.
    for (Copy& copy : m_copies | std::views::reverse) {
        m_pane.model.RemoveItem(CTreePosition());
        ExchangeThumbnail(copy);
    }
}

void CTaskLibCopy::ExchangeThumbnail(Copy& copy)
{
    m_pane.thumbnails.Exchange(GetItemNode(*copy.item).GetName(), copy.thumbnail, m_host.GetUser());
}

std::unique_ptr<CTask> CTaskLibCopy::MakeSceneTask()
{
    auto group = std::make_unique<CTaskGroup>("Copy Texture(s)");
    // Empties `m_copies`: the insertion tasks take over items and readers, and a redo goes through
    // the scene's history without needing them here.
    for (Copy& copy : std::exchange(m_copies, {}))
        group->AddTask(std::make_unique<CTaskInsertItem>(m_pane.model, CTreePosition(), std::move(copy.item),
                                                         "Copy Material From Lib",
                                                         m_host.WithSceneThumbnail(std::move(copy.read))));
    return group;
}

// The old name is read through `m_pane` and `m_position`, which are initialized before it; the
// parameters have been moved from by then.
CTaskLibProperties::CTaskLibProperties(LibraryTaskHost& host, PaneMaterials pane, CTreePosition position,
                                       std::string newName, std::string name)
    : LibraryTask(host, std::move(pane), std::move(name)), m_position(std::move(position)),
      m_oldName(GetItemNode(m_pane.model.GetItemAt(m_position)).GetName()), m_newName(std::move(newName))
{
}

void CTaskLibProperties::Apply()
{
    if (m_pane.isScene)
        DoInScene([this] { return MakeSceneTask(); });
    else
        RenameInLibrary(m_oldName, m_newName);
}

void CTaskLibProperties::Revert()
{
    RenameInLibrary(m_newName, m_oldName);
}

std::unique_ptr<CTreeData> CTaskLibProperties::CloneNode(const std::string& name) const
{
    // Cloned afresh for each rename, so the node keeps its present data and differs only in its
    // name. The cast requires the position to hold a `CTexData`.
    std::unique_ptr<CTreeData> node = m_pane.model.GetItemAt(m_position).GetData().Clone();
    static_cast<CTexData&>(*node).SetName(name);
    return node;
}

void CTaskLibProperties::RenameInLibrary(const std::string& from, const std::string& to)
{
    m_pane.model.ReplaceData(m_position, CloneNode(to));
    m_pane.thumbnails.Rename(from, to, m_host.GetUser());
}

std::unique_ptr<CTask> CTaskLibProperties::MakeSceneTask() const
{
    auto group = std::make_unique<CTaskGroup>("Texture properties");
    group->AddTask(m_host.MakeRenameTask(m_position, CloneNode(m_newName)));
    return group;
}

} // namespace zelto
