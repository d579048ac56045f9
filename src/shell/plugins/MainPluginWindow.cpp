/*
 * Answers what plugins ask of the main window by passing it on to the view and the objects that
 * the view holds. Most of the code serves ScreenSpaceRequest, where a plugin reserves a strip at a
 * side of the view, asks about it, has it laid out or releases it.
 */
#include "shell/plugins/MainPluginWindow.h"

#include "shell/CZeltoView.h"
#include "shell/plugins/ScreenSpaces.h"

namespace zelto {
namespace {

const ScreenSpaces::Strip* FindStrip(const ScreenSpaces& spaces, const ZeltoScreenArea& area)
{
    // The handle that a plugin holds is the strip's number in the shape of a pointer, not an
    // address.
    return spaces.Find(reinterpret_cast<std::uintptr_t>(*area.handle));
}

ZeltoRect RectOfStrip(const ScreenSpaces::Strip& strip)
{
    const QRect& place = strip.place;
    // Right and bottom lie one past the last pixel: x 10 and width 100 give 110, where
    // QRect::right() would give 109.
    return {place.x(), place.y(), place.x() + place.width(), place.y() + place.height()};
}

} // namespace

QWidget* MainPluginWindow::GetMainWindow()
{
    return m_view.window();
}

QWidget* MainPluginWindow::GetViewWindow()
{
    return &m_view;
}

CMainViewController* MainPluginWindow::GetPanes()
{
    return &m_view.GetMainViewController();
}

MaterialCommands* MainPluginWindow::GetMaterialCommands()
{
    return &m_view.GetMaterialCommands();
}

int MainPluginWindow::RenderScene(const std::string& name)
{
    return static_cast<int>(m_view.GetRenderCommands().OnRaytrace(name));
}

int MainPluginWindow::ExportScene(const std::string& name)
{
    return m_view.GetRenderCommands().ExportAs(name) ? ZELTO_OK : ZELTO_ERROR_EXPORT;
}

int MainPluginWindow::ScreenSpaceRequest(ZeltoScreenArea& area)
{
    ScreenSpaces& spaces = m_view.GetScreenSpaces();
    const int operation = area.flags & ZELTO_AREA_OPERATION_MASK;
    if (operation < ZELTO_AREA_RESERVE || operation > ZELTO_AREA_RELEASE)
        return ZELTO_ERROR_AREA_OPERATION;
    // A handle that is already set keeps its strip, so reserving twice does not make a second one.
    if (operation == ZELTO_AREA_RESERVE && !*area.handle)
        *area.handle = reinterpret_cast<void*>(spaces.Reserve(area.flags & ZELTO_AREA_SIDE_MASK, area.size));
    const ScreenSpaces::Strip* strip = FindStrip(spaces, area);
    // A handle that is set but matches no strip gets a different error from one that is null.
    if (!strip)
        return *area.handle ? ZELTO_ERROR_NO_AREA : ZELTO_ERROR_NULL;

    if (operation == ZELTO_AREA_QUERY) {
        // The answer goes back in the same structure: the query bit makes way for the strip's
        // side. A query changes no layout.
        area.flags = (area.flags & ~ZELTO_AREA_QUERY) | strip->side;
        area.size = strip->size;
        area.window = GetViewWindow();
        area.rect = RectOfStrip(*strip);
        return ZELTO_OK;
    }
    if (operation == ZELTO_AREA_RELEASE)
        spaces.Release(strip->number);
    spaces.LayoutScreenSpaces();
    // Anew: the plugins have heard of the layout, and may have changed the strips.
    strip = FindStrip(spaces, area);
    // This is how a release ends, and also a request whose strip was released during the layout.
    if (!strip)
        return ZELTO_OK;
    area.rect = RectOfStrip(*strip);
    return strip->HasSide() ? ZELTO_OK : ZELTO_ERROR_AREA_OPERATION;
}

} // namespace zelto
