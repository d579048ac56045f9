/*
 * Delivers one event to each visited scene interface in the form its table version knows, and
 * joins their answers bit by bit.
 */
#include "plugins/events/PluginEventVisitor.h"

#include "foundation/text/Text.h"

#include <cstring>

namespace zelto {

namespace {

constexpr int kMergeEventsVersion = 202;
constexpr int kExtendedEventsVersion = 204;

} // namespace

void PluginEventVisitor::Visit(PluginInterface& entry)
{
    auto* scene = entry.As<SceneInterface>();
    if (!scene)
        return;
    ZeltoSceneTable& table = scene->GetTable();
    // Cut one byte short, to leave room for the terminating zero.
    if (m_event == ZELTO_EVENT_PATH)
        std::strcpy(table.scenePath, CutToBytes(m_first, sizeof table.scenePath - 1).c_str());

    int event = m_event;
    // Older tables hear of a finished paste or merge as an opened scene, and of other later events
    // not at all.
    if (table.version < kMergeEventsVersion && event >= ZELTO_EVENT_PASTING) {
        if (event != ZELTO_EVENT_PASTED && event != ZELTO_EVENT_MERGED)
            return;
        event = ZELTO_EVENT_OPENED;
    }

    if (table.version >= kExtendedEventsVersion && (event == ZELTO_EVENT_OPENED || event >= ZELTO_EVENT_PASTING))
        m_result |= table.OnEventEx ? table.OnEventEx(m_object, event, m_first, m_second) : 0;
    else if (table.OnEvent)
        m_result |= table.OnEvent(m_object, event);
}

} // namespace zelto
