/*
 * Links to a target object and keeps that target's count of references right. Changes of the
 * target go through Link, which detaches from the old one and attaches to the new one only if the
 * reference was attached before. The destructor gives the count back.
 */
#include "model/objects/groups/ObjectRef.h"

#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"
#include "model/walks/WalkTree.h"

#include <utility>

namespace zelto {

namespace {

constexpr int kNoInheritVersion = 62;

} // namespace

ObjectRef::ObjectRef(CZeltoDoc& document, Object* target) : Object(document, ObjectType::ObjectRef)
{
    if (target && target->Supports(Capability::Referable))
        Link(target);
}

ObjectRef::ObjectRef(const ObjectRef& other) : Object(other), m_noInherit(other.m_noInherit)
{
    // m_attached starts as true here, so a copy counts in the target even when the original is
    // detached.
    Link(other.GetTarget());
}

ObjectRef::~ObjectRef()
{
    Detach();
}

bool ObjectRef::SetTarget(Object* target)
{
    if (target && (!target->Supports(Capability::Referable) || Shows(*target, *this)))
        return false;
    Link(target);
    return true;
}

void ObjectRef::Link(Object* target)
{
    const bool attached = m_attached;
    Detach();
    m_target.Set(target);
    if (attached)
        Attach();
}

Matrix4 ObjectRef::PlaceTarget(const Matrix4& placement) const
{
    // Without a target, or with m_noInherit, the placement comes back unchanged.
    return m_target && !m_noInherit ? m_target->GetLocalMatrix() * placement : placement;
}

void ObjectRef::Attach()
{
    // The flag is set even without a target, so that one linked later is counted.
    if (!std::exchange(m_attached, true) && m_target)
        ++m_target->m_refCount;
}

void ObjectRef::Detach()
{
    if (std::exchange(m_attached, false) && m_target)
        --m_target->m_refCount;
}

int ObjectRef::Supports(Capability capability) const
{
    // Counts the target's lights: one that has three adds three.
    if (capability == Capability::Lights)
        return m_target ? m_target->Supports(capability) : 0;
    return Object::Supports(capability);
}

Object* ObjectRef::FindMissingMaterial()
{
    return m_target && m_target->FindMissingMaterial() ? Object::FindMissingMaterial() : nullptr;
}

void ObjectRef::Save(RecordWriter& out) const
{
    Object::Save(out);
    out.Write(out.IdOf(GetTarget()));
    out.WriteBits(m_noInherit);
}

void ObjectRef::Load(RecordReader& in)
{
    Object::Load(in);
    // Save writes the id before the flag, so it is read first.
    in.NoteLink(*this, in.ReadLong(), [this](Object* target) {
        if (target && target->Supports(Capability::Referable))
            Link(target);
    });
    if (in.GetVersion() >= kNoInheritVersion)
        in.ReadBits(m_noInherit);
}

} // namespace zelto
