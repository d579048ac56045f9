#include "editing/ChangeQueue.h"

#include <algorithm>
#include <utility>

namespace zelto {

ChangeQueue::ChangeQueue(Receiver receiver) : m_receiver(std::move(receiver)) {}

void ChangeQueue::Post(BaseObject* object, Changes changes)
{
    const auto waiting = std::ranges::find(m_entries, object, [](const Entry& entry) { return entry.object.Get(); });
    if (waiting != m_entries.end())
        waiting->changes |= changes;
    else
        m_entries.push_back({ObjectHandle(object), changes});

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
        m_entries.pop_front();
        m_receiver(entry.object.Get(), entry.changes);
    }
}

} // namespace zelto
