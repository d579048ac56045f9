#pragma once

#include "model/wires/WireMesh.h"

#include <memory>
#include <utility>

namespace zelto {

/// What the user can choose at most, for a sweep or patch. Files can ask for more.
inline constexpr int kMostDivisions = 32;
inline constexpr int kMostRotationalDivisions = 64;

/// Counts faces as long as they live. Copies count together.
class FaceCount {
public:
    int64_t Get() const { return *m_faces; }
    /// They count as long as the result lives.
    std::shared_ptr<const void> Add(int64_t faces);
    std::shared_ptr<WireMesh> Share(MeshData mesh);
    /// Only the first time: one message will do for all meshes that find no room.
    bool IsFirstRefusal() { return !std::exchange(m_hasRefused, true); }

private:
    bool m_hasRefused = false;
    std::shared_ptr<int64_t> m_faces = std::make_shared<int64_t>(0); // which meshes may outlive the document with
};

/// The faces that the sweeps, patches and height fields of a scene may have together. A few bytes of a file can ask for
/// any number.
class FaceBudget : public FaceCount {
public:
    /// How many of that many faces one more wire may have. It gets those that it has with all divisions that the user
    /// can choose, while the scene has so many left, or else a million, but at most half of those left: the next one
    /// needs some too. The log tells when they are fewer.
    int64_t Grant(int64_t faces, int64_t withMostDivisions);
};

} // namespace zelto
