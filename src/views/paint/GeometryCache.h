#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <unordered_map>

namespace zelto {

class Wire;
class WireMesh;
struct MeshData;
struct WireGeometry;

/// Keeps the geometry of each mesh until the mesh changes or dies. Wires of equal shape share their mesh, so ten
/// thousand cubes are one geometry, one set of buffers and one drawing call.
class GeometryCache {
public:
    const WireGeometry& Get(const Wire& wire);
    /// Forgets what no wire shows any more. Call it before each frame.
    void Prune();

private:
    struct Entry {
        std::weak_ptr<const WireMesh> mesh;
        std::shared_ptr<WireGeometry> geometry;
        int framesUnused = 0;
    };

    std::shared_ptr<WireGeometry> Make(const MeshData& mesh);

    std::unordered_map<uint64_t, Entry> m_byRevision;
    /// What was last forgotten, by the number of points and the checksum of the faces. A step of a drag forgets a
    /// geometry and wants one that differs only in places.
    std::multimap<std::pair<size_t, uint64_t>, std::shared_ptr<WireGeometry>> m_forgotten;
};

} // namespace zelto
