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

    /// Faces and edges that name a vertex the mesh does not have are left out.
    /// It takes over the memory of `spare`, where that is not far too much.
    explicit WireGeometry(const MeshData& mesh, WireGeometry* spare = nullptr);

    std::vector<Float3> points;
    std::vector<uint32_t> edges;   ///< pairs of points: the wireframe
    std::vector<uint32_t> outline; ///< pairs of points: the edges and all sides of faces, each once

    std::vector<Corner> corners;
    std::vector<uint32_t> cornerPoints; ///< the point of each corner
    std::vector<uint32_t> triangles;    ///< triples of corners
    std::vector<Part> parts;
    bool hasTexCoords = false;

    Float3 min{};
    Float3 max{};
};

} // namespace zelto
