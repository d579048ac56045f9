#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

namespace zelto {

struct MeshData;

using Float3 = std::array<float, 3>;

/// A wire's mesh in the form that drawing and picking want: single precision, triangles, lists of indices.
struct WireGeometry : std::enable_shared_from_this<WireGeometry> {
    struct Corner {
        Float3 position;
        Float3 normal;
        std::array<float, 2> texCoord;

        bool operator==(const Corner&) const = default;
    };
    /// Faces that are painted alike; their triangles follow each other.
    struct Part {
        int source = 0; ///< id of the object whose color they take
        int material = 0;
        bool hidden = false; ///< left out while the object is being edited
        int firstIndex = 0;
        int indexCount = 0;
        int triangles = 0; ///< as the mesh counts its faces
        int quads = 0;
    };

    /// Elements that follow each other, in `points` or `corners`.
    struct Range {
        size_t first, end;
    };

    /// Faces and edges that name a vertex the mesh does not have are left out.
    /// It takes over the memory of `spare`, where that is not far too much.
    explicit WireGeometry(const MeshData& mesh, WireGeometry* spare = nullptr);

    /// Takes the places, normals and texture coordinates of a mesh with the same number of vertices and the same
    /// checksum of its faces.
    void Follow(const MeshData& mesh);

    std::vector<Float3> points;
    std::vector<uint32_t> edges;   ///< pairs of points: the wireframe
    std::vector<uint32_t> outline; ///< pairs of points: the edges and all sides of faces, each once

    std::vector<Corner> corners;
    std::vector<uint32_t> cornerPoints; ///< the point of each corner
    std::vector<uint32_t> cornerFaces;  ///< and 4 times the face that it was made from, plus the corner's place in it
    std::vector<uint32_t> triangles;    ///< triples of corners
    std::vector<Part> parts;
    bool hasTexCoords = false;

    Float3 min{};
    Float3 max{};

    uint64_t revision = 0; ///< of the mesh, once the cache has set it
    /// What the last `Follow` has changed, and since which revision.
    uint64_t followedRevision = 0;
    std::vector<Range> changedPoints, changedCorners;
    uint64_t faceChecksum;

private:
    void FindBox();
};

/// Of all in a mesh that its geometry depends on besides places, normals and texture coordinates.
uint64_t GetFaceChecksum(const MeshData& mesh);

} // namespace zelto
