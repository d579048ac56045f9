#pragma once

#include "materials/tree/CTreeData.h"

#include <functional>
#include <vector>

namespace zelto {

class CTreeItem;
using TreeItemPtr = std::shared_ptr<CTreeItem>;

/// A node of a graph without cycles. An item may be the child of several parents, which own it together.
class CTreeItem : public std::enable_shared_from_this<CTreeItem> {
public:
    explicit CTreeItem(std::unique_ptr<CTreeData> data);
    CTreeItem(const CTreeItem&) = delete;
    CTreeItem& operator=(const CTreeItem&) = delete;
    ~CTreeItem() { ReleaseAll(); }

    /// A deep copy in which nothing is shared.
    TreeItemPtr Clone() const;
    /// Same kinds and values in the same shape.
    bool Equals(const CTreeItem& other) const;

    CTreeData& GetData() const { return *m_data; }
    NodeKind GetKind() const { return m_data->GetKind(); }
    /// Returns the data that the item held.
    std::unique_ptr<CTreeData> SetData(std::unique_ptr<CTreeData> data);

    const std::vector<TreeItemPtr>& GetChildren() const { return m_children; }
    int GetChildCount() const { return int(m_children.size()); }
    CTreeItem& GetChild(int index) const { return *m_children.at(index); }
    /// Returns the child's index.
    int AddChild(TreeItemPtr child);
    void InsertChild(int index, TreeItemPtr child);
    TreeItemPtr RemoveChildAt(int index);
    void MoveChildrenTo(CTreeItem& newParent);
    /// Lets go of all children; those that nobody else holds are deleted.
    void ReleaseAll();

    int GetParentCount() const { return int(m_parents.size()); }
    CTreeItem& GetParent(int index) const { return *m_parents.at(index); }
    /// This item or one above it has several parents.
    bool IsShared() const;

    /// -1 when there is no such child.
    int IndexOfChildKind(NodeKind kind) const;
    int CountChildrenOfKind(NodeKind kind) const;
    bool HasChildOfKind(NodeKind kind) const { return IndexOfChildKind(kind) >= 0; }
    CTreeData* FindChildDataOfKind(NodeKind kind) const;

    /// Visits this item and then everything below it; a shared item once for each path.
    void Accept(const std::function<void(const CTreeItem&)>& visit) const;

    // ---- Called by no program so far.

    int LastIndexOfChildKind(NodeKind kind) const;

private:
    void RemoveParent(const CTreeItem& parent);

    std::unique_ptr<CTreeData> m_data;
    std::vector<CTreeItem*> m_parents;
    std::vector<TreeItemPtr> m_children;
};

} // namespace zelto
