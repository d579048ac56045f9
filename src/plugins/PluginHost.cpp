/*
 * Owns the parts that serve the plugins, and rules when callbacks may run. The constructor ties
 * the parts to the session and then registers the host, after which callbacks arrive in `Serve`.
 * `LoadPlugins` comes before `FinishStartup`, which shows the warnings that loading has queued.
 * `ShutDown` ends the service, and the destructor calls it too.
 */
#include "plugins/PluginHost.h"

#include "editing/CMainViewController.h"
#include "editing/SceneFiles.h"
#include "foundation/settings/GlobalState.h"
#include "plugins/OpenDialog.h"
#include "plugins/PluginHandles.h"
#include "plugins/ThreadCalls.h"
#include "plugins/UndoPlugin.h"
#include "plugins/events/PluginEvents.h"
#include "plugins/events/PluginFiles.h"
#include "plugins/objects/CPluginObj.h"
#include "plugins/objects/MeshDrafts.h"
#include "plugins/objects/PluginEditModes.h"

#include <QScopedValueRollback>

namespace zelto {

// `m_handles` has to exist before `m_meshDrafts`, which is given a reference to it. The order of
// the declarations in the class decides this, not the order written here.
PluginHost::PluginHost(PluginManager& manager, EditSession& session, PluginWindow& window, PluginPrompts& prompts)
    : m_manager(manager), m_session(session), m_window(window), m_prompts(prompts),
      m_handles(std::make_unique<PluginHandles>(session)),
      m_meshDrafts(std::make_unique<MeshDrafts>(session, *m_handles)),
      m_editModes(std::make_unique<PluginEditModes>(*this)),
      m_threadCalls(std::make_shared<ThreadCalls>([this] { return IsBusy(); })),
      m_events(std::make_unique<PluginEvents>(*this)), m_files(std::make_unique<PluginFiles>(*this))
{
    m_session.GetFiles().SetGuests(m_files.get());
    m_session.SetPluginObjectMaker([&manager](CZeltoDoc& document, const PluginId& kind, bool toBeLoaded) {
        return CPluginObj::Make(manager, document, kind, toBeLoaded);
    });
    // Registered last, so that no callback reaches a host that is only half built.
    SetRunningHost(*this, m_threadCalls);
}

PluginHost::~PluginHost()
{
    ShutDown();
    // The session outlives the host and must not keep the pointer to `m_files`.
    m_session.GetFiles().SetGuests(nullptr);
}

void PluginHost::LoadPlugins()
{
    // While the flag is set, `IsBusy` makes calls from other threads wait. The rollback clears it
    // even when loading throws.
    const QScopedValueRollback loading(m_loading, true);
    m_manager.LoadPlugins(m_session.GetState().PluginsPath, m_prompts, m_session.GetContext().user);
}

void PluginHost::FinishStartup()
{
    m_manager.ShowWarnings(m_prompts);
    SendEvent(ZELTO_EVENT_STARTED);
}

void PluginHost::ShutDown()
{
    // The missing events mark a host that is already shut down, so the destructor's call does
    // nothing after an explicit one.
    if (!m_events)
        return;
    m_threadCalls->Close(); // first: a plugin will wait for its threads to end
    SendEvent(ZELTO_EVENT_CLOSING);
    // Only after the closing event, because plugins may still call back while they handle it. It
    // also has to come before the events go, since `Serve` reads them unchecked at its start.
    ClearRunningHost(*this);
    m_events.reset();
    m_suspension.reset();
}

ExportListener& PluginHost::GetExportListener() const
{
    return *m_files;
}

int PluginHost::Serve(const HostWork& work)
{
    // Only a growing count makes `Serve` send: with 2 events waiting before the work and 3 after
    // it, it does; with 2 after it, it does not. The events are checked again afterwards because
    // the work itself may shut the host down.
    const std::size_t waiting = m_events->CountWaiting();
    const int result = work(*this);
    // The plugins have heard what the call brought into the scene before it returns.
    if (m_events && m_events->CountWaiting() > waiting)
        m_events->SendWaiting();
    return result;
}

bool PluginHost::IsBusy() const
{
    const CMainViewController* panes = m_window.GetPanes();
    return m_loading || SceneWalk::IsRunning() || m_session.IsLiveChange() || (panes && panes->IsDragging()) ||
           IsOurDialogOpen();
}

void PluginHost::SendEvent(int event, BaseObject* object)
{
    if (m_events)
        m_events->Send(event, object);
}

void PluginHost::PushPluginUndo(ZeltoPluginUndoRecord& record)
{
    m_session.GetUndoStack().Push(std::make_unique<UndoPlugin>(m_manager, record));
    m_session.Edit(nullptr, Change::Value, [] {});
}

void PluginHost::EnableUpdates(bool enable)
{
    // Updates are off for as long as the batch lives. Switching them off twice keeps the first
    // batch, so switching them on once ends it.
    if (enable)
        m_suspension.reset();
    else if (!m_suspension)
        m_suspension.emplace(m_session);
}

} // namespace zelto
