#pragma once

#include "extension/relay/SharedEvents.h"

#include <future>
#include <list>
#include <thread>

namespace zelto {

struct ExtInstanceData;

/// The threads in POV-Ray's process that carry out the modeller's requests: one that waits for
/// them, and one for each render.
class RequestServer {
public:
    explicit RequestServer(ExtInstanceData& instance);
    /// Stops a running render and ends all threads.
    ~RequestServer();

private:
    void SecondaryThread();
    void StartPOVRendering();

    void Serve(RequestEvent event, bool signalled);
    void ServeGet();
    void ServeSet();
    void ServeStop();
    void ServeStart();

    ExtInstanceData& m_instance;
    ZeltoCtrlShared& m_shared;
    std::atomic<bool> m_ending = false;
    std::list<std::future<void>> m_renders;
    std::thread m_thread; // last: it uses all of the above
};

} // namespace zelto
