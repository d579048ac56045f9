#pragma once

#include "materials/tree/CTreeItem.h"
#include "materials/tree/CTreePosition.h"

#include <array>
#include <optional>

namespace zelto {

class CTreeFabrik;
class CTreeViewer;

/// The items below one root, the current position among them, and the viewers that hear of every change.
/// Positions that are handed in must address an item; one that does not throws `std::out_of_range`.
class CTreeModel {
public:
    static constexpr int kMaxViewers = 20;

    explicit CTreeModel(TreeItemPtr root) : m_root(std::move(root)) {}
    CTreeModel(const CTreeModel&) = delete;
    CTreeModel& operator=(const CTreeModel&) = delete;
    virtual ~CTreeModel() { RemoveAllViewers(); }

    CTreeItem& GetRoot() const { return *m_root; }
    bool IsEmpty() const { return m_root->GetChildCount() == 0; }

    /// False when all places are taken.
    bool AddViewer(CTreeViewer& viewer);
    void RemoveViewer(CTreeViewer& viewer);
    void RemoveAllViewers();
    bool HasViewer(const CTreeViewer& viewer) const;

    CTreeItem& GetItemAt(const CTreePosition& position) const;
    CTreeItem& GetParentItemAt(const CTreePosition& position) const;
    /// The first occurrence, parents before children.
    std::optional<CTreePosition> FindPositionOf(const CTreeItem& item) const;
    std::optional<CTreePosition> FindPosition(const std::function<bool(const CTreeItem&)>& matches) const;
    std::vector<CTreePosition> GetAllPositionsOf(const CTreeItem& item) const;
    /// From `start` (null: the root) downwards; a shared item once for each path.
    std::vector<const CTreeItem*> CollectItemsOfKind(NodeKind kind, const CTreeItem* start = nullptr) const;

    /// An index of `kLast` in `position` is replaced by the real one.
    void InsertItem(CTreePosition& position, TreeItemPtr item);
    void AddTopItem(TreeItemPtr item);
    /// The next sibling, else the one before, else the parent becomes current.
    TreeItemPtr RemoveItem(CTreePosition position);
    /// Returns what was there.
    std::unique_ptr<CTreeData> ReplaceData(const CTreePosition& position, std::unique_ptr<CTreeData> data);
    /// For data that gets other values where it is.
    void ChangeData(const CTreePosition& position, const std::function<void(CTreeData&)>& change);
    /// Moves an item below another, to `index` or with `kLast` to where its new parent wants it, and makes it
    /// current. Data in `swapData` changes places with the item's own.
    CTreePosition MoveItem(const CTreePosition& from, CTreePosition toParent, std::unique_ptr<CTreeData>& swapData,
                           int index);
    void Clear();

    bool HasCurrentPosition() const { return m_current.has_value(); }
    std::optional<CTreePosition> GetCurrentPosition() const { return m_current; }
    CTreeItem* GetCurrentItem() const { return m_current ? &GetItemAt(*m_current) : nullptr; }
    void SetCurrentPosition(CTreePosition position);
    void ClearCurrentPosition();

    /// These three only speak to the viewers.
    void Expand(const CTreePosition& position);
    void Collapse(const CTreePosition& position);
    void Refresh();

    /// The stream's version must be 60 or more.
    bool Save(Stream& stream) const;
    /// Adds the stored items behind the present ones, or none when the record is damaged. No viewer is told.
    virtual bool Load(Stream& stream, const CTreeFabrik& factory);
    virtual int GetVersion() const { return -1; }

    // ---- Called by no program so far.

    /// Returns what was there.
    TreeItemPtr ReplaceItem(const CTreePosition& position, TreeItemPtr item);

protected:
    void ForgetCurrentPosition() { m_current.reset(); }

private:
    int ResolveIndex(const CTreePosition& position) const;
    void Notify(const std::function<void(CTreeViewer&)>& tell);

    TreeItemPtr m_root;
    std::array<CTreeViewer*, kMaxViewers> m_viewers{};
    std::optional<CTreePosition> m_current;
};

} // namespace zelto
