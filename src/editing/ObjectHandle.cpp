/*
 * Remembers a material link or coordinate system through the object that owns it, and looks it up
 * again on each Get, so a part that has gone yields null and not a stale pointer.
 */
#include "editing/ObjectHandle.h"

#include "model/Object.h"
#include "model/objects/Coordinates.h"
#include "model/objects/TextureLink.h"

namespace zelto {

ObjectHandle::ObjectHandle(BaseObject* object)
{
    if (!object)
        return;
    if (object->AsObject()) {
        m_owner.Set(object->AsObject());
        return;
    }
    m_owner.Set(object->GetParent()->AsObject());
    m_part = object->GetType() == ObjectType::TextureLink ? Part::TextureLink : Part::Coordinates;
    if (m_part == Part::TextureLink)
        m_link = static_cast<const TextureLink*>(object)->GetIdentity();
}

BaseObject* ObjectHandle::Get() const
{
    if (!m_owner || m_part == Part::Itself)
        return m_owner.Get();
    if (m_part == Part::Coordinates)
        return m_owner->GetCoordinates();
    TextureLink* link = m_owner->GetTextureLink();
    // A link that replaced the remembered one has another identity and does not count.
    return link && link->GetIdentity() == m_link.lock() ? link : nullptr;
}

} // namespace zelto
