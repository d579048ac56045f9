#pragma once

// The way from a callback, which has no context and may come on any thread, to the running host. The work is done on
// the GUI thread and answers a result code; what it throws becomes "failed". Without a host the answer is "not now".
//
//     int GetSelectedSceneObject(ZeltoHandle* out)
//     {
//         return CallHost([&](PluginHost& host) { ...; return ZELTO_OK; });
//     }

#include <functional>
#include <memory>

namespace zelto {

class PluginHost;
class ThreadCalls;

using HostWork = std::function<int(PluginHost&)>;

/// The work may borrow the caller's arguments: from another thread it is either waited for to its end, or withdrawn
/// with "not now" when it has not begun within a second.
int CallHost(const HostWork& work);
/// The same for work that deletes, duplicates, regroups or loads objects: "not now" unless the scene is at rest, with
/// neither a `SceneWalk` nor a dialog of ours at work on it.
int CallHostToRestructure(const HostWork& work);

/// The calls that another thread gives up on after a time, and that are carried out all the same.
enum class HostRequest {
    Render, ///< 4 seconds. Needs the scene at rest.
    Export, ///< The same.
    Redraw, ///< 1 second, as those below
    Update,
    Select,
    Create, ///< Needs it too. Giving up answers "not now"; with all others it answers 0.
    Notify,
};
/// The work may outlive the call, so it owns its arguments, and what it brings back lies behind a `shared_ptr`.
int RequestOfHost(HostRequest request, const HostWork& work);

/// Whether this is the GUI thread.
bool IsMainThread();

/// While one lives the host walks the scene and calls plugins on its way, so objects must not come, go or move.
/// Calls from other threads wait.
class SceneWalk {
public:
    SceneWalk();
    SceneWalk(const SceneWalk&) = delete;
    ~SceneWalk();

    static bool IsRunning();
};

/// Whether objects may come and go. For the GUI thread.
bool IsSceneAtRest();

/// For `PluginHost`: callbacks reach it from the first of these to the second.
void SetRunningHost(PluginHost& host, std::shared_ptr<ThreadCalls> calls);
void ClearRunningHost(const PluginHost& host);

} // namespace zelto
