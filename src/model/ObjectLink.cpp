#include "model/ObjectLink.h"

#include "model/Object.h"

namespace zelto {

ObjectLink::ObjectLink(Object* target, std::function<void()> onCleared) : m_onCleared(std::move(onCleared))
{
    Set(target);
}

ObjectLink::ObjectLink(const ObjectLink& other)
{
    Set(other.m_target);
}

ObjectLink& ObjectLink::operator=(const ObjectLink& other)
{
    Set(other.m_target);
    return *this;
}

ObjectLink::~ObjectLink()
{
    Set(nullptr);
}

void ObjectLink::Set(Object* target)
{
    if (m_target) {
        (m_previous ? m_previous->m_next : m_target->m_firstLink) = m_next;
        if (m_next)
            m_next->m_previous = m_previous;
    }
    m_target = target;
    m_previous = nullptr;
    m_next = target ? target->m_firstLink : nullptr;
    if (m_next)
        m_next->m_previous = this;
    if (target)
        target->m_firstLink = this;
}

void ObjectLink::TargetDestroyed()
{
    Set(nullptr);
    if (m_onCleared)
        m_onCleared();
}

} // namespace zelto
