#pragma once

#include "editing/mesh/operations/Welding.h"

namespace zelto {

class Mesh;

/// What the mesh edit mode draws over the scene. The bits lie beside those of `PaintFlag`.
namespace MeshDisplayFlag {
constexpr unsigned kMarkedOutline = 0x10000;
constexpr unsigned kMarkedFaces = 0x20000;
constexpr unsigned kMarkedCenters = 0x40000;
constexpr unsigned kIndices = 0x80000;
constexpr unsigned kUnmarkedCenters = 0x400000;
constexpr unsigned kUVVertices = 0x800000; ///< The vertices whose UV coordinates are being dragged.
} // namespace MeshDisplayFlag

/// What a weld would join.
struct WeldPreview {
    WeldTarget target;
    double radius;
    WeldClusterList clusters;

    std::vector<Vector3> GetCentres() const;
    /// From each centre to its members, two ends for each line.
    std::vector<Vector3> GetLines(std::span<const Vector3> points) const;
};

/// All that the overlays draw from.
struct MeshDisplay {
    const Mesh& mesh;
    const MeshSelection& selection;
    Matrix4 frame;
    unsigned flags;
    const WeldPreview* weld;
};

/// The mesh and the marks that an overlay has made its arrays from.
class MeshStamp {
public:
    /// Takes those of the display; false when they are the ones that it had.
    bool Renew(const MeshDisplay& display);

private:
    std::optional<uint64_t> m_revision;
    MeshSelection m_selection;
};

} // namespace zelto
