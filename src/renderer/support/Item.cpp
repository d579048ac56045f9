/*
 * Keeps the links to an Item in a doubly linked chain, so that its destructor can null them all.
 */
#include "renderer/support/Item.h"

namespace vextral {

LinkNode& LinkNode::operator=(const LinkNode& other)
{
    Attach(other.m_target);
    return *this;
}

void LinkNode::Attach(Item* target)
{
    if (m_target) {
        (m_previous ? m_previous->m_next : m_target->m_links) = m_next;
        if (m_next)
            m_next->m_previous = m_previous;
    }
    m_target = target;
    m_previous = nullptr;
    m_next = target ? target->m_links : nullptr;
    if (m_next)
        m_next->m_previous = this;
    if (target)
        target->m_links = this;
}

Item::~Item()
{
    // Detaching the head moves m_links on to the next link, which ends the loop.
    while (m_links)
        m_links->Attach(nullptr);
}

} // namespace vextral
