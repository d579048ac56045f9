#pragma once

#include "foundation/Colors.h"
#include "foundation/Maths.h"
#include "model/ObjectType.h"
#include "model/wires/Wire.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace zelto {

class CZeltoDoc;
class Group;
class Light;
class Object;
class ObjectConstraints;
class ObjectRef;
class RecordReader;
class RecordWriter;

enum class VisibilityMode {
    Absolute, ///< The own level, or the parent's when the own one is 0.
    Relative, ///< The own level added to the parent's.
};

/// Anything in a scene that has a name, a transformation and a wire: objects, their material links and their local
/// coordinate systems.
///
/// Setters only store. After a change of shape `InitWire` has to run, after a change of the transformation
/// `UpdateMatrix`, after a change of color or layers `ResolveColor`.
class BaseObject {
public:
    static constexpr double kMinScale = 0.00001;
    static constexpr int kMaxVisibility = 1000;

    virtual ~BaseObject();
    BaseObject& operator=(const BaseObject&) = delete;

    CZeltoDoc& GetDocument() const { return *m_document; }
    ObjectType GetType() const { return m_type; }
    /// As the type's, but a plugin's object gives its kind's.
    virtual std::string_view GetTypeName() const { return GetTypeInfo(m_type).name; }
    /// As the type's, but a CSG object gives its operation's.
    virtual std::string_view GetShortTypeName() const { return GetTypeInfo(m_type).shortName; }
    /// Unique in the document; 0 for material links and coordinate systems.
    int32_t GetId() const { return m_id; }
    /// 0 for no; for `Primitives` and `Lights` their number.
    virtual int Supports(Capability capability) const;

    /// Null for material links and coordinate systems.
    Object* AsObject();
    const Object* AsObject() const;
    /// Null unless it is a group or a CSG object.
    Group* AsGroup();
    const Group* AsGroup() const;
    /// Null unless it is a point, spot or area light.
    Light* AsLight();
    const Light* AsLight() const;
    /// Null unless it is a reference.
    ObjectRef* AsReference();
    const ObjectRef* AsReference() const;

    const std::string& GetName() const { return m_name; }
    /// The text only, cut to 250 bytes, for a material link to 254. Objects of a scene are named through
    /// `CZeltoDoc::RenameObject`.
    void SetName(std::string_view name);

    /// The group, or the owner of a material link, coordinate system or bound. Null at top level.
    BaseObject* GetParent() const { return m_parent; }
    void SetParent(BaseObject* parent) { m_parent = parent; }
    /// This is `ancestor` or lies somewhere below it.
    bool IsWithin(const BaseObject& ancestor) const;

    // The own transformation: scale, then rotation in degrees about x, y and z, then translation. The setters keep
    // to the constraints, and a scale to at least `kMinScale`.
    Vector3 GetScale() const { return m_scale; }
    Vector3 GetRotate() const { return m_rotate; }
    virtual Vector3 GetTranslate() const { return m_translate; }
    virtual void SetScale(const Vector3& scale);
    virtual void SetRotate(const Vector3& degrees);
    virtual void SetTranslate(const Vector3& translation);
    void SetScale(double x, double y, double z) { SetScale(Vector3(x, y, z)); }
    void SetRotate(double x, double y, double z) { SetRotate(Vector3(x, y, z)); }
    void SetTranslate(double x, double y, double z) { SetTranslate(Vector3(x, y, z)); }
    /// Sets all three from a matrix, dropping its shear. False, and no change, when it has a scale of 0.
    bool SetOwnMatrix(const Matrix4& matrix);

    /// The own transformation as it stands now.
    Matrix4 GetOwnMatrix() const;
    /// The world matrix, as of the last `UpdateMatrix`: the own one times `GetParentMatrix`.
    const Matrix4& GetMatrix() const { return m_matrix; }
    const Matrix4& GetInverseMatrix() const { return m_inverse; }
    /// What takes the wire into the world: the world matrix with the local coordinate system, if any, in front.
    virtual const Matrix4& GetEffectiveMatrix() const { return m_matrix; }
    virtual const Matrix4& GetEffectiveInverseMatrix() const { return m_inverse; }
    /// The frame in which the own transformation acts: the effective matrix of the group, the world matrix of the
    /// owner, for a material link that of its texture space; the identity at top level.
    virtual Matrix4 GetParentMatrix() const;
    /// Works out the matrices of this and of everything attached to it or inside it.
    void UpdateMatrix(const Matrix4& parent);
    void UpdateMatrix() { UpdateMatrix(GetParentMatrix()); }

    /// `kNoColor` when the color comes from a layer or the parent.
    Color GetOwnColor() const { return m_ownColor; }
    void SetOwnColor(Color color) { m_ownColor = color; }
    /// The color that the panes show.
    Color GetCachedColor() const { return m_cachedColor; }
    void SetCachedColor(Color color) { m_cachedColor = color; }
    /// Display color: the own one, else the first visible layer's, else the inherited. Groups pass theirs down.
    void ResolveColor(Color inherited);
    /// The same with what the parent shows, or the scheme's default at top level.
    void ResolveColor();
    /// The same for this object alone.
    void ResolveOwnColor();

    int GetVisibility() const { return m_visibility; }
    void SetVisibility(int level) { m_visibility = level; }
    VisibilityMode GetVisibilityMode() const { return m_visibilityMode; }
    void SetVisibilityMode(VisibilityMode mode) { m_visibilityMode = mode; }
    /// Drawn only when this is not above the document's visibility level.
    int GetEffectiveVisibility() const;

    const std::vector<int>& GetLayers() const { return m_layers; }
    int GetLayerCount() const { return static_cast<int>(m_layers.size()); }
    /// The layer id at an index from 0.
    int GetLayerAt(int index) const { return m_layers.at(index); }
    bool HasLayer(int id) const;
    void AddLayer(int id);
    void RemoveLayer(int id);
    /// In no layer, or in a visible one. Asks neither the ancestors nor the visibility level.
    bool IsShown() const;
    /// One of its own layers is locked.
    bool IsOnLockedLayer() const;
    /// It or an ancestor is on a locked layer, so it cannot be picked or dragged.
    bool IsLocked() const;

    /// Null when there are none.
    ObjectConstraints* GetConstraints() const { return m_constraints.get(); }
    /// Takes a copy; null removes them.
    void SetConstraints(const ObjectConstraints* constraints);
    /// Brings the present transformation within the constraints.
    void ApplyConstraints();

    /// Rebuilds the current wire from the object's data.
    virtual void InitWire() {}
    /// The wire that `InitWire` fills and the panes show: the last one that is flagged as shown, else the first.
    Wire& GetCurrentWire() { return m_wires[FindCurrentWire()]; }
    const Wire& GetCurrentWire() const { return m_wires[FindCurrentWire()]; }
    Wire& GetFirstWire() { return m_wires.front(); }
    const Wire& GetFirstWire() const { return m_wires.front(); }
    int GetWireCount() const { return static_cast<int>(m_wires.size()); }
    Wire& GetWire(int index) { return m_wires.at(index); }
    /// Appends an empty wire. References to the earlier ones are no longer good.
    Wire& AddWire() { return m_wires.emplace_back(*this); }

    /// The record in a scene file, without the type byte in front.
    virtual void Save(RecordWriter& out) const;
    virtual void Load(RecordReader& in);

protected:
    BaseObject(CZeltoDoc& document, ObjectType type);
    BaseObject(const BaseObject& other);
    /// The transformation with its limits, the color, the visibility and the layers.
    void CopyAttributes(const BaseObject& other);

    /// The world matrix is new: whatever hangs on it follows.
    virtual void OnMatrixUpdated() {}

private:
    friend class CZeltoDoc; // hands out ids, and takes objects over from other documents

    size_t FindCurrentWire() const;

    CZeltoDoc* m_document;
    ObjectType m_type;
    int32_t m_id = 0;
    std::string m_name;
    BaseObject* m_parent = nullptr;
    Vector3 m_scale{1.0, 1.0, 1.0};
    Vector3 m_rotate;
    Vector3 m_translate;
    Matrix4 m_matrix;
    Matrix4 m_inverse;
    Color m_ownColor = kNoColor;
    Color m_cachedColor = kNoColor;
    int m_visibility = 0;
    VisibilityMode m_visibilityMode = VisibilityMode::Relative;
    std::vector<int> m_layers;
    std::unique_ptr<ObjectConstraints> m_constraints;
    std::vector<Wire> m_wires;
};

} // namespace zelto
