#pragma once

namespace zelto {

/// What a drag with the left button does to the selection. Plugins know the modes by these numbers.
enum class MouseMode {
    EditDrag = 10, ///< the edit mode's own drag
    Move = 11,
    UniformScale = 13,
    Scale = 16,
    Rotate = 19,
};

/// The switches of the tool bar. The edit session owns them; panes and pages read them.
struct ToolSwitches {
    MouseMode mouseMode = MouseMode::Move;
    bool axisEnabledX = true; ///< drags may move along this axis
    bool axisEnabledY = true;
    bool axisEnabledZ = true;
    bool inverseKinematics = false;
    bool localCoordinates = false; ///< drags change the selected object's local coordinate system
    bool showNormals = false;
    bool showGroupingAdvice = false;

    bool operator==(const ToolSwitches&) const = default;
};

} // namespace zelto
