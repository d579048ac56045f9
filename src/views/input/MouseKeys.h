#pragma once

#include <QtCore/qnamespace.h>

namespace zelto {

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

/// The keys that choose a gesture. The command list binds them through `PaneCommand::kPan` to `kRegion`.
struct MouseKeys {
    Qt::KeyboardModifiers pan = Qt::ControlModifier;
    Qt::KeyboardModifiers zoom = Qt::AltModifier;
    Qt::KeyboardModifiers track = Qt::AltModifier | Qt::ControlModifier;
    Qt::KeyboardModifiers dolly = Qt::AltModifier | Qt::ShiftModifier;
    Qt::KeyboardModifiers select = Qt::ShiftModifier;
    Qt::KeyboardModifiers region = Qt::ShiftModifier | Qt::ControlModifier;

    /// `Edit` without keys; `None` for keys that mean nothing.
    Gesture GestureFor(Qt::KeyboardModifiers held, bool perspective) const;
};

} // namespace zelto
