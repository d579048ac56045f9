/*
 * Keeps the state common to everything in a scene and works out what follows from it and from the
 * parents. Setters filter their input and store it; the world matrix and the displayed color are
 * cached, and go stale until `UpdateMatrix` and `ResolveColor` run. Both start from the parent's
 * cached values, so parents have to be brought up to date first. Visibility and locking are
 * instead worked out along the parents at each call.
 */
#include "model/BaseObject.h"

#include "foundation/settings/GlobalState.h"
#include "model/CZeltoDoc.h"
#include "model/ObjectConstraints.h"
#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"
#include "model/file/SceneFormat.h"
#include "model/objects/groups/Group.h"
#include "model/objects/groups/ObjectRef.h"
#include "model/objects/lights/Light.h"

#include <algorithm>

namespace zelto {

namespace {

Color ChosenColor(const BaseObject& object, Color inherited)
{
    if (object.GetOwnColor() != kNoColor)
        return object.GetOwnColor();
    for (int id : object.GetLayers()) {
        const Layer* layer = object.GetDocument().GetLayer(id);
        // An id without a layer, a hidden layer and one without a color are passed over, so the
        // order of the layers decides.
        if (layer && layer->IsVisible() && layer->GetColor() != kNoColor)
            return layer->GetColor();
    }
    return inherited;
}

Color DisplayColor(const BaseObject& object, Color inherited)
{
    const Color color = ChosenColor(object, inherited);
    // The scheme's default may itself be the chosen color: an object that owns it shows the
    // wireframe color even inside a colored group.
    if (color == kSchemeDefaultColor || color == kNoColor)
        return object.GetDocument().GetContext().state.GetColor("Wireframe", "Default");
    return color;
}

Color InheritedColor(const BaseObject& object)
{
    return object.GetParent() ? object.GetParent()->GetCachedColor() : kSchemeDefaultColor;
}

} // namespace

BaseObject::BaseObject(CZeltoDoc& document, ObjectType type) : m_document(&document), m_type(type)
{
    // There is at least one wire from the start; `GetFirstWire` and `FindCurrentWire` rely on it.
    AddWire();
}

// Id and parent are not copied: the new object has id 0 and no parent until it is given them.
BaseObject::BaseObject(const BaseObject& other)
    : m_document(other.m_document), m_type(other.m_type), m_name(other.m_name), m_matrix(other.m_matrix),
      m_inverse(other.m_inverse), m_cachedColor(other.m_cachedColor), m_wires(other.m_wires)
{
    CopyAttributes(other);
    // The copied wires still refer to the other object and must be told their new owner.
    for (Wire& wire : m_wires)
        wire.SetOwner(*this);
}

void BaseObject::CopyAttributes(const BaseObject& other)
{
    m_scale = other.m_scale;
    m_rotate = other.m_rotate;
    m_translate = other.m_translate;
    m_ownColor = other.m_ownColor;
    m_visibility = other.m_visibility;
    m_visibilityMode = other.m_visibilityMode;
    m_layers = other.m_layers;
    SetConstraints(other.GetConstraints());
}

BaseObject::~BaseObject() = default;

int BaseObject::Supports(Capability) const
{
    return 0;
}

Object* BaseObject::AsObject()
{
    // `as_const` picks the const overload; without it the method would call itself forever.
    // Casting the const away is fine, as this object was not const to begin with.
    return const_cast<Object*>(std::as_const(*this).AsObject());
}

const Object* BaseObject::AsObject() const
{
    const bool isAttachment = m_type == ObjectType::TextureLink || m_type == ObjectType::Coordinates;
    return isAttachment ? nullptr : static_cast<const Object*>(this);
}

Group* BaseObject::AsGroup()
{
    return const_cast<Group*>(std::as_const(*this).AsGroup());
}

const Group* BaseObject::AsGroup() const
{
    // The cast is not checked at run time, so only types whose class derives from `Group` may be
    // listed here.
    return m_type == ObjectType::Group || m_type == ObjectType::CSG ? static_cast<const Group*>(this) : nullptr;
}

Light* BaseObject::AsLight()
{
    return const_cast<Light*>(std::as_const(*this).AsLight());
}

const Light* BaseObject::AsLight() const
{
    const bool isLight =
        m_type == ObjectType::Light || m_type == ObjectType::SpotLight || m_type == ObjectType::AreaLight;
    return isLight ? static_cast<const Light*>(this) : nullptr;
}

ObjectRef* BaseObject::AsReference()
{
    return const_cast<ObjectRef*>(std::as_const(*this).AsReference());
}

const ObjectRef* BaseObject::AsReference() const
{
    return m_type == ObjectType::ObjectRef ? static_cast<const ObjectRef*>(this) : nullptr;
}

void BaseObject::SetName(std::string_view name)
{
    // A material's name may be longer than an object's, and its link must not lose it.
    m_name = CutToBytes(name, m_type == ObjectType::TextureLink ? mdl::kMaxStringBytes : NameTable::kMaxNameBytes);
}

bool BaseObject::IsWithin(const BaseObject& ancestor) const
{
    for (const BaseObject* object = this; object; object = object->m_parent) {
        if (object == &ancestor)
            return true;
    }
    return false;
}

void BaseObject::SetScale(const Vector3& scale)
{
    // A scale with an infinite or undefined part is ignored as a whole, and the old one stays.
    if (!scale.IsFinite())
        return;
    m_scale = m_constraints ? m_constraints->Clamp(m_constraints->scale, scale) : scale;
    // Comes after the clamping, so it holds even if the constraints allow 0, which would leave a
    // matrix without an inverse. The sign is kept for larger values only: -2 stays, but -0.000001
    // becomes +0.00001.
    for (int axis = 0; axis < 3; ++axis) {
        if (std::abs(m_scale[axis]) < kMinScale)
            m_scale[axis] = kMinScale;
    }
}

void BaseObject::SetRotate(const Vector3& degrees)
{
    if (degrees.IsFinite())
        m_rotate = m_constraints ? m_constraints->Clamp(m_constraints->rotation, degrees) : degrees;
}

void BaseObject::SetTranslate(const Vector3& translation)
{
    if (translation.IsFinite())
        m_translate = m_constraints ? m_constraints->Clamp(m_constraints->translation, translation) : translation;
}

bool BaseObject::SetOwnMatrix(const Matrix4& matrix)
{
    Decomposition parts;
    // Decomposed before anything is set, so a failure changes nothing. The setters still apply the
    // constraints, so the resulting matrix may differ from the given one.
    if (!MatDecompose(matrix, parts))
        return false;
    SetScale(parts.scale);
    SetRotate(parts.rotation);
    SetTranslate(parts.translation);
    return true;
}

Matrix4 BaseObject::GetOwnMatrix() const
{
    return MatCompose(m_scale, m_rotate, m_translate);
}

Matrix4 BaseObject::GetParentMatrix() const
{
    return m_parent ? m_parent->GetEffectiveMatrix() : Matrix4();
}

void BaseObject::UpdateMatrix(const Matrix4& parent)
{
    // The own transformation acts first, then the parent's; the factors cannot be swapped.
    m_matrix = GetOwnMatrix() * parent;
    // A matrix that cannot be inverted gets the identity as its inverse.
    if (!MatInvert(m_matrix, m_inverse))
        m_inverse = Matrix4();
    // Called last, since overrides may use both new matrices.
    OnMatrixUpdated();
}

void BaseObject::ResolveColor(Color inherited)
{
    m_cachedColor = DisplayColor(*this, inherited);
    if (const Group* group = AsGroup()) {
        // The children get the color just cached, so each level is settled before the one below
        // it.
        for (const auto& child : group->GetChildList())
            child->ResolveColor(m_cachedColor);
    }
}

void BaseObject::ResolveColor()
{
    ResolveColor(InheritedColor(*this));
}

void BaseObject::ResolveOwnColor()
{
    // The children of a group keep their cached colors, even if they inherit from it.
    m_cachedColor = DisplayColor(*this, InheritedColor(*this));
}

int BaseObject::GetEffectiveVisibility() const
{
    // With a parent at 5, an own level of 3 gives 3 when absolute and 8 when relative. An absolute
    // 0 counts as not set and falls through to the sum, 0 + 5.
    if (m_visibilityMode == VisibilityMode::Absolute && m_visibility != 0)
        return m_visibility;
    return m_visibility + (m_parent ? m_parent->GetEffectiveVisibility() : 0);
}

bool BaseObject::HasLayer(int id) const
{
    return std::ranges::find(m_layers, id) != m_layers.end();
}

void BaseObject::AddLayer(int id)
{
    // Keeps each id once and in order of arrival, which matters to the choice of color.
    if (!HasLayer(id))
        m_layers.push_back(id);
}

void BaseObject::RemoveLayer(int id)
{
    std::erase(m_layers, id);
}

bool BaseObject::IsShown() const
{
    return m_layers.empty() || std::ranges::any_of(m_layers, [this](int id) {
               const Layer* layer = m_document->GetLayer(id);
               // One visible layer is enough, and an id without a layer counts as visible. For
               // locking, one locked layer is enough, but an unknown id does not lock.
               return !layer || layer->IsVisible();
           });
}

bool BaseObject::IsOnLockedLayer() const
{
    return std::ranges::any_of(m_layers, [this](int id) {
        const Layer* layer = m_document->GetLayer(id);
        return layer && layer->IsLocked();
    });
}

bool BaseObject::IsLocked() const
{
    return IsOnLockedLayer() || (m_parent && m_parent->IsLocked());
}

void BaseObject::SetConstraints(const ObjectConstraints* constraints)
{
    // The copy is made before the old constraints go, so passing the object's own is fine. The
    // present transformation is left alone until a setter or `ApplyConstraints` runs.
    m_constraints = constraints ? std::make_unique<ObjectConstraints>(*constraints) : nullptr;
    if (m_constraints)
        m_constraints->ResumeClamping();
}

void BaseObject::ApplyConstraints()
{
    SetScale(GetScale());
    SetRotate(GetRotate());
    SetTranslate(GetTranslate());
}

size_t BaseObject::FindCurrentWire() const
{
    // Searches from the back and stops at 0 without testing it. If only the first two of three
    // wires are shown, the result is 1; if none is, 0.
    size_t index = m_wires.size() - 1;
    while (index > 0 && !m_wires[index].GetFlags(Wire::kShown))
        --index;
    return index;
}

void BaseObject::Save(RecordWriter& out) const
{
    // `Load` reads the fields in just this order and width, so the two must change together.
    out.Write(m_id, m_name, m_scale, m_rotate, m_translate, m_ownColor);
    out.WriteInt16(m_visibility);
    out.Write(m_visibilityMode == VisibilityMode::Relative);
    out.WriteCount(m_layers.size());
    for (int32_t id : m_layers)
        out.Write(id);
    out.Write(m_constraints != nullptr);
    if (m_constraints)
        m_constraints->Save(out);
}

void BaseObject::Load(RecordReader& in)
{
    int32_t id = 0;
    std::string name;
    Vector3 scale(1.0), rotate, translate;
    in.Read(id, name, scale, rotate, translate, m_ownColor);
    // The stored id is not taken over as `m_id`; the reader notes which object it belonged to.
    if (Object* object = AsObject())
        in.NoteStoredId(*object, id);
    SetName(name);
    // On a new object no constraints exist yet, so the stored values are not clamped to them;
    // those follow at the end of the record.
    SetScale(scale);
    SetRotate(rotate);
    SetTranslate(translate);

    // Brings a stored level into range: -5 becomes 0, 5000 becomes 1000.
    m_visibility = std::clamp(in.ReadInt16(), 0, kMaxVisibility);
    m_visibilityMode = in.ReadByte() ? VisibilityMode::Relative : VisibilityMode::Absolute;
    for (int left = in.CheckCount(in.ReadWord(), sizeof(int32_t)); left > 0; --left) {
        const int32_t layer = in.ReadLong();
        // Surplus ids are still read, though not added, so that the next byte is the constraints'
        // flag. `AddLayer` drops duplicates.
        if (GetLayerCount() < CZeltoDoc::kMaxLayers)
            AddLayer(layer);
    }
    if (in.ReadByte()) {
        m_constraints = std::make_unique<ObjectConstraints>();
        m_constraints->Load(in);
    }
}

} // namespace zelto
