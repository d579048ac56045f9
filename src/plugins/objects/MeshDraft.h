#pragma once

#include "model/wires/WireMesh.h"

#include <memory>

namespace zelto {

/// A mesh in a plugin's hands. Its indices are unchecked until `Finish`. It starts empty, or as a wire's mesh, which it
/// copies only when it is first written to. Functions that answer a number answer one of the plugins' result codes.
class MeshDraft {
public:
    enum class Points { Vertices, Normals, TexCoords };

    /// No array gets longer.
    static constexpr int64_t kMaxEntries = 4 * kMaxWireFaces;

    MeshDraft() = default;
    explicit MeshDraft(std::shared_ptr<const WireMesh> wire);

    const MeshData& GetData() const { return m_wire ? m_wire->GetData() : m_own; }
    /// The wire's mesh while nothing was written; else null.
    const WireMesh* GetUntouchedWire() const { return m_wire.get(); }
    /// It began as a wire's mesh, and was not started anew.
    bool IsDerived() const { return m_isDerived; }
    /// Drops edges and faces that name no vertex, and clears other indices that name nothing. It is empty afterwards.
    MeshData Finish();

    /// Starts anew with arrays of these lengths, which the `Append` functions fill from their start.
    int Allocate(int vertices, int edges, int normals, int texCoords);
    /// Starts the faces anew.
    int AllocateFaces(int64_t count);

    int GetAppendedCount(Points array) const { return m_appended[static_cast<int>(array)]; }
    /// Three numbers for each.
    int AppendPoints(Points array, int count, const double* numbers);
    int GetPoint(Points array, int index, Vector3& point) const;
    int PutPoint(Points array, int index, const Vector3& point);

    /// Two indices for each.
    int AppendEdges(int count, const int* indices);
    int GetEdge(int index, WireEdge& edge) const;
    int PutEdge(int index, int from, int to);

    /// There are faces, or room was made for them.
    bool HasFaceList() const { return m_hasFaceRoom || !GetData().faces.empty(); }
    int AppendFace(const WireFace& face);
    int PutFace(int index, const WireFace& face);
    /// The indices of the faces with 3 or with 4 corners.
    const std::vector<int>& GetFacesWith(int cornerCount) const;

    void ComputeNormals();
    void BuildEdges();

private:
    MeshData& Write();
    /// Runs a function of the mesh that would follow the bad indices of a face.
    void WithoutBadFaces(void (MeshData::*work)());

    std::shared_ptr<const WireMesh> m_wire;
    MeshData m_own;
    std::array<int, 3> m_appended{}; // by Points
    int m_appendedEdges = 0;
    bool m_hasFaceRoom = false;
    bool m_isDerived = false;
    mutable std::array<std::vector<int>, 2> m_facesByKind; // of the first faces; the rest is sorted in when asked for
};

bool HasEqualCorners(const WireFace& face);

} // namespace zelto
