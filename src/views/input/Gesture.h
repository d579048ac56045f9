#pragma once

#include <Qt>

namespace zelto {

struct MouseModeModifiers;

/// What a drag with the left button does.
enum class Gesture {
    None,
    Edit,
    Select,
    SecondSelect,
    RenderRegion,
    Pan,
    Zoom,
    ZoomToRectangle,
    Track,
    Dolly,
};

/// `Edit` without keys; `None` for keys that mean nothing.
Gesture GestureForKeys(Qt::KeyboardModifiers held, const MouseModeModifiers& table, bool perspective);

} // namespace zelto
