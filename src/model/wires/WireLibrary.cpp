/*
 * Looks a mesh up by kind, numbers and text and builds it only on a miss; the map holds a
 * reference of its own to each.
 */
#include "model/wires/WireLibrary.h"

#include <bit>

namespace zelto {

std::shared_ptr<WireMesh> WireLibrary::Get(ObjectType type, const Parameters& parameters,
                                           const std::function<MeshData()>& build, const std::string& text)
{
    const Key key{type, std::bit_cast<Bits>(parameters), text};
    if (const auto found = m_meshes.find(key); found != m_meshes.end())
        return found->second;

    if (m_meshes.size() >= m_sweepAt) {
        std::erase_if(m_meshes, [](const auto& entry) { return entry.second.use_count() == 1; });
        // With 40 meshes left the next sweep comes at 112, so sweeps grow rarer as the map grows.
        m_sweepAt = 2 * m_meshes.size() + kSpare;
    }
    return m_meshes[key] = std::make_shared<WireMesh>(build());
}

} // namespace zelto
