/*
 * Carries out, in POV-Ray's process, the requests that the modeller raises as flags in shared
 * memory. SecondaryThread takes one event at a time and Serve calls the handler if the flag is
 * set; get and set are answered through a done word that the modeller polls. A render gets a
 * thread of its own, so that a stop can still be served while it runs. The destructor sets
 * m_ending, which both kinds of thread test.
 */
#include "extension/relay/RequestServer.h"

#include "extension/relay/ExtInstanceData.h"
#include "extension/relay/Library.h"
#include "extension/relay/TraceFile.h"

namespace zelto {
namespace {

using namespace std::chrono_literals;

constexpr auto kReadyStep = 50ms;
constexpr auto kRenderStep = 25ms;
constexpr auto kEventLimit = 2s;

bool HasEnded(const std::future<void>& render, std::chrono::milliseconds limit)
{
    return render.wait_for(limit) == std::future_status::ready;
}

} // namespace

RequestServer::RequestServer(ExtInstanceData& instance)
    : m_instance(instance), m_shared(Shared()), m_thread(&RequestServer::SecondaryThread, this)
{
}

RequestServer::~RequestServer()
{
    m_ending = true;
    // Any event would do: it only wakes the thread from Take, which could otherwise sleep for two
    // seconds. The thread is joined before the list of renders is walked, because ServeStart
    // changes that list.
    Section().Events().Signal(RequestEvent::Get);
    m_thread.join();

    // The host forgets a stop that comes just before its render begins, so keep asking.
    for (const std::future<void>& render : m_renders) {
        while (!HasEnded(render, kRenderStep))
            m_instance.HostService(GUIEXT_STOP, nullptr);
    }
}

void RequestServer::SecondaryThread()
{
    if (!m_shared.PovReady)
        ExtTraceLog("POVDLL:Thread2: Waiting For POV-Ray Ready.\n");
    // HostService is filled in by POVInit, which sets PovReady at its end; no request may be
    // served before that.
    while (!m_shared.PovReady && !m_ending)
        std::this_thread::sleep_for(kReadyStep);
    ExtTraceLog("POVDLL:Thread2: WaitFor Events (1 of 4).\n");

    while (!m_ending) {
        // The event is reset before its flag is tested, so a request raised meanwhile is not lost.
        const std::optional<RequestEvent> event = Section().Events().Take(kEventLimit);
        if (m_ending)
            break;
        if (event) {
            Serve(*event, true);
            continue;
        }
        Section().ClearDeadOwners();
        // After two seconds without an event, flags that are still raised are served anyway, so a
        // lost event delays a request but does not drop it.
        for (RequestEvent missed : {RequestEvent::Get, RequestEvent::Set, RequestEvent::Stop, RequestEvent::Start})
            Serve(missed, false);
    }
    ExtTraceLog("POVDLL:Thread2: Exiting ...\n");
    // Lets a later PovGuiExtensionGetPointers start a new server.
    m_shared.SecondaryThreadHandle = 0;
}

void RequestServer::Serve(RequestEvent event, bool signalled)
{
    struct Request {
        const char* name;
        const char* flagName; // for the trace, where a clear flag is worth a line
        SharedWord ZeltoCtrlShared::*flag;
        void (RequestServer::*serve)();
    };
    // Indexed by RequestEvent, so the rows must keep the order of that enum.
    static constexpr Request kRequests[] = {
        {"Get", nullptr, &ZeltoCtrlShared::GetExternal, &RequestServer::ServeGet},
        {"Set", "SetExternal", &ZeltoCtrlShared::SetExternal, &RequestServer::ServeSet},
        {"Stop", "StopVar", &ZeltoCtrlShared::StopVar, &RequestServer::ServeStop},
        {"Start", "StartVar", &ZeltoCtrlShared::StartVar, &RequestServer::ServeStart},
    };

    const Request& request = kRequests[std::size_t(event)];
    if (signalled)
        ExtTraceLog("POVDLL:Thread2: Saw {} Event.\n", request.name);
    if (m_shared.*request.flag)
        (this->*request.serve)();
    else if (signalled && request.flagName)
        ExtTraceLog("POVDLL:Thread2: {} not set!\n", request.flagName);
}

void RequestServer::ServeGet()
{
    ExtTraceLog("POVDLL:Thread2: GetVariables...\n");
    m_shared.PovVars.Size = sizeof m_shared.PovVars;
    m_instance.HostService(GUIEXT_GET_VARIABLES, &m_shared.PovVars);
    ExtTraceLog("POVDLL:Thread2: GetVariables OK. Signaling Event\n");
    // The flag is lowered before the answer is marked: GetPOVRayState reports ZLT_FLAG_NOT_RESET
    // when it sees GetDone with the flag still up. ServeSet keeps the same order.
    m_shared.GetExternal = 0;
    m_shared.GetDone = 1;
}

void RequestServer::ServeSet()
{
    ExtTraceLog("POVDLL:Thread2: SetVariables.\n");
    m_shared.PovVars.Size = sizeof m_shared.PovVars;
    m_instance.HostService(GUIEXT_SET_VARIABLES, &m_shared.PovVars);
    ExtTraceLog("POVDLL:Thread2: SetVariables OK. Signaling Event\n");
    m_shared.SetExternal = 0;
    m_shared.SetDone = 1;
}

void RequestServer::ServeStop()
{
    ExtTraceLog("POVDLL:Thread2: Stop Render ...\n");
    m_shared.StopVar = 0; // first, or a stop raised meanwhile would be wiped out
    m_instance.HostService(GUIEXT_STOP, nullptr);
    // StopVar is already clear again, so a render thread that looks at it only every 5 ms may have
    // missed it. The counter stays changed and ends its wait for the modeller.
    m_instance.relay.Interrupt();
    ExtTraceLog("POVDLL:Thread2: Stop Render OK\n");
}

void RequestServer::ServeStart()
{
    ExtTraceLog("POVDLL:Starting third rendering thread.\n");
    m_shared.StartVar = 0;
    // Destroying a future from std::async blocks until its thread is done, so only ended renders
    // are removed; otherwise a running one would hold up this thread and the stop requests with
    // it.
    m_renders.remove_if([](const std::future<void>& render) { return HasEnded(render, 0ms); });
    m_renders.push_back(std::async(std::launch::async, &RequestServer::StartPOVRendering, this));
}

void RequestServer::StartPOVRendering()
{
    m_shared.RenderThreadHandle = std::uint32_t(gettid());
    ExtTraceLog("POVDLL: StartPOVRendering\n");
    if (m_shared.Rendering)
        ExtTraceLog("POVDLL:Thread3: Already rendering .... waiting\n");
    // The exchange returns the old value, so of several waiting threads just one sees 0 and takes
    // the turn. The server may be ending by then, hence the test that follows.
    while (m_shared.Rendering.exchange(1))
        std::this_thread::sleep_for(kRenderStep);

    if (!m_ending) {
        ExtTraceLog("POVDLL:Thread3: Rendering ....\n");
        m_instance.HostService(GUIEXT_RENDER, nullptr);
        ExtTraceLog("POVDLL:Thread3: Rendering done.\n");
    }
    m_shared.Rendering = 0;
}

} // namespace zelto
