#pragma once

#include <Qt>

namespace zelto {

/// The keys to hold for each mouse gesture in a pane, as the command list gives them. A gesture
/// that the list leaves out has `Qt::NoModifier`.
struct MouseModeModifiers {
    Qt::KeyboardModifiers pan = Qt::ControlModifier;
    Qt::KeyboardModifiers zoom = Qt::AltModifier;
    Qt::KeyboardModifiers track = Qt::ControlModifier | Qt::AltModifier;
    Qt::KeyboardModifiers dolly = Qt::AltModifier | Qt::ShiftModifier;
    Qt::KeyboardModifiers select = Qt::ShiftModifier;
    Qt::KeyboardModifiers region = Qt::ControlModifier | Qt::ShiftModifier;
};

} // namespace zelto
