#pragma once

class QCursor;

namespace zelto {

enum class PaneCursor {
    Arrow,
    Select,
    SecondSelect,
    Pan,
    Pan3D,
    Zoom,
    Track,
    Dolly,
    Orbit,
    Move,
    InverseKinematics,
    Rotate,
    Scale,
    RenderRegion,
    InsertNode,
    DeleteNode,
    AddPoints,
    RemovePoints,
    TogglePoints,
    MoveFaces,
    ExtrudeFaces,
    ScaleFaces,
    InsetFaces,
};

/// The cursor's picture, sharp on a screen with that many device pixels per pixel.
QCursor MakePaneCursor(PaneCursor cursor, double pixelRatio);

} // namespace zelto
