#pragma once

#include <QFlags>

namespace zelto {

/// What an edit changed, and so what has to be rebuilt and who has to look again.
enum class Change {
    Value = 0x01,      ///< A plain parameter: the panes are redrawn.
    Shape = 0x02,      ///< A parameter that the object's wire is built from.
    Tree = 0x04,       ///< What the lists of objects show: membership, order, marks.
    Transform = 0x08,  ///< Scale, rotation or translation: undoable, and the matrices are rebuilt.
    CameraView = 0x10, ///< What a camera sees: the panes that show it follow.
    Color = 0x20,      ///< The display color, which members inherit.
    Renamed = 0x40,    ///< The object's name.
};
Q_DECLARE_FLAGS(Changes, Change)
Q_DECLARE_OPERATORS_FOR_FLAGS(Changes)

} // namespace zelto
