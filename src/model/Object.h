#pragma once

#include "foundation/files/FileKind.h"
#include "model/BaseObject.h"
#include "model/wires/WireLibrary.h"

#include <deque>

namespace zelto {

class BoundingBox;
class Coordinates;
class ObjectLink;
class TextureLink;
class Visitor;

/// The frame that a material is fixed to.
enum class TextureSpace { Object = 2, Parent = 4, World = 6 };

/// A material in the list of an object. The id stays with it whatever its name and place, and no other there gets it.
struct ListedMaterial {
    std::string name;
    int id = 0;
};

/// A scene object: adds flags, a material, a local coordinate system and a bound.
class Object : public BaseObject {
public:
    ~Object() override;

    /// Calls the visitor's function for this class, nothing else.
    virtual void Accept(Visitor& visitor) = 0;
    /// A deep copy with a new id and no parent. It has the same name, which is entered nowhere yet. Null when
    /// a plugin gives no copy of its object; a group is copied without such a member.
    virtual std::unique_ptr<Object> Copy() const = 0;
    /// Takes over what `other` has besides its name, shape, materials and bound.
    void CopyAttributes(const Object& other);
    int Supports(Capability capability) const override;

    /// The group it is a member of; null at top level and for a bound.
    Group* GetParentGroup() const;

    /// All flags as the scene file holds them.
    uint32_t GetFlags() const { return m_flags; }
    void SetFlags(uint32_t flags);
    bool IsExported() const { return !HasFlag(kNotExported); }
    void SetExported(bool on) { SetFlag(kNotExported, !on); }
    TextureSpace GetTextureSpace() const { return static_cast<TextureSpace>(m_flags & kTextureSpace); }
    void SetTextureSpace(TextureSpace space);
    virtual bool UsesUVMapping() const { return HasFlag(kUVMapping) && Supports(Capability::UVMapping); }
    /// Ignored without the capability.
    void SetUVMapping(bool on);
    bool GetNoShadow() const { return HasFlag(kNoShadow); }
    void SetNoShadow(bool on) { SetFlag(kNoShadow, on); }
    bool GetHollow() const { return HasFlag(kHollow); }
    void SetHollow(bool on) { SetFlag(kHollow, on); }
    bool GetNoImage() const { return HasFlag(kNoImage); }
    void SetNoImage(bool on) { SetFlag(kNoImage, on); }
    bool GetNoReflection() const { return HasFlag(kNoReflection); }
    void SetNoReflection(bool on) { SetFlag(kNoReflection, on); }
    bool GetDoubleIlluminate() const { return HasFlag(kDoubleIlluminate); }
    void SetDoubleIlluminate(bool on) { SetFlag(kDoubleIlluminate, on); }
    bool GetPhotonTarget() const { return HasFlag(kPhotonTarget); }
    void SetPhotonTarget(bool on) { SetFlag(kPhotonTarget, on); }
    bool GetPhotonCollect() const { return HasFlag(kPhotonCollect); }
    void SetPhotonCollect(bool on) { SetFlag(kPhotonCollect, on); }
    bool GetPhotonRefraction() const { return HasFlag(kPhotonRefraction); }
    void SetPhotonRefraction(bool on) { SetFlag(kPhotonRefraction, on); }
    bool GetPhotonReflection() const { return HasFlag(kPhotonReflection); }
    void SetPhotonReflection(bool on) { SetFlag(kPhotonReflection, on); }
    bool GetPhotonPassThrough() const { return HasFlag(kPhotonPassThrough); }
    void SetPhotonPassThrough(bool on) { SetFlag(kPhotonPassThrough, on); }
    double GetPhotonSpacing() const { return m_photonSpacing; }
    void SetPhotonSpacing(double spacing) { m_photonSpacing = spacing; }

    /// The own material; null when there is none.
    TextureLink* GetTextureLink() const { return m_textureLink.get(); }
    /// Gives the previous link back, so that an undo record can keep it.
    std::unique_ptr<TextureLink> SetTextureLink(std::unique_ptr<TextureLink> link);
    /// An empty name removes the link; another renames it or makes one.
    void SetTexture(std::string_view material);
    std::string GetOwnTextureName() const;
    /// The own material's name, else that of the nearest ancestor that has one.
    std::string GetTextureName() const;
    /// The first object here that should have a material and has none.
    virtual Object* FindMissingMaterial();

    /// The materials of the parts, for kinds with `Capability::MaterialList`; these also save them.
    const std::vector<std::string>& GetSubTextureNames() const { return m_subTextures; }
    /// False past the end.
    bool GetSubTextureName(int index, std::string& name) const;
    /// Before that position, or for -1 at the end. An empty name is ignored.
    void AddSubTextureName(std::string_view name, int position = -1);
    /// The first of that name.
    void RemoveSubTextureName(std::string_view name);
    void RemoveSubTextureAt(int place);
    void ClearSubTextureNames() { SetListedMaterials({}); }
    void SetSubTextureNames(const std::vector<std::string>& names);
    const std::vector<int>& GetSubTextureIds() const { return m_subTextureIds; }
    std::vector<ListedMaterial> GetListedMaterials() const;
    /// In another order, or as the list was before.
    void SetListedMaterials(const std::vector<ListedMaterial>& materials);

    /// The own material, then those of the parts.
    std::vector<std::string> GetMaterialNames() const;
    bool UsesMaterial(std::string_view name) const;
    /// Replaces each of them by what the function answers; an empty answer takes it away.
    void RenameMaterials(const std::function<std::string(const std::string&)>& newName);

    BoundingBox* GetBound() const { return m_bound.get(); }
    /// Gives the previous bound back.
    std::unique_ptr<BoundingBox> SetBound(std::unique_ptr<BoundingBox> bound);

    /// The local coordinate system; it acts on the wire and the children before the own transformation does.
    Coordinates* GetCoordinates() const { return m_coordinates.get(); }
    /// Gives the previous one back. Cameras, references and bounds take none.
    std::unique_ptr<Coordinates> SetCoordinates(std::unique_ptr<Coordinates> coordinates);

    const Matrix4& GetEffectiveMatrix() const override;
    const Matrix4& GetEffectiveInverseMatrix() const override;
    /// From the wire to the parent's frame: the local coordinate system, then the own transformation.
    Matrix4 GetLocalMatrix() const;

    /// Widens the box, emptied first with `reset`, by what the object shows in the world. False when it shows nothing.
    bool GetExtents(Vector3& min, Vector3& max, bool reset) const;
    /// The box of what the object shows, before its own transformation. False when it shows nothing.
    bool GetLocalExtents(Vector3& min, Vector3& max) const;
    /// Widens the box by the object's own shape as the matrix places it: by its wire, unless the kind knows better.
    virtual bool WidenByShape(Vector3& min, Vector3& max, const Matrix4& placement) const;

    /// After loading: reads what lies outside the scene file. Groups leave their children to the caller.
    virtual void ResolveLinks();
    /// Adds the files that the object and its materials use.
    virtual void CollectResources(ResourceTable& resources) const;

    /// The attached references whose target this is.
    int GetRefCount() const { return m_refCount; }
    /// The same, with those to everything inside.
    int GetRefCountAll() const;
    /// No attached reference from outside points at this or into it.
    bool CanDelete() const;

    void Save(RecordWriter& out) const override;
    void Load(RecordReader& in) override;

    // ---- Called by no program so far.

    /// How many references in this object show `object`: directly, inside their target or through other references.
    int CountReferencesTo(const Object& object) const;

protected:
    Object(CZeltoDoc& document, ObjectType type);
    Object(const Object& other);
    /// For what is only stored like an object: its id is 0.
    struct WithoutId {};
    Object(CZeltoDoc& document, ObjectType type, WithoutId);

    void OnMatrixUpdated() override;
    /// The material at that place has left the list, and those behind it have moved up.
    virtual void OnSubTextureRemoved(int) {}
    /// Gives the wire the mesh that all objects of this kind with these parameters share.
    void ShareWire(const WireLibrary::Parameters& parameters, const std::function<MeshData()>& build,
                   const std::string& text = {});
    /// The segments of round wires, from one of the `WireDivs` places of the preferences.
    int GetSegments(int place) const;

private:
    friend class ObjectLink;
    friend class ObjectRef;

    enum Flag : uint32_t {
        kNoShadow = 0x1,
        kTextureSpace = 0x6,
        kNotExported = 0x8,
        kHollow = 0x10,
        kUVMapping = 0x20,
        kNoImage = 0x100,
        kNoReflection = 0x200,
        kDoubleIlluminate = 0x400,
        kPhotonTarget = 0x10000,
        kPhotonCollect = 0x20000,
        kPhotonRefraction = 0x40000,
        kPhotonReflection = 0x80000,
        kPhotonPassThrough = 0x100000,
    };

    bool HasFlag(Flag flag) const { return m_flags & flag; }
    void SetFlag(Flag flag, bool on) { m_flags = on ? m_flags | flag : m_flags & ~flag; }

    uint32_t m_flags = kPhotonCollect | static_cast<uint32_t>(TextureSpace::Object);
    double m_photonSpacing = 1.0;
    std::unique_ptr<TextureLink> m_textureLink;
    std::vector<std::string> m_subTextures;
    std::vector<int> m_subTextureIds;
    int m_lastSubTextureId = 0;
    std::unique_ptr<Coordinates> m_coordinates;
    std::unique_ptr<BoundingBox> m_bound;
    int m_refCount = 0;
    ObjectLink* m_firstLink = nullptr;
};

/// New objects go to the head, by the thousand when a plugin makes them.
using ObjectList = std::deque<std::unique_ptr<Object>>;

} // namespace zelto
