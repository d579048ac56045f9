/*
 * Walks the document's objects and cameras and appends to a PaintList the items that a pane has to
 * draw. Paint settles visibility, selection and color for one object, hands its wires to
 * PaintObject, then goes on to group members, reference targets and attachments. Each Paint call
 * has its own copy of Inherited, so what it changes reaches only what lies below it. Add turns
 * each decision on a wire into an item. The counts of copies and visits run on for the painter's
 * whole life, so a second PaintScene would start with those of the first.
 */
#include "views/paint/CObjectPainter.h"

#include "foundation/settings/GlobalState.h"
#include "model/AllObjects.h"
#include "model/CZeltoDoc.h"
#include "model/ObjectConstraints.h"
#include "views/EditModePainter.h"
#include "views/paint/GeometryCache.h"
#include "views/paint/Guides.h"
#include "views/paint/SceneView.h"

#include <algorithm>

namespace zelto {
namespace {

constexpr Color kNormalsColor = 0xffffc8;
/// References to references multiply; a pane shows no more of them than leaves it usable.
constexpr int kMaxCopies = 250000;
/// Groups and references show nothing themselves, yet each takes time.
constexpr int kMaxVisits = 8 * kMaxCopies;

// The scheme's default counts as no color here, yet OwnOrLayerColor turns it into the plain object
// color when it is an object's own.
bool IsSet(Color color)
{
    return color != kNoColor && color != kSchemeDefaultColor;
}

bool IsJoint(const BaseObject& object)
{
    return object.GetConstraints() && object.GetConstraints()->GetAxisFlags();
}

bool HasBone(const BaseObject& object)
{
    if (!IsJoint(object))
        return false;
    // Ancestors that are not joints are passed over, so a plain group between two joints does not
    // cost the lower one its bone.
    const BaseObject* above = object.GetParent();
    while (above && !IsJoint(*above))
        above = above->GetParent();
    return above != nullptr;
}

/// Null when faces with that index have none.
const std::string* MaterialOfFaces(const Object& object, int index)
{
    // Without a material list there is at most one texture, for index 0. The result points at a
    // string that is not copied, and paint items keep that pointer.
    if (!object.Supports(Capability::MaterialList))
        return index == 0 && object.GetTextureLink() ? &object.GetTextureLink()->GetName() : nullptr;
    const std::vector<std::string>& names = object.GetSubTextureNames();
    return index >= 0 && index < std::ssize(names) ? &names[index] : nullptr;
}

Matrix4 Displace(const Matrix4& matrix, const Matrix4* displacement)
{
    // Vectors are rows here, so the object's own matrix applies first and the displacement after
    // it.
    return displacement ? matrix * *displacement : matrix;
}

} // namespace

CObjectPainter::CObjectPainter(const SceneView& view, GeometryCache& geometry, PaintList& list)
    : m_view(view), m_state(view.document.GetContext().state), m_colors(m_state), m_geometry(geometry), m_list(list)
{
}

void CObjectPainter::PaintScene()
{
    // The objects get a pointer to this local, so it has to last through the loop. Cameras are
    // painted without the edit mode's transform.
    const std::optional<Matrix4> transform = m_view.editMode ? m_view.editMode->GetModelTransform() : std::nullopt;
    for (const auto& object : m_view.document.GetObjectList())
        Paint(*object, {.displacement = transform ? &*transform : nullptr, .color = m_colors.object});
    for (const auto& camera : m_view.document.GetCameraList()) {
        if (camera.get() != m_view.lookingThrough)
            Paint(*camera, {.color = m_colors.object});
    }
}

void CObjectPainter::Paint(BaseObject& object, Inherited inherited)
{
    // Inside a reference the object's own visibility and selection are not asked: a target that is
    // not drawn itself can still appear through its reference, and its copies are marked only if
    // something on the way to them was selected or highlighted.
    if (inherited.reference) {
        ++m_visits;
        m_copies += object.AsObject() && !object.GetCurrentWire().IsEmpty();
    } else {
        // This also leaves out everything below the object.
        if (!m_view.document.IsDrawn(object))
            return;
        inherited.selected |= &object == m_view.selected;
        inherited.highlighted |= &object == m_view.highlighted;
    }
    if (ShowsLocalAxes(object, inherited))
        AddLocalAxes(m_list, Displace(object.GetMatrix(), inherited.displacement), m_view.projection, m_colors);

    // The resolved color is handed down before selection and highlighting change the brush, so a
    // colorless child takes its parent's real color and not the selection color.
    const Color color = ColorOf(object, inherited);
    inherited.color = color;

    // The brush refers to this call's Inherited and must not outlive it. Its placement already
    // contains the displacement.
    Brush brush{object, inherited, Displace(object.GetEffectiveMatrix(), inherited.displacement),
                color,  color,     PaintFlag::kDefault};
    if (inherited.selected) {
        brush.wireColor = object.GetType() == ObjectType::Camera ? m_colors.cameraSelected : m_colors.selected;
        // Textured panes keep a selected object's own face color and mark it by its lines only.
        if (m_view.settings.renderMode != RenderMode::Textured)
            brush.faceColor = m_colors.object;
    }
    // This comes after the selection so that highlighting wins over it.
    if (inherited.highlighted)
        brush.faceColor = brush.wireColor = m_colors.highlighted;
    // A refusal ends the whole branch: group members, reference targets and attachments are
    // skipped too. Local axes have been added by then.
    if (m_view.editMode && !m_view.editMode->ShouldPaint(*m_view.pane, object, brush.flags))
        return;

    for (int i = 0; i < object.GetWireCount(); ++i) {
        const Wire& wire = object.GetWire(i);
        // In an edit mode the mode alone decides on each wire, and the wire's own shown flag is
        // not asked.
        if (m_view.editMode ? m_view.editMode->ShouldPaintWire(*m_view.pane, wire) : wire.GetFlags(Wire::kShown))
            PaintObject(wire, brush);
    }
    if (object.GetType() == ObjectType::ObjectRef) {
        // The members of an evaluated group are not walked, since its own wires stand for them;
        // PartColor still looks up the member behind each part.
        PaintReference(static_cast<ObjectRef&>(object), brush.placement, inherited);
    } else if (const Group* group = object.AsGroup(); group && !group->IsEvaluated()) {
        for (const auto& child : group->GetChildList())
            Paint(*child, inherited);
    }
    if (object.AsObject() && m_view.settings.renderMode != RenderMode::Points)
        PaintAttachments(*object.AsObject(), brush.placement, inherited);
}

void CObjectPainter::PaintReference(ObjectRef& reference, const Matrix4& placement, Inherited inherited)
{
    Object* target = reference.GetTarget();
    // A reference that is still open further up would lead round in a circle. It can be painted
    // again once that walk has closed it.
    if (!target || std::ranges::count(m_openReferences, &reference))
        return;
    // The limits are tested only on entering a target, so a target with many members can run past
    // them.
    if (m_copies >= kMaxCopies || m_visits >= kMaxVisits) {
        m_list.isCutShort = true;
        return;
    }
    // This takes away the target's own place and puts the reference's in its stead, while members
    // keep their offset. By shifts alone, a target at 10 with a member at 12, placed at 100, shows
    // them at 100 and 102. An outer displacement is already in the placement, so the new one
    // replaces it.
    const Matrix4 displacement = target->GetEffectiveInverseMatrix() * reference.PlaceTarget(placement);
    inherited.displacement = &displacement;
    inherited.reference = &reference;
    // Picking a nested copy therefore yields the outermost reference, not one inside its target.
    if (!inherited.picked)
        inherited.picked = &reference;

    // The entry must stay for exactly as long as the target is walked, as the test for circles
    // relies on it. The displacement handed down lives in this call as well.
    m_openReferences.push_back(&reference);
    Paint(*target, inherited);
    m_openReferences.pop_back();
}

void CObjectPainter::PaintAttachments(const Object& object, const Matrix4& placement, const Inherited& inherited)
{
    if (m_view.tools.inverseKinematics && HasBone(object)) {
        // HasBone has found a joint further up, so there is a parent. Its origin is brought into
        // the object's own space, and the placement then carries the bone along when a reference
        // shows the object elsewhere.
        const Vector3 parentOrigin = object.GetParent()->GetMatrix().Row(3) * object.GetEffectiveInverseMatrix();
        AddBone(m_list, parentOrigin, placement, m_colors);
    }
    if (BoundingBox* bound = object.GetBound()) {
        // The bound does not take over its owner's selection, but Paint still marks it when it is
        // itself the selected object.
        Inherited unselected = inherited;
        unselected.selected = false;
        Paint(*bound, unselected);
    }
    // What is mapped by UV coordinates does not lie where the outlines of its pictures would.
    TextureLink* link = object.UsesUVMapping() ? nullptr : object.GetTextureLink();
    // With the proxies switched off, a link appears only while it is the selected object itself.
    if (link && (m_state.TextureProxies || link == m_view.selected))
        Paint(*link, inherited);
}

void CObjectPainter::PaintObject(const Wire& wire, const Brush& brush)
{
    if (wire.IsEmpty())
        return;
    const WireGeometry& geometry = m_geometry.Get(wire);
    const ViewSettings& settings = m_view.settings;
    const bool selected = brush.inherited.selected;
    const Rgba lineColor = ToRgba(brush.wireColor, settings.alpha);
    // The edges of the edited mesh leave out its hidden faces, which the outline does not.
    const bool edited = m_view.editMode && m_view.editMode->GetEditedObject() == &brush.object;
    const auto hiddenParts = edited ? std::ranges::count(geometry.parts, true, &WireGeometry::Part::hidden) : 0;
    // The first test matters for a wire without parts: 0 hidden of 0 would otherwise count as all
    // hidden, and its edges would be lost.
    if (hiddenParts > 0 && hiddenParts == std::ssize(geometry.parts))
        return;

    if (settings.renderMode == RenderMode::Points) {
        Add(geometry, brush, PaintLayer::Lines, PaintShape::Points,
            ToRgba(selected ? brush.wireColor : brush.faceColor));
        return;
    }
    if (settings.IsWireframe() || wire.GetFlags(Wire::kEdgesOnly)) {
        // A height field's own edges are only its base.
        const bool everySide = brush.object.GetType() == ObjectType::HeightField;
        // In wireframe the selected lines go to a layer of their own, apart from those of other
        // objects.
        Add(geometry, brush, selected && settings.IsWireframe() ? PaintLayer::OnTop : PaintLayer::Lines,
            everySide ? PaintShape::Outline : PaintShape::Edges, lineColor);
        return;
    }
    if (brush.flags & PaintFlag::kPoints)
        Add(geometry, brush, PaintLayer::Lines, PaintShape::Points, ToRgba(brush.faceColor));
    // Without faces the edges are all there is to see, so they are added whatever the brush's
    // flags say.
    if (geometry.parts.empty()) {
        Add(geometry, brush, PaintLayer::OnTop, PaintShape::Edges, lineColor);
        return;
    }
    if (brush.flags & PaintFlag::kFaces)
        PaintFaces(geometry, brush, wire.GetFlags(Wire::kTwoSided));
    if (selected && (brush.flags & PaintFlag::kOutline))
        Add(geometry, brush, PaintLayer::SelectedOutline, hiddenParts ? PaintShape::Edges : PaintShape::Outline,
            lineColor);
    else if (!selected && (brush.flags & PaintFlag::kEdges))
        Add(geometry, brush, PaintLayer::OnTop, PaintShape::Edges, lineColor);
}

void CObjectPainter::PaintFaces(const WireGeometry& geometry, const Brush& brush, bool twoSided)
{
    const ViewSettings& settings = m_view.settings;
    const bool selected = brush.inherited.selected;
    const bool edited = selected && m_view.editMode && m_view.editMode->GetEditedObject() == &brush.object;
    const Object* object = brush.object.AsObject();
    const bool mapped = object && object->UsesUVMapping();
    // Texturing takes all four: UV mapping, coordinates in the geometry, a textured pane and the
    // brush's flag. A true value also implies that object is not null.
    const bool textured = mapped && geometry.hasTexCoords && settings.renderMode == RenderMode::Textured &&
                          (brush.flags & PaintFlag::kTextures);
    int alpha = settings.alpha;
    // A selected object with UV mapping ignores the pane's general alpha: it is opaque, or uses
    // the alpha for selections while its mesh is edited. Without UV mapping the general alpha
    // stays.
    if (mapped && selected)
        alpha = edited ? settings.alphaSelected : ViewSettings::kOpaque;

    for (const WireGeometry::Part& part : geometry.parts) {
        if (part.hidden && edited)
            continue;
        // In unlit modes the faces go to the layer of occluders, and the outline added after the
        // loop shows an unselected object. A selected one gets its outline from PaintObject.
        PaintItem& item = Add(geometry, brush, settings.IsLit() ? PaintLayer::Faces : PaintLayer::Occluders,
                              PaintShape::Faces, ToRgba(PartColor(part, brush), alpha));
        // The index comes from the part's address, so the loop has to run over references, not
        // copies.
        item.part = int(&part - geometry.parts.data());
        item.twoSided = twoSided;
        if (textured) {
            item.material = MaterialOfFaces(*object, part.material);
            // Objects with a material list name a material for each part and pass no link.
            item.link = object->Supports(Capability::MaterialList) ? nullptr : object->GetTextureLink();
        }
        m_list.paintedTriangles += part.triangles;
        m_list.paintedQuads += part.quads;
    }
    if (!settings.IsLit() && !selected)
        Add(geometry, brush, PaintLayer::Lines, PaintShape::Outline, ToRgba(brush.faceColor));
    if (m_view.tools.showNormals)
        Add(geometry, brush, PaintLayer::Lines, PaintShape::Normals, ToRgba(kNormalsColor));
}

PaintItem& CObjectPainter::Add(const WireGeometry& geometry, const Brush& brush, PaintLayer layer, PaintShape shape,
                               Rgba color)
{
    const Matrix4& matrix = brush.placement;
    PaintItem& item = m_list.items.emplace_back();
    item.picked = brush.inherited.picked ? brush.inherited.picked : &brush.object;
    // Only the address is kept, so the geometry has to stay in the cache until the list has been
    // used.
    item.geometry = &geometry;
    item.selected = brush.inherited.selected;
    item.layer = layer;
    item.shape = shape;
    // A negative determinant means that the placement mirrors, which reverses the winding of the
    // faces. A scale of (-1, 1, 1) gives (0, 0, -1) for the cross product and -1 in all. Other
    // shapes have no winding to correct.
    item.mirrored =
        shape == PaintShape::Faces && DotProduct(CrossProduct(matrix.Row(0), matrix.Row(1)), matrix.Row(2)) < 0.0;
    item.instance.color = color;
    // The matrix is stored as three columns of four floats, with the shift from row 3 last in
    // each. The fourth column is left out, as it is constant for an affine placement.
    for (int column = 0; column < 3; ++column) {
        for (int row = 0; row < 4; ++row)
            item.instance.columns[column][row] = float(matrix[row][column]);
    }
    return item;
}

Color CObjectPainter::ColorOf(const BaseObject& object, const Inherited& inherited) const
{
    if (object.GetType() == ObjectType::BoundingBox)
        return m_colors.bound;
    if (object.GetType() == ObjectType::TextureLink)
        return m_colors.texture;

    Color color = object.GetCachedColor();
    // Through a reference, the innermost reference's own or layer color comes first, then that of
    // the object shown. The cached color is not used there.
    if (inherited.reference) {
        color = OwnOrLayerColor(*inherited.reference);
        if (!IsSet(color))
            color = OwnOrLayerColor(object);
    }
    if (!IsSet(color))
        color = inherited.color;
    // Cameras and lights get their special colors only when the search ended at the plain object
    // color; any other color stays.
    if (color != m_colors.object)
        return color;
    if (object.GetType() == ObjectType::Camera)
        return m_colors.camera;
    return object.AsLight() ? m_colors.light : color;
}

Color CObjectPainter::OwnOrLayerColor(const BaseObject& object) const
{
    // An own color, even the scheme's default, keeps the layers from being asked.
    if (object.GetOwnColor() != kNoColor)
        return object.GetOwnColor() == kSchemeDefaultColor ? m_colors.object : object.GetOwnColor();
    // The first visible layer with a color decides, in the order of the object's list; numbers
    // without a layer are passed over.
    for (const int id : object.GetLayers()) {
        const Layer* layer = m_view.document.GetLayer(id);
        if (layer && layer->IsVisible() && IsSet(layer->GetColor()))
            return layer->GetColor();
    }
    return kNoColor;
}

Color CObjectPainter::PartColor(const WireGeometry::Part& part, const Brush& brush) const
{
    // This has to come first, since MemberColor would give a member its own color and lose the
    // highlighting.
    if (brush.inherited.highlighted)
        return m_colors.highlighted;
    if (brush.object.GetType() == ObjectType::Blob && m_view.settings.renderMode == RenderMode::Textured) {
        // For blobs the sign of the material number, not its value, chooses the color.
        if (brush.inherited.selected)
            return part.material < 0 ? m_colors.blobNegativeSelected : m_colors.blobPositiveSelected;
        return part.material < 0 ? m_colors.blobNegative : m_colors.blobPositive;
    }
    return MemberColor(part.source ? m_view.document.FindObject(part.source) : nullptr, brush);
}

Color CObjectPainter::MemberColor(const BaseObject* member, const Brush& brush) const
{
    // The recursion over the parents ends here, at the evaluated object itself or above the
    // topmost parent. A part without a known source also gets the face color.
    if (!member || member == &brush.object)
        return brush.faceColor;
    Inherited inherited = brush.inherited;
    // The parent's color is found first, so a member without one takes that of the nearest parent
    // that has one: a colorless member of a red group is red.
    inherited.color = MemberColor(member->GetParent(), brush);
    Color color = ColorOf(*member, inherited);
    const Object* shown = member->AsObject();
    // A member may be a reference to a reference. Each step falls back on the color found so far,
    // so the color of an outer reference lasts until a later one brings its own.
    while (shown && shown->AsReference() && shown->AsReference()->GetTarget()) {
        inherited.reference = shown->AsReference();
        inherited.color = color;
        shown = inherited.reference->GetTarget();
        color = ColorOf(*shown, inherited);
    }
    return color;
}

bool CObjectPainter::ShowsLocalAxes(const BaseObject& object, const Inherited& inherited) const
{
    // A camera's frame is the world's, and an attachment's would double its owner's.
    if (object.GetType() == ObjectType::Camera)
        return false;
    // The selected object shows its axes in each mode but None, even if it is a texture link or a
    // bound. Its copies in references fall under the general rules below.
    if (&object == m_view.selected && !inherited.reference)
        return m_state.ShowLocalAxis != LocalAxes::None;
    if (object.GetType() == ObjectType::TextureLink || object.GetType() == ObjectType::BoundingBox)
        return false;
    return m_state.ShowLocalAxis == LocalAxes::All ||
           (m_state.ShowLocalAxis == LocalAxes::SelectedAndDescendants && inherited.selected);
}

} // namespace zelto
