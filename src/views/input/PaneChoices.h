#pragma once

#include "controls/commands/CommandId.h"
#include "views/input/Gesture.h"
#include "views/projection/ViewType.h"
#include "views/settings/ViewSettings.h"

#include <QtGlobal>

#include <algorithm>

// The commands that choose one of several values for a pane, in the order of its menus.
namespace zelto {

template <class Value>
struct PaneChoice {
    CommandId command;
    Value value;
    const char* text; ///< null: in no menu
};

inline constexpr PaneChoice<RenderMode> kRenderModeChoices[] = {
    {CommandId::PaneTextured, RenderMode::Textured, QT_TRANSLATE_NOOP("PaneMenu", "Textured")},
    {CommandId::PaneSolid, RenderMode::Solid, QT_TRANSLATE_NOOP("PaneMenu", "Solid")},
    {CommandId::PaneWireframe, RenderMode::Wireframe, QT_TRANSLATE_NOOP("PaneMenu", "Wireframe")},
    {CommandId::PaneHiddenLine, RenderMode::HiddenLine, QT_TRANSLATE_NOOP("PaneMenu", "Hidden Line")},
    {CommandId::PaneSmoothWireframe, RenderMode::SmoothWireframe,
     QT_TRANSLATE_NOOP("PaneMenu", "Wireframe (Antialiased)")},
    {CommandId::PanePoints, RenderMode::Points, QT_TRANSLATE_NOOP("PaneMenu", "Points")},
};

inline constexpr PaneChoice<ViewType> kViewTypeChoices[] = {
    {CommandId::PaneTop, ViewType::Top, QT_TRANSLATE_NOOP("PaneMenu", "Top   (XY)")},
    {CommandId::PaneFront, ViewType::Front, QT_TRANSLATE_NOOP("PaneMenu", "Front (XZ)")},
    {CommandId::PaneSide, ViewType::Side, QT_TRANSLATE_NOOP("PaneMenu", "Side  (YZ)")},
    {CommandId::PaneUV, ViewType::UV, nullptr},
};

inline constexpr PaneChoice<Gesture> kLockChoices[] = {
    {CommandId::PaneZoom, Gesture::Zoom, QT_TRANSLATE_NOOP("PaneMenu", "Zoom\tAlt")},
    {CommandId::PanePan, Gesture::Pan, QT_TRANSLATE_NOOP("PaneMenu", "Pan\tCtrl")},
    {CommandId::PaneTrack, Gesture::Track, QT_TRANSLATE_NOOP("PaneMenu", "Track\tAlt-Ctrl")},
    {CommandId::PaneDolly, Gesture::Dolly, QT_TRANSLATE_NOOP("PaneMenu", "Dolly\tAlt-Shift")},
    {CommandId::PaneSelect, Gesture::Select, QT_TRANSLATE_NOOP("PaneMenu", "Select\tShift")},
};

/// The cameras have the commands from `CommandId::PaneFirstCamera` on.
inline constexpr int kMostMenuCameras = 20;

/// Null when the command is none of them.
template <class Value, size_t N>
const PaneChoice<Value>* FindChoice(const PaneChoice<Value> (&choices)[N], CommandId command)
{
    const auto* found = std::ranges::find(choices, command, &PaneChoice<Value>::command);
    return found == std::end(choices) ? nullptr : found;
}

} // namespace zelto
