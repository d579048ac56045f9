#include "editing/ChangeQueue.h"

#include <utility>

namespace zelto {

ChangeQueue::ChangeQueue(Receiver receiver) : m_receiver(std::move(receiver)) {}

void ChangeQueue::Post(BaseObject* object, Changes changes)
{
    // The address may be that of an object that has been destroyed.
    if (Entry*& waiting = m_waiting[object]; waiting && waiting->object.Get() == object)
        waiting->changes |= changes;
    else
        waiting = &m_entries.emplace_back(Entry{object, ObjectHandle(object), changes});

    if (std::exchange(m_flushPending, true))
        return;
    QMetaObject::invokeMethod(
        &m_context,
        [this] {
            m_flushPending = false;
            Flush();
        },
        Qt::QueuedConnection);
}

void ChangeQueue::Flush()
{
    // One by one, since a receiver may edit, flush or close the scene.
    while (!m_entries.empty()) {
        const Entry entry = m_entries.front();
        m_waiting.erase(entry.address);
        m_entries.pop_front();
        m_receiver(entry.object.Get(), entry.changes);
    }
}

void ChangeQueue::Clear()
{
    m_waiting.clear();
    m_entries.clear();
}

} // namespace zelto
