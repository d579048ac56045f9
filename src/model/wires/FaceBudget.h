#pragma once

#include "model/wires/WireMesh.h"

#include <memory>

namespace zelto {

/// What the user can choose at most, for a sweep or patch. Files can ask for more.
inline constexpr int kMostDivisions = 32;
inline constexpr int kMostRotationalDivisions = 64;

/// The faces that the sweeps and patches of a scene may have together. A few bytes of a file can ask for any number.
class FaceBudget {
public:
    /// How many of that many faces one more wire may have. It gets those that it has with all divisions that the user
    /// can choose, or else a million, while the scene has so many left. The log tells when they are fewer.
    int64_t Grant(int64_t faces, int64_t withMostDivisions);
    /// A mesh whose faces count as long as it lives.
    std::shared_ptr<WireMesh> Share(MeshData mesh);

private:
    std::shared_ptr<int64_t> m_used = std::make_shared<int64_t>(0); // which meshes may outlive the document with
    bool m_hasTold = false;
};

} // namespace zelto
