#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>

namespace zelto {

class Wire;
struct WireGeometry;

/// Keeps the geometry of wires until they change. Wires with equal meshes share one, so that ten thousand cubes
/// are one set of buffers and one drawing call.
class GeometryCache {
public:
    /// Good until the next `EndFrame`.
    const std::shared_ptr<const WireGeometry>& Get(const Wire& wire);
    /// Now and then forgets the wires that the last frames did not ask for.
    void EndFrame();

private:
    struct Entry {
        std::shared_ptr<const WireGeometry> geometry;
        bool used = true;
    };

    std::unordered_map<uint64_t, Entry> m_byRevision;
    std::unordered_map<uint64_t, std::weak_ptr<const WireGeometry>> m_byContent;
    int m_frames = 0;
};

} // namespace zelto
