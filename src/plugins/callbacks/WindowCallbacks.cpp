// What the main window does for a plugin: renders, redrawing, strips and progress.

#include "editing/CMainViewController.h"
#include "foundation/UserInterface.h"
#include "model/CZeltoDoc.h"
#include "plugins/HostCall.h"
#include "plugins/PluginHost.h"
#include "plugins/callbacks/Callbacks.h"
#include "plugins/callbacks/Records.h"
#include "views/BaseView.h"

#include <QCoreApplication>

namespace zelto {
namespace {

// A null pointer counts as empty text. The limit of ZELTO_PATH_SIZE also holds for progress texts,
// which pass through here as well.
std::string TextOrEmpty(const char* text)
{
    return text ? PluginText(text, ZELTO_PATH_SIZE) : std::string();
}

int RenderScene(const char* fileName)
{
    // The name is turned into a string of the request's own before it is handed over, so the
    // request does not hold on to the plugin's buffer.
    return RequestOfHost(HostRequest::Render, [name = TextOrEmpty(fileName)](PluginHost& host) {
        return host.GetWindow().RenderScene(name);
    });
}

int ExportScene(const char* fileName)
{
    return RequestOfHost(HostRequest::Export, [name = TextOrEmpty(fileName)](PluginHost& host) {
        return host.GetWindow().ExportScene(name);
    });
}

int RedrawViews(int flags)
{
    return RequestOfHost(HostRequest::Redraw, [flags](PluginHost& host) {
        // The suspend flag is passed on with every call, so a call without it asks for updates to
        // be on again. While they remain suspended, the other flags are dropped and the call
        // succeeds.
        host.EnableUpdates(!(flags & ZELTO_REDRAW_SUSPEND));
        if (host.AreUpdatesSuspended())
            return ZELTO_OK;
        if (flags & ZELTO_REDRAW_MATRICES)
            host.GetSession().GetDocument().UpdateAllMatrices();
        // The edit is empty: it only reports a change of the tree, for no particular object.
        if (flags & ZELTO_REDRAW_TREES)
            host.GetSession().Preview(nullptr, Change::Tree, [] {});
        // The panes come last, after matrices and trees are up to date. They get true only if
        // ZELTO_REDRAW_ALL is set and no scene walk is running.
        if (ViewController* panes = host.GetWindow().GetPanes())
            panes->InvalidateViews(flags & ZELTO_REDRAW_ALL && !SceneWalk::IsRunning());
        return ZELTO_OK;
    });
}

// Only used to see whether the sum has changed, so it does not matter if it wraps around.
unsigned CountFrames(const ViewController& panes)
{
    unsigned count = 0;
    for (int index = 0; index < panes.GetViewCount(); ++index)
        count += panes.GetViewByIndex(index).GetFrameCount();
    return count;
}

/// Paints what is stale. No input is let in: a command could pull the scene away under the plugin.
int RunIdle()
{
    return CallHostToRestructure([](PluginHost& host) -> int {
        const ViewController* panes = host.GetWindow().GetPanes();
        if (!panes)
            return ZELTO_ERROR_NOT_NOW;
        if (host.AreUpdatesSuspended())
            return ZELTO_ERROR_IDLE;
        // The counts before and after tell whether anything was painted: 12 and then 13 gives
        // ZELTO_OK, 12 both times gives ZELTO_ERROR_IDLE.
        const unsigned before = CountFrames(*panes);
        host.GetSession().Flush();
        // Delivers the waiting update requests of this window at once, so the painting is done
        // before the frames are counted again. Other kinds of event stay in the queue.
        QCoreApplication::sendPostedEvents(panes->window(), QEvent::UpdateRequest);
        return CountFrames(*panes) != before ? ZELTO_OK : ZELTO_ERROR_IDLE;
    });
}

int ReserveScreenArea(ZeltoScreenArea* area)
{
    if (!area || !area->handle)
        return ZELTO_ERROR_NULL;
    if (const int error = CheckRecord(area, ZELTO_SCREEN_AREA_VERSION))
        return error;
    return CallHost([area](PluginHost& host) { return host.GetWindow().ScreenSpaceRequest(*area); });
}

int ControlProgress(Progress& progress, ZeltoProgressRecord& record)
{
    // Relies on open being the lowest operation number and close the highest.
    if (record.operation < ZELTO_PROGRESS_OPEN || record.operation > ZELTO_PROGRESS_CLOSE)
        return ZELTO_ERROR_PROGRESS_OPERATION;
    if (record.operation == ZELTO_PROGRESS_OPEN) {
        // The handle is merely the entry's number in the shape of a pointer and must never be
        // dereferenced.
        record.handle = reinterpret_cast<void*>(intptr_t{progress.Begin(record.value, TextOrEmpty(record.text))});
        return ZELTO_OK;
    }

    const auto number = reinterpret_cast<intptr_t>(record.handle);
    // Compared at full width before it is narrowed to int; otherwise 0x100000001 would pass for
    // entry 1.
    if (!std::ranges::count(progress.GetEntries(), number, &Progress::Entry::number))
        return ZELTO_ERROR_HANDLE;
    const int entry = static_cast<int>(number);
    // What is left after close and get is set, or another operation within the range, which puts
    // the entry back to 0.
    if (record.operation == ZELTO_PROGRESS_CLOSE)
        progress.End(entry);
    else if (record.operation == ZELTO_PROGRESS_GET)
        record.value = progress.Get(entry);
    else
        progress.Set(entry, record.operation == ZELTO_PROGRESS_SET ? record.value : 0);
    return ZELTO_OK;
}

int ProgressControl(ZeltoProgressRecord* record)
{
    if (const int error = CheckRecord(record, ZELTO_PROGRESS_VERSION))
        return error;
    // The plugin reads back the version the host works with, whatever the operation then returns.
    record->version = ZELTO_PROGRESS_VERSION;
    return CallHost([record](PluginHost& host) {
        return ControlProgress(host.GetSession().GetContext().user.GetProgress(), *record);
    });
}

} // namespace

void FillWindowCallbacks(ZeltoSceneTable& table)
{
    table.RenderScene = RenderScene;
    table.ExportScene = ExportScene;
    table.RedrawViews = RedrawViews;
    table.RunIdle = RunIdle;
    table.ReserveScreenArea = ReserveScreenArea;
    table.ProgressControl = ProgressControl;
}

} // namespace zelto
