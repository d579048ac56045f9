#pragma once

#include "model/Object.h"

namespace zelto {

/// The union of its children, which it owns.
///
/// Every change of the list of children un-evaluates the CSG objects that it lies in. Names, matrices and colors
/// are the caller's, and so is asking `CZeltoDoc::CanJoin` first.
class Group : public Object {
public:
    explicit Group(CZeltoDoc& document);
    Group(const Group& other);

    const ObjectList& GetChildList() const { return m_children; }
    int GetChildCount() const { return static_cast<int>(m_children.size()); }
    /// The position counts from 1; null past the end.
    Object* GetChildAt(int position) const;

    // These take the object over and give it back as a pointer. They refuse null, the group itself and its
    // ancestors: then the answer is null and the caller keeps the object.
    Object* AddObject(std::unique_ptr<Object>&& object);
    /// The index counts from 0; at the end when it is past it.
    Object* InsertObject(std::unique_ptr<Object>&& object, int index);
    /// Takes a member or bound out, at any depth. Null when it is not there.
    std::unique_ptr<Object> RemoveObject(Object& object);

    /// Hands the visitor to each child in order. It may delete the one it is given.
    void AcceptChildren(Visitor& visitor);

    /// An evaluated group is drawn by its own wire in place of its children.
    bool IsEvaluated() const { return !GetCurrentWire().IsEmpty(); }

    bool IsCollapsed() const { return m_collapsed; }
    void SetCollapsed(bool on) { m_collapsed = on; }
    /// This group and all below it.
    void ExpandAll() { SetAllCollapsed(false); }
    void CollapseAll() { SetAllCollapsed(true); }

    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;
    int Supports(Capability capability) const override;
    /// The children's wires; the own one stays.
    void InitWire() override;
    Object* FindMissingMaterial() override;
    void CollectResources(ResourceTable& resources) const override;
    void Save(RecordWriter& out) const override;
    void Load(RecordReader& in) override;

    // ---- Called by no program so far.

    // Both refuse what `AddObject` does.
    Object* AddObjectFirst(std::unique_ptr<Object>&& object);
    /// At the front when `child` is null or no child.
    Object* AddObjectAfter(std::unique_ptr<Object>&& object, const Object* child);

protected:
    Group(CZeltoDoc& document, ObjectType type);

private:
    void OnMatrixUpdated() override;
    void SetAllCollapsed(bool on);

    ObjectList m_children;
    bool m_collapsed = false;
};

} // namespace zelto
