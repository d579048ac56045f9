#pragma once

#include "model/wires/WireMesh.h"

#include <memory>

namespace zelto {

class BaseObject;

/// What the panes show of an object: polygons in the object's own frame.
///
/// Faces have three or four corners, counter-clockwise seen from outside; the edges are the lines of the wireframe;
/// a wire without faces is always drawn as lines. Wires of equal shape share one `WireMesh`: ten thousand spheres have
/// one mesh and one revision, so whatever is made from a wire (vertex buffers, pick trees) is best kept by revision.
class Wire {
public:
    static constexpr uint32_t kShown = 1;
    static constexpr uint32_t kShownInMeshEdit = 2;
    static constexpr uint32_t kEdgesOnly = 4;
    /// Its faces show from behind too, whatever the pane does with back faces.
    static constexpr uint32_t kTwoSided = 0x100;
    static constexpr uint32_t kNewFlags = 27;

    explicit Wire(BaseObject& owner);

    BaseObject& GetOwner() const { return *m_owner; }
    void SetOwner(BaseObject& owner) { m_owner = &owner; }

    const MeshData& GetMesh() const { return m_mesh->GetData(); }
    bool IsEmpty() const { return GetMesh().vertices.empty(); }
    /// Equal revisions mean the very same mesh, whichever wires they come from.
    uint64_t GetRevision() const { return m_mesh->GetRevision(); }
    /// Never null. A `std::weak_ptr` to it tells when the mesh is gone.
    std::shared_ptr<const WireMesh> GetSharedMesh() const { return m_mesh; }

    /// The mesh to change, now this wire's alone and with a new revision. Good until the next call on the wire.
    MeshData& EditMesh();
    void SetMesh(MeshData mesh);
    void ShareMesh(std::shared_ptr<WireMesh> mesh) { m_mesh = std::move(mesh); }
    void Clear();

    /// The flags within the mask; all of them for 0.
    uint32_t GetFlags(uint32_t mask = 0) const { return mask ? m_flags & mask : m_flags; }
    void SetFlags(uint32_t bits) { m_flags |= bits; }
    void ClearFlags(uint32_t bits) { m_flags &= ~bits; }

    /// The box of the vertices in the owner's frame; false when there are none.
    bool GetLocalBounds(Vector3& min, Vector3& max) const { return m_mesh->GetBox(min, max); }
    /// Widens the box by the wire as the matrix places it. False for an empty wire.
    bool WidenBounds(Vector3& min, Vector3& max, const Matrix4& placement) const;

    // ---- Called by no program so far.

    /// Widens the box, emptied first with `reset`, by the wire in the world. False, and no change, for an empty wire.
    bool GetBounds(Vector3& min, Vector3& max, bool reset) const;

private:
    BaseObject* m_owner;
    uint32_t m_flags = kNewFlags;
    std::shared_ptr<WireMesh> m_mesh;
};

/// Makes a box that holds nothing, ready to be widened.
void ResetBounds(Vector3& min, Vector3& max);

} // namespace zelto
