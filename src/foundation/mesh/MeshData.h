#pragma once

#include "foundation/Maths.h"

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace zelto {

class Stream;

struct WireEdge {
    static constexpr uint16_t kCrease = 0x10; ///< A crease or a border.

    int32_t from = 0, to = 0;
    uint16_t flags = 0;

    bool operator==(const WireEdge&) const = default;
};

/// A triangle or a quad. Indices of -1 mean none.
struct WireFace {
    static constexpr uint16_t kHidden = 0x01; ///< In the mesh edit mode.
    static constexpr int32_t kSharpCorner = 2;
    static constexpr int32_t kSharpSide = 1;

    int16_t material = 0; ///< Index into the mesh's material names.
    int32_t source = 0;   ///< Id of the scene object that the face came from; 0 none. Never saved.
    std::array<int32_t, 4> vertices{0, 0, 0, -1};
    std::array<int32_t, 4> normals{-1, -1, -1, -1};
    std::array<int32_t, 4> texCoords{-1, -1, -1, -1};
    std::array<int32_t, 4> cornerTags{};
    std::array<int32_t, 4> sideTags{}; ///< Side k runs from corner k to the next.
    std::array<int32_t, 4> cornerExtras{};
    uint16_t flags = 0;

    int CornerCount() const { return vertices[3] < 0 ? 3 : 4; }
    bool operator==(const WireFace&) const = default;

    // ---- Called by no program so far.

    void CopyCorner(int from, int to);
};

/// Reverses the order of the corners; corner 0 stays.
void FlipFace(WireFace& face);

struct FaceKinds {
    int triangles = 0;
    int quads = 0;
};

struct FaceHit {
    int face = 0;
    Vector3 point;
    double distance = 0;
};

/// Takes normals to where a matrix takes their faces.
class NormalMatrix {
public:
    explicit NormalMatrix(const Matrix4& matrix);

    /// Of length 1, unless it is zero.
    Vector3 operator()(const Vector3& normal) const;
    /// The matrix turns the winding of faces round.
    bool Mirrors() const { return m_mirrors; }

private:
    std::array<Vector3, 3> m_rows;
    bool m_mirrors;
};

/// The polygons and lines of an object.
struct MeshData {
    std::vector<Vector3> vertices, normals, texCoords;
    std::vector<WireEdge> edges;
    std::vector<WireFace> faces;

    /// The reference is good until the next face is added.
    WireFace& AddFace(int a, int b, int c, int d = -1);
    FaceKinds CountFaceKinds() const;

    /// The edges anew from the faces, each once.
    void BuildEdges();
    /// Those of the faces that are not there yet.
    void AddMissingEdges();
    /// One normal for each face.
    void ComputeNormals();
    /// Makes a face of the mesh flat, with a normal of its own.
    void AddNormal(WireFace& face);
    /// Makes the faces flat that have a vertex which has moved; all others keep their normals.
    void RenewNormals(const std::vector<bool>& hasMoved);
    Vector3 GetFaceNormal(const WireFace& face) const;
    Vector3 GetFaceCentre(const WireFace& face, std::span<const Vector3> otherVertices = {}) const;
    /// Reorders the vertices of a quad whose sides cross.
    void UntwistQuad(WireFace& face) const;
    /// Turns the mesh inside out.
    void Flip();
    /// The nearest face that is not hidden and that the ray hits, from either side.
    std::optional<FaceHit> PickFace(const Vector3& origin, const Vector3& direction) const;
    /// Moves vertices and normals; the same side stays outwards, also in a mirror.
    void Transform(const Matrix4& matrix);
    void Append(const MeshData& other);

    bool Save(Stream& stream) const;
    /// Checks every count and index; on failure the mesh is empty.
    bool Load(Stream& stream);

    bool operator==(const MeshData&) const = default;

    // ---- Called by no program so far.

    void DeleteFace(int index);
};

} // namespace zelto
