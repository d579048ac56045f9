#include "model/wires/FaceBudget.h"

#include "foundation/log/Log.h"

#include <algorithm>
#include <utility>

namespace zelto {

namespace {

/// Enough for any object to keep its shape.
constexpr int64_t kAlwaysGranted = 2'000;
/// They take some 200 MB.
constexpr int64_t kMostByFile = 1'000'000;

} // namespace

int64_t FaceBudget::Grant(int64_t faces, int64_t withMostDivisions)
{
    const int64_t granted =
        std::min({faces, std::max(withMostDivisions, kMostByFile), std::max(kMaxWireFaces - *m_used, kAlwaysGranted)});
    if (granted < faces && !std::exchange(m_hasTold, true))
        ErrorLog("SCENE: Some sweeps or patches show fewer steps, since they would have too many faces");
    return granted;
}

std::shared_ptr<WireMesh> FaceBudget::Share(MeshData mesh)
{
    const int64_t faces = std::ssize(mesh.faces);
    *m_used += faces;
    return {new WireMesh(std::move(mesh)), [used = m_used, faces](WireMesh* shared) {
                *used -= faces;
                delete shared;
            }};
}

} // namespace zelto
