/*
 * Implements what scene objects have in common: flags, materials, and up to three owned parts,
 * namely the texture link, the coordinates and the bound. The parts have the object as their
 * parent, and a change of its matrix is passed on to them. The names and ids of the listed
 * materials sit in two vectors that must stay equal in length and order. Extents and reference
 * counts are gathered by walking the tree below the object. Save and Load must handle the parts in
 * the same order.
 */
#include "model/Object.h"

#include "foundation/settings/GlobalState.h"
#include "foundation/settings/StoredOptions.h"
#include "model/CZeltoDoc.h"
#include "model/ObjectLink.h"
#include "model/file/RecordReader.h"
#include "model/file/RecordWriter.h"
#include "model/objects/Coordinates.h"
#include "model/objects/TextureLink.h"
#include "model/objects/groups/BoundingBox.h"
#include "model/objects/groups/Group.h"
#include "model/objects/groups/ObjectRef.h"
#include "model/walks/WalkTree.h"

#include <algorithm>

namespace zelto {

namespace {

constexpr int kMinSegments = 4;

/// Puts `next` into the slot of `owner` and gives back what was there.
template <class Part>
std::unique_ptr<Part> Exchange(Object& owner, std::unique_ptr<Part>& slot, std::unique_ptr<Part> next)
{
    // The old part goes back to the caller, who may keep it longer than the owner lives, so it
    // must not point there.
    if (slot)
        slot->SetParent(nullptr);
    slot.swap(next);
    if (slot) {
        slot->SetParent(&owner);
        // The new parent may place the part differently, so its matrix is computed again once the
        // parent is set.
        slot->UpdateMatrix();
    }
    return next;
}

// Null stays null. The part must be exactly of type `Part`, since a derived one would lose its own
// members in the copy.
template <class Part>
std::unique_ptr<Part> CopyPart(Object& owner, const std::unique_ptr<Part>& part)
{
    auto copy = part ? std::make_unique<Part>(*part) : nullptr;
    if (copy)
        copy->SetParent(&owner);
    return copy;
}

// The leading byte is the type of the part, or 0 for none, which is how LoadPart knows whether
// anything follows.
void SavePart(RecordWriter& out, const BaseObject* part)
{
    out.WriteByte(part ? static_cast<int>(part->GetType()) : 0);
    if (part)
        part->Save(out);
}

/// Null when the record has no such part.
template <class Part, class... Arguments>
std::unique_ptr<Part> LoadPart(RecordReader& in, Arguments&&... arguments)
{
    const int type = in.ReadByte();
    if (type == 0)
        return nullptr;
    auto part = std::make_unique<Part>(arguments...);
    // The fields of another type would be misread as those of this one.
    if (type != static_cast<int>(part->GetType()))
        in.Fail();
    in.ReadNested([&] { part->Load(in); });
    return part;
}

bool WidenByShapes(const Object& root, const Matrix4& placement, Vector3& min, Vector3& max)
{
    bool found = false;
    WalkPlaced(root, placement, [&](const Object& object, const Matrix4& matrix) {
        // `|=` makes the call for every object visited; `||` would stop widening the box after the
        // first hit.
        found |= object.WidenByShape(min, max, matrix);
        return true;
    });
    return found;
}

} // namespace

Object::Object(CZeltoDoc& document, ObjectType type) : BaseObject(document, type)
{
    document.AssignId(*this);
}

// The destructor calls Forget for these objects too, although they were never given an id.
Object::Object(CZeltoDoc& document, ObjectType type, WithoutId) : BaseObject(document, type) {}

// The links and the reference count start out empty, because whatever refers to the original does
// not refer to the copy. The counter for material ids is taken over with the ids, so that new ones
// do not collide with them.
Object::Object(const Object& other)
    : BaseObject(other), m_subTextures(other.m_subTextures), m_subTextureIds(other.m_subTextureIds),
      m_lastSubTextureId(other.m_lastSubTextureId)
{
    GetDocument().AssignId(*this);
    CopyAttributes(other);
    m_textureLink = CopyPart(*this, other.m_textureLink);
    m_bound = CopyPart(*this, other.m_bound);
}

Object::~Object()
{
    // TargetDestroyed has to take its link off the head of the chain, or the loop would not end.
    while (m_firstLink)
        m_firstLink->TargetDestroyed();
    GetDocument().Forget(*this);
}

void Object::CopyAttributes(const Object& other)
{
    BaseObject::CopyAttributes(other);
    m_flags = other.m_flags;
    m_photonSpacing = other.m_photonSpacing;
    m_coordinates = CopyPart(*this, other.m_coordinates);
}

int Object::Supports(Capability capability) const
{
    switch (capability) {
    case Capability::Material:
    case Capability::Transform:
    case Capability::Referable:
    case Capability::Grouping:
    case Capability::Primitives:
    case Capability::Attributes:
    case Capability::CsgMember:
    case Capability::Photons: return 1;
    default: return 0;
    }
}

Group* Object::GetParentGroup() const
{
    // The parent of a bound is the object it encloses. That may be a group, and the bound would
    // then pass for a member of it.
    return GetParent() && GetType() != ObjectType::BoundingBox ? GetParent()->AsGroup() : nullptr;
}

void Object::SetFlags(uint32_t flags)
{
    m_flags = flags;
    // The two bits of the texture space can hold 0, which names no space; Object, with the value
    // 2, takes its place.
    if (!HasFlag(kTextureSpace))
        SetTextureSpace(TextureSpace::Object);
}

void Object::SetTextureSpace(TextureSpace space)
{
    // A number cast to the type could otherwise reach other flags: 8 would set kNotExported.
    if (space == TextureSpace::Object || space == TextureSpace::Parent || space == TextureSpace::World)
        m_flags = (m_flags & ~kTextureSpace) | static_cast<uint32_t>(space);
}

void Object::SetUVMapping(bool on)
{
    if (Supports(Capability::UVMapping))
        SetFlag(kUVMapping, on);
}

std::unique_ptr<TextureLink> Object::SetTextureLink(std::unique_ptr<TextureLink> link)
{
    return Exchange(*this, m_textureLink, std::move(link));
}

void Object::SetTexture(std::string_view material)
{
    if (material.empty()) {
        m_textureLink.reset();
        return;
    }
    if (m_textureLink)
        m_textureLink->SetName(material);
    else
        SetTextureLink(std::make_unique<TextureLink>(*this, material));
    m_textureLink->InitWire();
}

std::string Object::GetOwnTextureName() const
{
    return m_textureLink ? m_textureLink->GetName() : std::string();
}

std::string Object::GetTextureName() const
{
    const Object* object = this;
    // A link ends the climb even when its name is empty.
    while (object && !object->m_textureLink)
        object = object->GetParentGroup();
    return object ? object->GetOwnTextureName() : std::string();
}

Object* Object::FindMissingMaterial()
{
    return Supports(Capability::Material) && GetTextureName().empty() ? this : nullptr;
}

bool Object::GetSubTextureName(int index, std::string& name) const
{
    if (index < 0 || index >= std::ssize(m_subTextures))
        return false;
    name = m_subTextures[index];
    return true;
}

void Object::AddSubTextureName(std::string_view name, int position)
{
    if (name.empty())
        return;
    const std::ptrdiff_t count = std::ssize(m_subTextures);
    // In a list of 3, positions -1 and 4 both become 3, the end.
    const std::ptrdiff_t place = position < 0 || position > count ? count : position;
    m_subTextures.insert(m_subTextures.begin() + place, std::string(name));
    m_subTextureIds.insert(m_subTextureIds.begin() + place, ++m_lastSubTextureId);
}

void Object::RemoveSubTextureName(std::string_view name)
{
    if (const auto found = std::ranges::find(m_subTextures, name); found != m_subTextures.end())
        RemoveSubTextureAt(static_cast<int>(found - m_subTextures.begin()));
}

void Object::RemoveSubTextureAt(int place)
{
    // The place must be inside the list. Both vectors shrink before OnSubTextureRemoved is called,
    // so an override sees the list as it is afterwards.
    m_subTextures.erase(m_subTextures.begin() + place);
    m_subTextureIds.erase(m_subTextureIds.begin() + place);
    OnSubTextureRemoved(place);
}

void Object::SetSubTextureNames(const std::vector<std::string>& names)
{
    std::vector<ListedMaterial> materials;
    for (const std::string& name : names) {
        // Names that were in the list before get new ids as well. To keep the ids, use
        // SetListedMaterials.
        if (!name.empty())
            materials.push_back({name, ++m_lastSubTextureId});
    }
    SetListedMaterials(materials);
}

std::vector<ListedMaterial> Object::GetListedMaterials() const
{
    std::vector<ListedMaterial> materials;
    for (size_t place = 0; place < m_subTextures.size(); ++place)
        materials.push_back({m_subTextures[place], m_subTextureIds[place]});
    return materials;
}

// The id counter is not raised here, so the ids should be ones this object has given out, as
// GetListedMaterials returns them.
void Object::SetListedMaterials(const std::vector<ListedMaterial>& materials)
{
    m_subTextures.clear();
    m_subTextureIds.clear();
    for (const ListedMaterial& material : materials) {
        m_subTextures.push_back(material.name);
        m_subTextureIds.push_back(material.id);
    }
}

std::vector<std::string> Object::GetMaterialNames() const
{
    std::vector<std::string> names = m_subTextures;
    if (m_textureLink)
        names.insert(names.begin(), m_textureLink->GetName());
    return names;
}

bool Object::UsesMaterial(std::string_view name) const
{
    return (m_textureLink && m_textureLink->GetName() == name) || std::ranges::count(m_subTextures, name) > 0;
}

void Object::RenameMaterials(const std::function<std::string(const std::string&)>& newName)
{
    if (m_textureLink)
        SetTexture(newName(m_textureLink->GetName()));
    // The names change in place and keep their ids. Empty answers stay in the list until the loop
    // below, so places do not shift during the renaming.
    std::ranges::transform(m_subTextures, m_subTextures.begin(), newName);
    // Removing them one by one lets OnSubTextureRemoved report each place.
    while (std::ranges::count(m_subTextures, "") > 0)
        RemoveSubTextureName("");
}

std::unique_ptr<BoundingBox> Object::SetBound(std::unique_ptr<BoundingBox> bound)
{
    return Exchange(*this, m_bound, std::move(bound));
}

std::unique_ptr<Coordinates> Object::SetCoordinates(std::unique_ptr<Coordinates> coordinates)
{
    const ObjectType type = GetType();
    // For these kinds the coordinates handed in are destroyed, and the null returned looks the
    // same as having had none before.
    if (type == ObjectType::Camera || type == ObjectType::ObjectRef || type == ObjectType::BoundingBox)
        return nullptr;
    return Exchange(*this, m_coordinates, std::move(coordinates));
}

const Matrix4& Object::GetEffectiveMatrix() const
{
    return m_coordinates ? m_coordinates->GetMatrix() : GetMatrix();
}

const Matrix4& Object::GetEffectiveInverseMatrix() const
{
    return m_coordinates ? m_coordinates->GetInverseMatrix() : GetInverseMatrix();
}

Matrix4 Object::GetLocalMatrix() const
{
    // The left factor acts first, so the order of the product matters.
    return m_coordinates ? m_coordinates->GetOwnMatrix() * GetOwnMatrix() : GetOwnMatrix();
}

void Object::OnMatrixUpdated()
{
    if (m_coordinates)
        m_coordinates->UpdateMatrix();
    if (m_textureLink)
        m_textureLink->UpdateMatrix();
    if (m_bound)
        m_bound->UpdateMatrix();
}

bool Object::GetExtents(Vector3& min, Vector3& max, bool reset) const
{
    if (reset)
        ResetBounds(min, max);
    return WidenByShapes(*this, GetEffectiveMatrix(), min, max);
}

bool Object::GetLocalExtents(Vector3& min, Vector3& max) const
{
    ResetBounds(min, max);
    // Starting from the coordinates' own matrix leaves out the transformations of this object and
    // its ancestors.
    return WidenByShapes(*this, m_coordinates ? m_coordinates->GetOwnMatrix() : Matrix4(), min, max);
}

bool Object::WidenByShape(Vector3& min, Vector3& max, const Matrix4& placement) const
{
    return GetCurrentWire().WidenBounds(min, max, placement);
}

// The mesh is shared, so `build` may depend on nothing besides the parameters and the text;
// anything else would show up in the wires of other objects.
void Object::ShareWire(const WireLibrary::Parameters& parameters, const std::function<MeshData()>& build,
                       const std::string& text)
{
    GetCurrentWire().ShareMesh(GetDocument().GetWireLibrary().Get(GetType(), parameters, build, text));
}

int Object::GetSegments(int place) const
{
    // A preference of 2 still gives 4 segments.
    return std::clamp(GetDocument().GetContext().state.WireframeDivs.at(place), kMinSegments, kMostWireDivs);
}

void Object::ResolveLinks()
{
    if (m_textureLink)
        m_textureLink->InitWire();
}

void Object::CollectResources(ResourceTable& resources) const
{
    // Without materials in the document nothing is added.
    if (const SceneMaterials* materials = GetDocument().GetMaterials()) {
        for (const std::string& name : GetMaterialNames())
            materials->CollectMaterialFiles(name, resources);
    }
}

int Object::CountReferencesTo(const Object& object) const
{
    int count = 0;
    WalkTree(*this, [&](const Object& member) {
        const ObjectRef* reference = member.AsReference();
        // A reference adds 1 at most, even if its target shows the object several times.
        count += reference && reference->GetTarget() && Shows(*reference->GetTarget(), object);
    });
    return count;
}

int Object::GetRefCountAll() const
{
    int count = 0;
    WalkTree(*this, [&](const Object& member) { count += member.m_refCount; });
    return count;
}

bool Object::CanDelete() const
{
    // Counts the attached references that sit inside this object and also point into it.
    // GetRefCountAll counts those from anywhere, so equal numbers mean that none comes from
    // outside. With 3 references to a member and 2 of them inside, 2 is not 3 and the answer is
    // false. Unattached references are skipped, as they are not in the reference count either.
    int fromInside = 0;
    WalkTree(*this, [&](const Object& member) {
        const ObjectRef* reference = member.AsReference();
        if (reference && reference->IsAttached() && reference->GetTarget())
            fromInside += reference->GetTarget()->IsWithin(*this);
    });
    return fromInside == GetRefCountAll();
}

void Object::Save(RecordWriter& out) const
{
    BaseObject::Save(out);
    out.Write(m_flags, m_photonSpacing);
    SavePart(out, m_textureLink.get());
    SavePart(out, m_coordinates.get());
    SavePart(out, m_bound.get());
}

void Object::Load(RecordReader& in)
{
    BaseObject::Load(in);
    in.Read(m_flags, m_photonSpacing);
    // Looks like a repetition, but it replaces a texture space of 0 from the record.
    SetFlags(m_flags);

    // All three parts are read before any is turned down, because skipping one would leave the
    // reader in the wrong place for what follows.
    auto link = LoadPart<TextureLink>(in, *this, "");
    SetCoordinates(LoadPart<Coordinates>(in, *this));
    auto bound = LoadPart<BoundingBox>(in, GetDocument());
    // A bound takes neither a material nor a bound of its own; whatever was read for them is
    // dropped here.
    if (GetType() == ObjectType::BoundingBox)
        return;
    // A link without a name counts as no material. Keeping it would stop GetTextureName from
    // asking the parent group.
    if (link && !link->GetName().empty())
        SetTextureLink(std::move(link));
    SetBound(std::move(bound));
}

} // namespace zelto
