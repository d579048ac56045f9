#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>

namespace zelto {

class Wire;
class WireMesh;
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

    std::unordered_map<uint64_t, Entry> m_byRevision;
    /// The memory of the largest geometry that was last forgotten. A drag makes a new one of that size at each step.
    std::shared_ptr<WireGeometry> m_spare;
};

} // namespace zelto
