#pragma once

#include "foundation/Maths.h"
#include "views/input/PaneCursor.h"

#include <optional>

namespace zelto {

class BaseObject;
class BaseView;
class Wire;

/// What is painted of an object in the render modes that show faces.
namespace PaintFlag {
constexpr unsigned kPoints = 0x1;
constexpr unsigned kEdges = 0x2;   ///< edges over the faces of objects that are not selected
constexpr unsigned kOutline = 0x4; ///< face outlines and edges of the selected object
constexpr unsigned kFaces = 0x8;
constexpr unsigned kTextures = 0x10;
constexpr unsigned kDefault = kOutline | kFaces | kTextures;
} // namespace PaintFlag

/// An edit mode's say in what the panes show. The class itself answers as the default edit mode does.
class EditModePainter {
public:
    virtual ~EditModePainter() = default;

    /// Whether the object is painted at all. `paintFlags` comes in as `PaintFlag::kDefault`.
    virtual bool ShouldPaint(const BaseView&, const BaseObject&, unsigned& /*paintFlags*/) const { return true; }
    /// By default the wires that are marked as shown in the panes.
    virtual bool ShouldPaintWire(const BaseView& pane, const Wire& wire) const;
    /// The object whose points, edges or faces are being edited; null in the default edit mode.
    virtual const BaseObject* GetEditedObject() const { return nullptr; }
    /// Nearer faces then hide farther ones even in a pane that lets lines show through.
    virtual bool KeepsFacesInOrder() const { return false; }
    /// Acts on the whole scene before the view, for editing in an object's own frame; none is the identity.
    virtual std::optional<Matrix4> GetModelTransform() const { return std::nullopt; }

    /// Draws over the scene with plain OpenGL: the context is current and its matrices map world coordinates.
    virtual void DrawOverlay(BaseView&) {}
    /// The same in a UV pane, where it takes the place of the scene.
    virtual void DrawUVOverlay(BaseView&) {}

    /// The cursor of `MouseMode::EditDrag`.
    virtual PaneCursor GetEditDragCursor() const { return PaneCursor::Arrow; }
    /// The cursor while the select key is held.
    virtual PaneCursor GetSelectCursor() const { return PaneCursor::Select; }
};

} // namespace zelto
