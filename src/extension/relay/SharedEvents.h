#pragma once

#include "extension/relay/ZeltoCtrlShared.h"

#include <chrono>
#include <optional>

namespace zelto {

/// In the order in which they are served. A stop that is still pending must come before the start
/// that was raised after it, or the fresh render dies.
enum class RequestEvent { Get, Set, Stop, Start };

/// The four events that wake POV-Ray's side. They live in shared memory, and hold no lock that a
/// killed process could keep.
class SharedEvents {
public:
    void Signal(RequestEvent event);
    /// Resets and returns the first signalled event; nothing when none came in time.
    std::optional<RequestEvent> Take(std::chrono::seconds limit);

private:
    SharedWord m_signalled; // a bit for each event
};

} // namespace zelto
