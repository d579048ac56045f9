/*
 * Keeps an ordered list of owned children and passes work on them down the tree. Insertions meet
 * in InsertObject and removals in RemoveObject, and both un-evaluate the CSG objects concerned
 * while the child's parent link is in place. Copying rebuilds the children one by one, then moves
 * the face sources of an evaluated mesh over to the new ids. Counts, wires, matrices, resources
 * and the search for a missing material are gathered or handed on child by child.
 */
#include "model/objects/groups/Group.h"

#include "model/CZeltoDoc.h"
#include "model/Visitor.h"
#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"
#include "model/objects/groups/BoundingBox.h"
#include "model/objects/groups/CSG.h"
#include "model/walks/AcceptEach.h"
#include "model/walks/WalkTree.h"

#include <algorithm>

namespace zelto {

namespace {

using NewIds = std::unordered_map<int32_t, int32_t>;

// Walks both trees in step and pairs ids by position. Where the counts of members differ, the
// group itself is still paired, but nothing below it is.
void NoteNewIds(const Object& original, const Object& copy, NewIds& newIds)
{
    newIds.emplace(original.GetId(), copy.GetId());
    const Group* group = copy.AsGroup();
    // A copy may lack a member, and then nothing tells which.
    if (group && group->GetChildCount() == original.AsGroup()->GetChildCount()) {
        for (int position = 1; position <= group->GetChildCount(); ++position)
            NoteNewIds(*original.AsGroup()->GetChildAt(position), *group->GetChildAt(position), newIds);
    }
}

} // namespace

Group::Group(CZeltoDoc& document) : Group(document, ObjectType::Group) {}

Group::Group(CZeltoDoc& document, ObjectType type) : Object(document, type) {}

Group::Group(const Group& other) : Object(other), m_collapsed(other.m_collapsed)
{
    for (const auto& child : other.m_children) {
        if (std::unique_ptr<Object> copy = child->Copy())
            m_children.emplace_back(std::move(copy))->SetParent(this);
    }
    // The children are in place by now, which NoteNewIds needs, as it reads the new ids from them.
    if (!IsEvaluated())
        return;
    GetDocument().NoteEvaluated(*this);
    // Its faces name the members that they came from.
    NewIds newIds;
    NoteNewIds(other, *this, newIds);
    // If member 8 was copied as 21, a face with source 8 now gets 21. A source with no pair keeps
    // its old number.
    for (WireFace& face : GetCurrentWire().EditMesh().faces) {
        if (const auto member = newIds.find(face.source); member != newIds.end())
            face.source = member->second;
    }
}

Object* Group::GetChildAt(int position) const
{
    // Position 1 is index 0, so both 0 and one past the count give null.
    return position >= 1 && position <= GetChildCount() ? m_children[position - 1].get() : nullptr;
}

Object* Group::AddObject(std::unique_ptr<Object>&& object)
{
    return InsertObject(std::move(object), GetChildCount());
}

Object* Group::AddObjectFirst(std::unique_ptr<Object>&& object)
{
    return InsertObject(std::move(object), 0);
}

Object* Group::AddObjectAfter(std::unique_ptr<Object>&& object, const Object* child)
{
    const auto found = std::ranges::find(m_children, child, &std::unique_ptr<Object>::get);
    // After the child at index 2 the new place is 3; a child that is not found gives 0, the front.
    const int index = found == m_children.end() ? 0 : static_cast<int>(found - m_children.begin()) + 1;
    return InsertObject(std::move(object), index);
}

Object* Group::InsertObject(std::unique_ptr<Object>&& object, int index)
{
    // Tested before anything is moved, so a refused object stays with the caller. A group put
    // below itself would own itself.
    if (!object || IsWithin(*object))
        return nullptr;
    object->SetParent(this);
    // The clamp turns -1 into the front and 9 among three children into the end. The reference
    // stays good when the list grows, since only the pointers move.
    Object& child = **m_children.insert(m_children.begin() + std::clamp(index, 0, GetChildCount()), std::move(object));
    UnevaluateUsersOf(child);
    return &child;
}

std::unique_ptr<Object> Group::RemoveObject(Object& object)
{
    if (&object == this || !object.IsWithin(*this))
        return nullptr;
    Group* group = object.GetParentGroup();
    // Within this group but without a parent group, the object is a bound, so its parent gives it
    // up through SetBound.
    if (!group)
        return object.GetParent()->AsObject()->SetBound(nullptr);

    // Must come before the parent link is cut, which leads to the CSG objects around it.
    UnevaluateUsersOf(object);
    // The parent group may lie deeper than this one, so the index belongs to its list.
    const auto found = group->m_children.begin() + GetDocument().IndexOf(object);
    std::unique_ptr<Object> removed = std::move(*found);
    group->m_children.erase(found);
    removed->SetParent(nullptr);
    return removed;
}

void Group::AcceptChildren(Visitor& visitor)
{
    AcceptEach(m_children, visitor);
}

void Group::SetAllCollapsed(bool on)
{
    WalkTree(*this, [on](Object& object) {
        if (Group* group = object.AsGroup())
            group->SetCollapsed(on);
    });
}

int Group::Supports(Capability capability) const
{
    // Primitives and lights are summed over the children: two lights beside a nested group of
    // three lights answer 5, and an empty group answers 0.
    if (capability != Capability::Primitives && capability != Capability::Lights)
        return capability == Capability::CsgMember ? 0 : Object::Supports(capability);
    int sum = 0;
    for (const auto& child : m_children)
        sum += child->Supports(capability);
    return sum;
}

void Group::InitWire()
{
    for (const auto& child : m_children)
        child->InitWire();
}

void Group::OnMatrixUpdated()
{
    Object::OnMatrixUpdated();
    for (const auto& child : m_children)
        child->UpdateMatrix(GetEffectiveMatrix());
}

Object* Group::FindMissingMaterial()
{
    // A texture on the group serves its children too, so the search ends here.
    if (!GetTextureName().empty())
        return nullptr;
    for (const auto& child : m_children) {
        if (Object* missing = child->FindMissingMaterial())
            return missing;
    }
    return nullptr;
}

void Group::CollectResources(ResourceTable& resources) const
{
    Object::CollectResources(resources);
    for (const auto& child : m_children)
        child->CollectResources(resources);
}

void Group::Save(RecordWriter& out) const
{
    Object::Save(out);
    out.WriteBits(m_collapsed);
    out.Write(GetChildCount());
    for (const auto& child : m_children)
        out.WriteEntry(*child);
}

void Group::Load(RecordReader& in)
{
    Object::Load(in);
    in.ReadBits(m_collapsed);
    // Camera entries are read but dropped, so the list may end up shorter than the count in the
    // file.
    in.ReadEntries(in.ReadLong(), [this](std::unique_ptr<Object> child) {
        if (child->GetType() != ObjectType::Camera)
            AddObject(std::move(child));
    });
}

} // namespace zelto
