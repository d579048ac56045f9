#pragma once

#include "controls/form/Change.h"
#include "editing/ObjectHandle.h"

#include <QObject>

#include <deque>
#include <functional>
#include <unordered_map>

namespace zelto {

/// Collects changes and delivers them from the event loop: each object once, in the order of their first change.
class ChangeQueue {
public:
    /// Gets null for an object that has been destroyed meanwhile.
    using Receiver = std::function<void(BaseObject*, Changes)>;

    explicit ChangeQueue(Receiver receiver);

    void Post(BaseObject* object, Changes changes);
    void Flush();
    void Clear();

private:
    struct Entry {
        const BaseObject* address;
        ObjectHandle object;
        Changes changes;
    };

    Receiver m_receiver;
    std::deque<Entry> m_entries;
    std::unordered_map<const BaseObject*, Entry*> m_waiting;
    QObject m_context; // takes the pending call with it
    bool m_flushPending = false;
};

} // namespace zelto
