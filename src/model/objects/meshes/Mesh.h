#pragma once

#include "model/Object.h"

#include <optional>

namespace zelto {

class Progress;
class TriangleMesh;
struct SubdivisionResult;

/// Triangles and quads that the user edits, shown and rendered as a subdivision surface.
///
/// The first wire is the control mesh; a second holds the subdivided one while the edit level is above 0. After a
/// change of the control mesh or of the levels `Subdivide` has to run. Faces name their material by its place in
/// `GetSubTextureNames`.
class Mesh final : public Object {
public:
    static constexpr int kMaxLevel = 7;

    explicit Mesh(CZeltoDoc& document);
    Mesh(const Mesh& other);

    const MeshData& GetControlMesh() const { return GetFirstWire().GetMesh(); }
    /// Subdivides it too.
    void SetControlMesh(MeshData mesh);
    /// One face for each triangle, with the same side outwards, and all their edges.
    void SetFromTriangleMesh(const TriangleMesh& triangles);

    int GetEditSubdivisionLevel() const { return m_editLevel; }
    int GetRenderSubdivisionLevel() const { return m_renderLevel; }
    void SetSubdivisionLevels(int edit, int render);
    /// Subdivides too, and shows how far that is. False, with nothing changed, when the user has cancelled it.
    bool ChangeEditSubdivisionLevel(int level);
    bool GetUseUVMapping() const { return m_useUVMapping; }
    void SetUseUVMapping(bool on) { m_useUVMapping = on; }
    bool GetExportAsMesh2() const { return m_exportAsMesh2; }
    void SetExportAsMesh2(bool on) { m_exportAsMesh2 = on; }

    /// Shows the surface at one of the two levels; references to wires and their meshes are no longer good. False
    /// when it cannot be subdivided: the user is told why, and the control mesh is shown.
    bool Subdivide(bool forRender = false);
    /// The same at the edit level, without telling the user.
    bool SubdivideQuietly();
    bool HasHiddenFaces() const;
    /// While a mesh is edited, its edges and its surface leave out the hidden faces. This brings them back.
    void ShowWholeMesh();
    /// The surface at the render level, or in the same way the control mesh. What is shown stays.
    std::shared_ptr<const WireMesh> MakeRenderMesh() const;

    void Accept(Visitor& visitor) override;
    std::unique_ptr<Object> Copy() const override;
    int Supports(Capability capability) const override;
    bool UsesUVMapping() const override { return m_exportAsMesh2 && m_useUVMapping; }
    /// The control mesh holds the surface of any level.
    bool WidenByShape(Vector3& min, Vector3& max, const Matrix4& placement) const override;
    void ResolveLinks() override;
    void Save(RecordWriter& out) const override;
    void Load(RecordReader& in) override;

private:
    /// Its faces show the first material from now on, all others keep theirs.
    void OnSubTextureRemoved(int place) override;
    /// How many faces the surface may have that takes the place of the one shown: all those of a scene share a limit.
    int64_t CountFreeFaces();
    /// The control mesh at level 0, and after a failure; what is shown already when the user cancels it.
    SubdivisionResult ShowSurface(int level, Progress* progress = nullptr);
    void Show(std::optional<MeshData> surface);
    void TellFailure(const SubdivisionResult& result) const;

    int m_editLevel = 0;
    int m_renderLevel = 0;
    bool m_useUVMapping = false;
    bool m_exportAsMesh2;
};

} // namespace zelto
