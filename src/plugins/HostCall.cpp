/*
 * Routes a plugin's callback from whatever thread it comes on to the one registered host. On the
 * main thread the work runs at once; from another thread it goes to the shared `ThreadCalls`, with
 * a patience that sets how long the caller waits and what it hears on giving up. Both ways end in
 * `RunOnHost`, which turns exceptions into a result code. `SetRunningHost` opens the way and
 * `ClearRunningHost` closes it.
 */
#include "plugins/HostCall.h"

#include "foundation/log/Log.h"
#include "plugins/OpenDialog.h"
#include "plugins/PluginHost.h"
#include "plugins/ThreadCalls.h"

#include <thread>

namespace zelto {

namespace {

using namespace std::chrono_literals;

// Set during static initialization, so this code has to be loaded by the GUI thread.
const std::thread::id mainThreadId = std::this_thread::get_id();

// The GUI thread's own.
PluginHost* runningHost = nullptr;
// A count and not a flag, because walks may nest: the scene rests again when the outermost one
// ends.
int sceneWalks = 0;

// The other threads' way to it.
std::mutex runningCallsMutex;
std::shared_ptr<ThreadCalls> runningCalls;

struct CallRule {
    ThreadCalls::Patience patience;
    bool needsSceneAtRest;
};

constexpr ThreadCalls::Patience kUsualPatience{1000ms, true, ZELTO_ERROR_NOT_NOW};

CallRule RuleFor(HostRequest request)
{
    switch (request) {
    case HostRequest::Render:
    case HostRequest::Export: return {{4000ms, false, ZELTO_OK}, true};
    case HostRequest::Create: return {{1000ms, false, ZELTO_ERROR_NOT_NOW}, true};
    default: return {{1000ms, false, ZELTO_OK}, false};
    }
}

/// No exception may pass through the plugin.
int RunOnHost(const HostWork& work, bool needsSceneAtRest)
{
    // Checked here and not in `DispatchToHost`, because a submitted call runs later, when the host
    // may be gone or a walk may have begun.
    if (!runningHost || (needsSceneAtRest && !IsSceneAtRest()))
        return ZELTO_ERROR_NOT_NOW;
    try {
        return runningHost->Serve(work);
    } catch (const std::exception& error) {
        ErrorLog("PLUGIN: A callback failed [{}]", error.what());
        return ZELTO_ERROR_FAILED;
    }
}

int DispatchToHost(const HostWork& work, const CallRule& rule)
{
    if (IsMainThread())
        return RunOnHost(work, rule.needsSceneAtRest);

    // The lock covers only the copying of the pointer. `Submit` can wait for seconds, and holding
    // the mutex meanwhile would block other callers and the GUI thread in `ClearRunningHost`. The
    // copy also keeps the object alive if the host lets go of it.
    std::unique_lock lock(runningCallsMutex);
    const std::shared_ptr<ThreadCalls> calls = runningCalls;
    lock.unlock();
    if (!calls)
        return ZELTO_ERROR_NOT_NOW;
    return calls->Submit([work, rule] { return RunOnHost(work, rule.needsSceneAtRest); }, rule.patience);
}

} // namespace

int CallHost(const HostWork& work)
{
    return DispatchToHost(work, {kUsualPatience, false});
}

int CallHostToRestructure(const HostWork& work)
{
    return DispatchToHost(work, {kUsualPatience, true});
}

int RequestOfHost(HostRequest request, const HostWork& work)
{
    return DispatchToHost(work, RuleFor(request));
}

bool IsMainThread()
{
    return std::this_thread::get_id() == mainThreadId;
}

bool IsSceneAtRest()
{
    return !SceneWalk::IsRunning() && !IsOurDialogOpen();
}

SceneWalk::SceneWalk()
{
    ++sceneWalks;
}

SceneWalk::~SceneWalk()
{
    --sceneWalks;
}

bool SceneWalk::IsRunning()
{
    return sceneWalks > 0;
}

void SetRunningHost(PluginHost& host, std::shared_ptr<ThreadCalls> calls)
{
    runningHost = &host;
    const std::scoped_lock lock(runningCallsMutex);
    runningCalls = std::move(calls);
}

void ClearRunningHost(const PluginHost& host)
{
    // A host that is no longer the registered one must not cut off its successor.
    if (runningHost != &host)
        return;
    runningHost = nullptr;
    const std::scoped_lock lock(runningCallsMutex);
    runningCalls.reset();
}

} // namespace zelto
