#pragma once

#include "foundation/mesh/MeshData.h"

#include <memory>

namespace zelto {

/// A mesh as it was, in blocks that never change. Those that an older one holds as well are shared with it, so a run of
/// edits costs little more than what they have changed.
class StoredMesh {
public:
    StoredMesh() = default;
    StoredMesh(const MeshData& mesh, const StoredMesh& older);

    MeshData Restore() const;
    bool operator==(const MeshData& mesh) const;

private:
    template <class Element>
    using Blocks = std::vector<std::shared_ptr<const std::vector<Element>>>;

    Blocks<Vector3> m_vertices, m_normals, m_texCoords;
    Blocks<WireEdge> m_edges;
    Blocks<WireFace> m_faces;
};

} // namespace zelto
