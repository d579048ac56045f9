#pragma once

#include "editing/EditSession.h"
#include "plugins/HostCall.h"
#include "plugins/PluginManager.h"
#include "plugins/PluginWindow.h"

namespace zelto {

class ExportListener;
class MeshDrafts;
class PluginEditModes;
class PluginEvents;
class PluginFiles;
class PluginHandles;
class ThreadCalls;

/// Joins the loaded plugins with the open scene and the window: their callbacks work on it, and it tells them what
/// happens. One runs at a time.
class PluginHost {
public:
    /// All four outlive it.
    PluginHost(PluginManager& manager, EditSession& session, PluginWindow& window, PluginPrompts& prompts);
    ~PluginHost();

    /// Those of the folders in the preferences.
    void LoadPlugins();
    /// The start is over: shows the warnings of the loading, and tells the plugins.
    void FinishStartup();
    /// Tells the plugins that the program ends. After that no callback is served.
    void ShutDown();

    PluginManager& GetManager() const { return m_manager; }
    EditSession& GetSession() const { return m_session; }
    PluginWindow& GetWindow() const { return m_window; }
    PluginPrompts& GetPrompts() const { return m_prompts; }
    PluginHandles& GetHandles() const { return *m_handles; }
    MeshDrafts& GetMeshDrafts() const { return *m_meshDrafts; }
    PluginEditModes& GetEditModes() const { return *m_editModes; }
    /// Through it the plugins take part in an export.
    ExportListener& GetExportListener() const;

    /// Runs a callback's work, on the GUI thread.
    int Serve(const HostWork& work);

    /// One of the header's events, to every scene interface. Those of the session's signals are sent anyway.
    void SendEvent(int event, BaseObject* object = nullptr);
    /// Puts a plugin's record on the undo stack. The scene interface that it names hears of its fate.
    void PushPluginUndo(ZeltoPluginUndoRecord& record);

    /// While they are off, panes and trees only note that they are stale. The calls don't nest.
    void EnableUpdates(bool enable);
    bool AreUpdatesSuspended() const { return m_suspension.has_value(); }

private:
    /// Whether calls from other threads have to wait.
    bool IsBusy() const;

    PluginManager& m_manager;
    EditSession& m_session;
    PluginWindow& m_window;
    PluginPrompts& m_prompts;
    std::unique_ptr<PluginHandles> m_handles;
    std::unique_ptr<MeshDrafts> m_meshDrafts;
    std::unique_ptr<PluginEditModes> m_editModes;
    std::shared_ptr<ThreadCalls> m_threadCalls;
    std::unique_ptr<PluginEvents> m_events; // null after the shut-down
    std::unique_ptr<PluginFiles> m_files;
    std::optional<EditSession::Batch> m_suspension;
    bool m_loading = false;
};

} // namespace zelto
