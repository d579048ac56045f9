#pragma once

namespace zelto {

class BaseObject;
class GeometryCache;
struct IntRect;
struct SceneView;

/// What the view shows nearest to the viewer inside a rectangle of pixels, or null. Only what is painted counts:
/// faces in the solid modes, lines in a wireframe. Of two at the same depth the one first in the scene wins.
BaseObject* PickObject(const SceneView& view, GeometryCache& geometry, const IntRect& rectangle);

} // namespace zelto
