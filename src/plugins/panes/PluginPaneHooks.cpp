/*
 * Passes what happens in the panes on to the scene tables of the loaded plugins. The constructor
 * registers the object with the panes, which then ask it about the mouse and about drawing before
 * and after the scene; the destructor withdraws it. The list of scene interfaces is fetched once,
 * so each walk meets them in the same order.
 */
#include "plugins/panes/PluginPaneHooks.h"

#include "editing/MouseTools.h"
#include "plugins/HostCall.h"
#include "plugins/PluginHost.h"
#include "plugins/panes/ViewInfo.h"
#include "views/ViewController.h"
#include "views/layout/PaneArrangement.h"
#include "views/opengl/GLStateGuard.h"

namespace zelto {
namespace {

std::optional<QCursor> CursorOfAnswer(int answer, intptr_t value)
{
    // Standard values are one above Qt's: 3 gives shape 2, Qt::CrossCursor. 0 and 22 fall outside
    // the range and give no cursor.
    if (answer == ZELTO_CURSOR_STANDARD && value >= 1 && value <= ZELTO_LAST_STANDARD_CURSOR)
        return QCursor(static_cast<Qt::CursorShape>(value - 1));
    if ((answer == ZELTO_CURSOR_CUSTOM || answer == ZELTO_CURSOR_TAKEN) && value != 0)
        return *reinterpret_cast<const QCursor*>(value);
    return std::nullopt;
}

bool DrawsAt(const ZeltoSceneTable& table, PaneHooks::Moment moment)
{
    return moment == PaneHooks::Moment::BeforeScene ? table.OnPane != nullptr : table.DrawPane != nullptr;
}

} // namespace

PluginPaneHooks::PluginPaneHooks(PluginHost& host, ViewController& panes)
    : m_host(host), m_panes(panes), m_scenes(host.GetManager().GetInterfaces<SceneInterface>())
{
    m_panes.SetPaneHooks(this);
    connect(&panes.GetArrangement(), &PaneArrangement::panesLaidOut, this,
            [&host] { host.SendEvent(ZELTO_EVENT_LAYOUT); });
}

PluginPaneHooks::~PluginPaneHooks()
{
    m_panes.SetPaneHooks(nullptr);
}

PaneHooks::MouseAnswer PluginPaneHooks::QueryPluginMouse(BaseView&)
{
    const int mode = static_cast<int>(m_host.GetSession().GetTools().GetSwitches().mouseMode);
    MouseAnswer together;
    for (const SceneInterface* scene : m_scenes) {
        intptr_t value = 0;
        const auto query = scene->GetTable().QueryCursor;
        const int answer = query ? query(mode, &value) : ZELTO_CURSOR_DEFAULT;
        // The first plugin to take the event ends the walk, and a cursor that an earlier one
        // offered is dropped. Otherwise the first usable cursor wins, yet the rest are still
        // asked, since one of them may take the event.
        if (answer == ZELTO_CURSOR_TAKEN)
            return {.taken = true, .cursor = CursorOfAnswer(answer, value)};
        if (!together.cursor)
            together.cursor = CursorOfAnswer(answer, value);
    }
    return together;
}

bool PluginPaneHooks::WantsToDraw(Moment moment) const
{
    return std::ranges::any_of(m_scenes, [moment](auto* scene) { return DrawsAt(scene->GetTable(), moment); });
}

void PluginPaneHooks::OnPluginDraw(BaseView& pane, Moment moment)
{
    const SceneWalk walk;
    for (const SceneInterface* scene : m_scenes) {
        const ZeltoSceneTable& table = scene->GetTable();
        // WantsToDraw tells only that some plugin has the entry, so each table is tested again
        // before its pointer is called.
        if (!DrawsAt(table, moment))
            continue;
        const GLStateGuard state; // nor does the next plugin meet what this one leaves
        ZeltoViewInfo info = MakePluginViewInfo(m_host, pane);
        moment == Moment::BeforeScene ? table.OnPane(0, &info) : table.DrawPane(&info);
    }
}

} // namespace zelto
