/*
 * Turns signals of the edit session and its files into numbered events for the plugins. Additions,
 * changes and selections wait in a queue that Post fills and a queued call to SendPosted empties.
 * Other events go out at once, after SendWaiting has been asked to empty the queue. Both ways end
 * in Broadcast, and new events are dropped while no plugin DLL is loaded.
 */
#include "plugins/events/PluginEvents.h"

#include "editing/SceneFiles.h"
#include "materials/CTextureDoc.h"
#include "model/CZeltoDoc.h"
#include "plugins/HostCall.h"
#include "plugins/PluginHandles.h"
#include "plugins/PluginHost.h"
#include "plugins/events/PluginEventVisitor.h"
#include "plugins/objects/CPluginObj.h"

namespace zelto {

PluginEvents::PluginEvents(PluginHost& host) : m_host(host)
{
    const EditSession* session = &host.GetSession();
    connect(session, &EditSession::objectLeaving, this, &PluginEvents::OnLeaving);
    connect(session, &EditSession::textureLinkLeaving, this, &PluginEvents::OnLeaving);
    const auto onJoined = [this](BaseObject* object) { Post(ZELTO_EVENT_ADDED, object); };
    connect(session, &EditSession::objectJoined, this, onJoined);
    connect(session, &EditSession::textureLinkJoined, this, onJoined);
    connect(session, &EditSession::selectionChanged, this, &PluginEvents::OnSelected);
    connect(session, &EditSession::objectChanged, this, &PluginEvents::OnChanged);
    connect(session, &EditSession::materialChanged, this, &PluginEvents::OnMaterialChanged);

    // Entries without an object, such as a cleared selection, stay in the queue.
    connect(session, &EditSession::sceneClosing, this,
            [this] { std::erase_if(m_waiting, [](const Waiting& waiting) { return waiting.hasObject; }); });
    connect(session, &EditSession::sceneReplaced, this, &PluginEvents::SendPath);
    connect(session, &EditSession::titleChanged, this, [this, session] {
        if (session->GetDocument().GetScenePath() != m_path)
            SendPath();
    });

    const SceneFiles* files = &session->GetFiles();
    connect(files, &SceneFiles::sceneOpened, this, [this] { Send(ZELTO_EVENT_OPENED); });
    connect(files, &SceneFiles::mergeBegins, this,
            [this](bool pasting) { Send(pasting ? ZELTO_EVENT_PASTING : ZELTO_EVENT_MERGING); });
    connect(files, &SceneFiles::mergeEnded, this,
            [this](bool pasting) { Send(pasting ? ZELTO_EVENT_PASTED : ZELTO_EVENT_MERGED); });
    connect(files, &SceneFiles::objectRenamedOnReading, this, [this](Object* object, const std::string& oldName) {
        // A local copy, so that the pointer handed on stays valid even if a plugin renames the
        // object meanwhile.
        const std::string newName = object->GetName();
        Send(ZELTO_EVENT_NAME_TAKEN, object, oldName.c_str(), newName.c_str());
    });
}

bool PluginEvents::HasListeners() const
{
    return m_host.GetManager().GetDllCount() > 0;
}

void PluginEvents::Send(int event, BaseObject* object, const char* first, const char* second)
{
    if (!HasListeners())
        return;
    // Taken before the waiting events go out, because a plugin that hears those may delete the
    // object. From then on only the handle is used, and the event is dropped if it no longer finds
    // anything.
    const ZeltoObject handle = m_host.GetHandles().HandleOf(object);
    SendWaiting();
    if (!object || m_host.GetHandles().FindBaseObject(handle))
        Broadcast(event, handle, first, second);
}

void PluginEvents::Broadcast(int event, ZeltoObject object, const char* first, const char* second)
{
    // A layout or material event raised while the same one is being broadcast is dropped, so a
    // plugin that answers with another cannot recurse without end.
    const bool nests = event != ZELTO_EVENT_LAYOUT && event != ZELTO_EVENT_MATERIAL;
    if (!nests && !m_running.insert(event).second)
        return;
    PluginEventVisitor visitor(object, event, first, second);
    m_host.GetManager().Broadcast(visitor);
    m_running.erase(event);
}

void PluginEvents::Post(int event, BaseObject* object)
{
    if (!HasListeners())
        return;
    // hasObject is kept apart from the handle, so that SendWaiting can tell an event that never
    // had an object from one whose object has gone.
    m_waiting.push_back({event, object != nullptr, ObjectHandle(object)});
    if (!std::exchange(m_posted, true))
        QMetaObject::invokeMethod(this, &PluginEvents::SendPosted, Qt::QueuedConnection);
}

void PluginEvents::SendWaiting()
{
    // A nested call leaves its entries to the loop that is already running.
    if (std::exchange(m_sendsWaiting, true))
        return;
    while (!m_waiting.empty()) {
        const Waiting next = m_waiting.front();
        m_waiting.pop_front();
        BaseObject* object = next.object.Get();
        if (next.hasObject && !(object && m_host.GetSession().GetDocument().IsInScene(*object)))
            continue;
        // Noted before the broadcast, so that OnChanged already ignores what plugins do in answer.
        // Changes made in answer to an addition or a selection are still told.
        if (m_told && next.event != ZELTO_EVENT_ADDED && next.event != ZELTO_EVENT_SELECTED)
            m_told->insert(object);
        Broadcast(next.event, m_host.GetHandles().HandleOf(object));
    }
    m_sendsWaiting = false;
}

void PluginEvents::SendPosted()
{
    // A plugin that lets the event loop run comes here from inside an event. The loop around that goes on.
    if (!m_sendsWaiting && !m_told) {
        m_told.emplace();
        // Flush can bring new signals and so new entries; the loop ends when a flush leaves the
        // queue empty.
        for (m_host.GetSession().Flush(); !m_waiting.empty(); m_host.GetSession().Flush())
            SendWaiting();
        m_told.reset();
    }
    m_posted = false;
}

void PluginEvents::OnSelected(BaseObject* object)
{
    const auto notify = [](const BaseObject* told, int code) {
        const SceneWalk walk;
        if (const auto* own = dynamic_cast<const CPluginObj*>(told))
            own->Call(&ZeltoObjectTable::PluginObjectNotify, code);
    };
    // m_selected is emptied before the call, so a selection change from inside it does not
    // deselect the same object twice.
    notify(std::exchange(m_selected, {}).Get(), ZELTO_OBJECT_DESELECTED);
    Post(ZELTO_EVENT_SELECTED, object);
    // That nothing is selected waits: it is also the first step of deleting an object and of closing the scene.
    if (object)
        SendWaiting();
    // A plugin may have selected another meanwhile, which has been told.
    if (object == m_host.GetSession().GetSelectedObject() && object != m_selected.Get()) {
        m_selected = ObjectHandle(object);
        notify(object, ZELTO_OBJECT_SELECTED);
    }
}

void PluginEvents::OnLeaving(BaseObject* object)
{
    const SceneWalk walk;
    // Not posted, since SendWaiting skips an object that has left the scene.
    Send(ZELTO_EVENT_REMOVING, object);
    if (object->GetType() == ObjectType::TextureLink)
        m_host.GetHandles().Forget(*object);
}

void PluginEvents::OnChanged(BaseObject* object, Changes changes)
{
    // Without the m_told check, a plugin that changes an object whenever it hears of a change
    // would keep SendPosted looping.
    if (!object || (m_told && m_told->contains(object)))
        return;
    // A change that both moves and renames gives three entries in this order: transformed,
    // modified, renamed.
    if (changes & Change::Transform)
        Post(ZELTO_EVENT_TRANSFORMED, object);
    Post(ZELTO_EVENT_MODIFIED, object);
    if (changes & Change::Renamed)
        Post(ZELTO_EVENT_RENAMED, object);
}

void PluginEvents::OnMaterialChanged(const std::string& material)
{
    if (!HasListeners())
        return;
    const CTextureDoc* materials = m_host.GetHandles().GetSceneMaterials();
    const CTreeItem* item = materials ? materials->GetModel().FindMaterial(material) : nullptr;
    const ZeltoObject handle = m_host.GetHandles().HandleOf(item);
    SendWaiting();
    Broadcast(ZELTO_EVENT_MATERIAL, handle);
}

void PluginEvents::SendPath()
{
    // The local copy keeps the pointer valid if a nested call assigns m_path again.
    const std::string path = m_path = m_host.GetSession().GetDocument().GetScenePath();
    Send(ZELTO_EVENT_PATH, nullptr, path.c_str());
}

} // namespace zelto
