#pragma once

#include "views/paint/PaintList.h"
#include "views/paint/PaneColors.h"
#include "views/paint/WireGeometry.h"

namespace zelto {

class GeometryCache;
class Object;
class ObjectRef;
class Wire;
struct GlobalState;
struct SceneView;

/// Walks a scene and decides what a pane shows of each object, where and in which color. It needs no OpenGL.
class CObjectPainter {
public:
    CObjectPainter(const SceneView& view, GeometryCache& geometry, PaintList& list);

    /// Appends all objects, then the cameras, to the list.
    void PaintScene();

private:
    /// What an object hands down to those inside it.
    struct Inherited {
        const Matrix4* displacement = nullptr; ///< from where objects stand to where they are shown
        ObjectRef* picked = nullptr;           ///< the outermost reference that shows them
        const ObjectRef* reference = nullptr;  ///< the innermost one
        Color color = kNoColor;
        bool selected = false;
        bool highlighted = false;
    };
    /// One object while its wires are painted.
    struct Brush {
        BaseObject& object;
        const Inherited& inherited;
        Matrix4 placement;
        Color faceColor;
        Color wireColor;
        unsigned flags;
    };

    void Paint(BaseObject& object, Inherited inherited);
    void PaintReference(ObjectRef& reference, const Matrix4& placement, Inherited inherited);
    void PaintAttachments(const Object& object, const Matrix4& placement, const Inherited& inherited);
    void PaintObject(const Wire& wire, const Brush& brush);
    void PaintFaces(const WireGeometry& geometry, const Brush& brush, bool twoSided);
    PaintItem& Add(const WireGeometry& geometry, const Brush& brush, PaintLayer layer, PaintShape shape, Rgba color);

    Color ColorOf(const BaseObject& object, const Inherited& inherited) const;
    Color OwnOrLayerColor(const BaseObject& object) const;
    Color PartColor(const WireGeometry::Part& part, const Brush& brush) const;
    /// Of an evaluated object, which may be shown by a reference.
    Color MemberColor(const BaseObject* member, const Brush& brush) const;
    bool ShowsLocalAxes(const BaseObject& object, const Inherited& inherited) const;

    const SceneView& m_view;
    const GlobalState& m_state;
    const PaneColors m_colors;
    GeometryCache& m_geometry;
    PaintList& m_list;
    std::vector<const ObjectRef*> m_openReferences;
    int m_copies = 0; ///< objects with a wire that were painted through references so far
    int m_visits = 0; ///< all that was walked through references
};

} // namespace zelto
