/*
 * Numbers each mesh built from data, and works out its bounding box on the first request.
 */
#include "model/wires/WireMesh.h"

#include <atomic>

namespace zelto {

namespace {

uint64_t NextRevision()
{
    static std::atomic<uint64_t> last = 0;
    return ++last;
}

} // namespace

WireMesh::WireMesh(MeshData data) : m_data(std::move(data)), m_revision(NextRevision()) {}

bool WireMesh::GetBox(Vector3& min, Vector3& max) const
{
    if (m_data.vertices.empty())
        return false;
    // The box is kept from the first successful call on, so the vertices must be complete by then.
    if (!m_boxKnown) {
        m_min = m_max = m_data.vertices.front();
        for (const Vector3& vertex : m_data.vertices) {
            m_min = ComponentMin(m_min, vertex);
            m_max = ComponentMax(m_max, vertex);
        }
        m_boxKnown = true;
    }
    min = m_min;
    max = m_max;
    return true;
}

} // namespace zelto
