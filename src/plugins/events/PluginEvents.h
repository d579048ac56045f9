#pragma once

#include "controls/form/Change.h"
#include "editing/ObjectHandle.h"
#include "plugins/zelto_plugin.h"

#include <QObject>

#include <deque>
#include <set>

namespace zelto {

class PluginHost;

/// Turns what the session signals into the plugins' events.
///
/// A plugin may change the scene while it hears one. So what joined or changed is told when the command is over, or
/// right before the next other event, which keeps the order.
class PluginEvents : public QObject {
public:
    explicit PluginEvents(PluginHost& host);

    /// At once, after those that wait.
    void Send(int event, BaseObject* object = nullptr, const char* first = nullptr, const char* second = nullptr);
    std::size_t CountWaiting() const { return m_waiting.size(); }
    void SendWaiting();

private:
    struct Waiting {
        int event;
        bool hasObject;
        ObjectHandle object;
    };

    void Post(int event, BaseObject* object);
    void SendPosted();
    void Broadcast(int event, ZeltoObject object, const char* first = nullptr, const char* second = nullptr);
    bool HasListeners() const;

    /// The plugins of the objects concerned hear of it before and after the event.
    void OnSelected(BaseObject* object);
    void OnLeaving(BaseObject* object);
    void OnChanged(BaseObject* object, Changes changes);
    void OnMaterialChanged(const std::string& material);
    void SendPath();

    PluginHost& m_host;
    ObjectHandle m_selected; // as its plugin was told
    std::deque<Waiting> m_waiting;
    bool m_posted = false;
    bool m_sendsWaiting = false;
    /// The objects told of in the running `SendPosted`. What plugins do to them in answer is not told again.
    std::optional<std::set<const BaseObject*>> m_told;
    std::set<int> m_running; // events that don't nest
    std::string m_path;
};

} // namespace zelto
