/*
 * Keeps the links of the graph in both directions: an item owns its children through shared
 * pointers, and each child lists its parents as plain pointers, one entry for each link. Whatever
 * changes m_children must change the child's m_parents as well. Searches and visits then rely on
 * these lists and recurse along them, so they end only while there is no cycle.
 */
#include "materials/tree/CTreeItem.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace zelto {

CTreeItem::CTreeItem(std::unique_ptr<CTreeData> data)
{
    SetData(std::move(data));
}

TreeItemPtr CTreeItem::Clone() const
{
    auto copy = std::make_shared<CTreeItem>(m_data->Clone());
    for (const TreeItemPtr& child : m_children)
        copy->AddChild(child->Clone());
    return copy;
}

bool CTreeItem::Equals(const CTreeItem& other) const
{
    // The kinds are compared first because the data's Equals expects its own kind.
    return GetKind() == other.GetKind() && m_data->Equals(*other.m_data) &&
           std::ranges::equal(m_children, other.m_children, [](const auto& a, const auto& b) { return a->Equals(*b); });
}

// The new data must not be null. The old data is detached before it is handed back, so it no
// longer points to this item; only during construction is there none.
std::unique_ptr<CTreeData> CTreeItem::SetData(std::unique_ptr<CTreeData> data)
{
    if (m_data)
        m_data->m_item = nullptr;
    data->m_item = this;
    return std::exchange(m_data, std::move(data));
}

int CTreeItem::AddChild(TreeItemPtr child)
{
    InsertChild(GetChildCount(), std::move(child));
    return GetChildCount() - 1;
}

void CTreeItem::InsertChild(int index, TreeItemPtr child)
{
    // An index equal to the count is allowed and appends. Nothing here looks for cycles, so the
    // caller must not insert the item itself or one above it.
    if (index < 0 || index > GetChildCount())
        throw std::out_of_range("no such place among the children");
    child->m_parents.push_back(this);
    m_children.insert(m_children.begin() + index, std::move(child));
}

TreeItemPtr CTreeItem::RemoveChildAt(int index)
{
    // This copy keeps the child alive when the list held the last reference. A bad index throws
    // here, before anything has changed.
    TreeItemPtr child = m_children.at(index);
    child->RemoveParent(*this);
    m_children.erase(m_children.begin() + index);
    return child;
}

void CTreeItem::RemoveParent(const CTreeItem& parent)
{
    // Takes out one entry only, since a child that the same parent holds twice has two. The link
    // must exist, because erasing at the end is undefined.
    m_parents.erase(std::ranges::find(m_parents, &parent));
}

void CTreeItem::MoveChildrenTo(CTreeItem& newParent)
{
    // The list is emptied first and the loop holds the children meanwhile, so none is deleted on
    // the way, and moving to this same item works too.
    for (const TreeItemPtr& child : std::exchange(m_children, {})) {
        child->RemoveParent(*this);
        newParent.AddChild(child);
    }
}

void CTreeItem::ReleaseAll()
{
    // A child that others still hold would otherwise keep a pointer to this item after its
    // destruction.
    for (const TreeItemPtr& child : std::exchange(m_children, {}))
        child->RemoveParent(*this);
}

bool CTreeItem::IsShared() const
{
    // With a single parent the answer comes from the items above; a root has none and is not
    // shared.
    return m_parents.size() > 1 || (m_parents.size() == 1 && m_parents.front()->IsShared());
}

int CTreeItem::IndexOfChildKind(NodeKind kind) const
{
    const auto child = std::ranges::find(m_children, kind, &CTreeItem::GetKind);
    return child == m_children.end() ? -1 : int(child - m_children.begin());
}

int CTreeItem::LastIndexOfChildKind(NodeKind kind) const
{
    int index = GetChildCount() - 1;
    // Ends at -1 when no child matches, the same answer IndexOfChildKind gives.
    while (index >= 0 && m_children[index]->GetKind() != kind)
        --index;
    return index;
}

int CTreeItem::CountChildrenOfKind(NodeKind kind) const
{
    return int(std::ranges::count(m_children, kind, &CTreeItem::GetKind));
}

CTreeData* CTreeItem::FindChildDataOfKind(NodeKind kind) const
{
    const int index = IndexOfChildKind(kind);
    return index < 0 ? nullptr : &m_children[index]->GetData();
}

void CTreeItem::Accept(const std::function<void(const CTreeItem&)>& visit) const
{
    // Parents come before their children, and children in their order.
    visit(*this);
    for (const TreeItemPtr& child : m_children)
        child->Accept(visit);
}

} // namespace zelto
