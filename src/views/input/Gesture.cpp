#include "views/input/Gesture.h"

#include "controls/commands/MouseModeModifiers.h"

namespace zelto {
namespace {

struct Binding {
    Qt::KeyboardModifiers MouseModeModifiers::*keys;
    Gesture flat;
    Gesture perspective;
};

constexpr Binding kBindings[] = {
    {&MouseModeModifiers::dolly, Gesture::ZoomToRectangle, Gesture::Dolly},
    {&MouseModeModifiers::region, Gesture::SecondSelect, Gesture::RenderRegion},
    {&MouseModeModifiers::select, Gesture::Select, Gesture::Select},
    {&MouseModeModifiers::track, Gesture::Pan, Gesture::Track},
    {&MouseModeModifiers::pan, Gesture::Pan, Gesture::Pan},
    {&MouseModeModifiers::zoom, Gesture::Zoom, Gesture::Zoom},
};

} // namespace

Gesture GestureForKeys(Qt::KeyboardModifiers held, const MouseModeModifiers& table, bool perspective)
{
    held &= Qt::ShiftModifier | Qt::ControlModifier | Qt::AltModifier;
    if (!held)
        return Gesture::Edit;
    for (const Binding& binding : kBindings) {
        if (held == table.*binding.keys)
            return perspective ? binding.perspective : binding.flat;
    }
    return Gesture::None;
}

} // namespace zelto
