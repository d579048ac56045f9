#pragma once

#include "foundation/Maths.h"
#include "foundation/mesh/MeshData.h"

#include <cstdint>

namespace zelto {

/// A wire that would have more is built with fewer steps. Those of sweeps, patches and height fields share it: see
/// `FaceBudget`.
inline constexpr int64_t kMaxWireFaces = 5'000'000;

/// The polygons behind one or many wires. Once it is shared it never changes.
class WireMesh {
public:
    explicit WireMesh(MeshData data);

    const MeshData& GetData() const { return m_data; }
    /// A number that no other mesh has.
    uint64_t GetRevision() const { return m_revision; }
    /// The box of the vertices; false when there are none.
    bool GetBox(Vector3& min, Vector3& max) const;

private:
    friend class Wire; // fills a mesh that is not shared yet

    MeshData m_data;
    uint64_t m_revision;
    mutable bool m_boxKnown = false;
    mutable Vector3 m_min;
    mutable Vector3 m_max;
};

} // namespace zelto
