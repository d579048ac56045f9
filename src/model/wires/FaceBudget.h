#pragma once

#include "model/wires/WireMesh.h"

#include <memory>

namespace zelto {

/// The faces that the sweeps and patches of a scene may have together. A few bytes of a file can ask for any number.
class FaceBudget {
public:
    /// How many of that many faces one more wire may have. The log tells when they are fewer.
    int64_t Grant(int64_t faces);
    /// A mesh whose faces count as long as it lives.
    std::shared_ptr<WireMesh> Share(MeshData mesh);

private:
    std::shared_ptr<int64_t> m_used = std::make_shared<int64_t>(0); // which meshes may outlive the document with
    bool m_hasTold = false;
};

} // namespace zelto
