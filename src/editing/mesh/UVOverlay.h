#pragma once

#include "editing/mesh/MeshDisplay.h"

namespace zelto {

class BaseView;

/// What a UV pane shows: the marked faces and their coordinates over the images of their materials.
class UVOverlay {
public:
    void Draw(BaseView& pane, const MeshDisplay& display);

private:
    struct Arrays {
        std::vector<int> materials; ///< In the order of their first use.
        std::vector<Vector3> triangles, outlines, unmarked, marked;
    };

    void Prepare(const MeshDisplay& display);
    void AddFace(const MeshData& mesh, const WireFace& face);
    void DrawImages(BaseView& pane, const Mesh& mesh) const;

    MeshStamp m_stamp;
    Arrays m_arrays;
};

} // namespace zelto
