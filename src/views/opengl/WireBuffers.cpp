/*
 * Holds one shape of a geometry in OpenGL buffers, keeps them in step with it and draws them
 * instanced. Faces, edges and the outline go through indices, other shapes straight from their
 * vertices. `Renew` compares revisions to choose between no work, patching the changed ranges and
 * sending all vertices again. The geometry is held weakly and locked without a test, so `IsStale`
 * must be asked before `Renew` and `Draw`. The context must be current for all but that question.
 */
#include "views/opengl/WireBuffers.h"

#include "views/opengl/MeshShader.h"
#include "views/paint/WireGeometry.h"

#include <QOpenGLExtraFunctions>

namespace zelto {
namespace {

template <class T>
int Upload(QOpenGLBuffer& buffer, const std::vector<T>& values)
{
    // `create` does nothing for a buffer that exists, and `allocate` replaces the content, so this
    // serves first and later fills alike.
    buffer.create();
    buffer.bind();
    buffer.allocate(values.data(), int(values.size() * sizeof(T)));
    return int(values.size());
}

template <class T>
void Update(QOpenGLBuffer& buffer, const std::vector<T>& values, const std::vector<WireGeometry::Range>& changed)
{
    buffer.bind();
    // Ranges count elements and exclude their end: with elements of 12 bytes, 10 to 12 writes 24
    // bytes from byte 120. The buffer does not grow, so the ranges must lie within what was
    // uploaded.
    for (const auto& [first, end] : changed)
        buffer.write(int(first * sizeof(T)), &values[first], int((end - first) * sizeof(T)));
}

std::vector<Float3> NormalLines(const WireGeometry& geometry, float length)
{
    std::vector<Float3> ends;
    for (const auto& [from, normal, texCoord] : geometry.corners) {
        // Two points for each corner, as `GL_LINES` draws each pair as a line of its own.
        ends.push_back(from);
        ends.push_back({from[0] + normal[0] * length, from[1] + normal[1] * length, from[2] + normal[2] * length});
    }
    return ends;
}

// While a buffer is bound, OpenGL reads its pointer arguments as byte offsets into that buffer.
const void* Offset(size_t bytes)
{
    return reinterpret_cast<const void*>(bytes);
}

} // namespace

// The geometry must be owned by a `shared_ptr`; otherwise `weak_from_this` is empty and the
// buffers are stale from the start.
WireBuffers::WireBuffers(const WireGeometry& geometry, PaintShape shape, double normalLength)
    : m_geometry(geometry.weak_from_this()), m_shape(shape), m_normalLength(normalLength)
{
    m_count = FillVertices(geometry);
    if (shape == PaintShape::Faces)
        m_count = Upload(m_indices, geometry.triangles);
    else if (shape == PaintShape::Edges || shape == PaintShape::Outline)
        m_count = Upload(m_indices, shape == PaintShape::Edges ? geometry.edges : geometry.outline);
}

int WireBuffers::FillVertices(const WireGeometry& geometry)
{
    m_revision = geometry.revision;
    switch (m_shape) {
    case PaintShape::Faces: return Upload(m_vertices, geometry.corners);
    case PaintShape::Normals: return Upload(m_vertices, NormalLines(geometry, float(m_normalLength)));
    default: return Upload(m_vertices, geometry.points);
    }
}

bool WireBuffers::Renew()
{
    const std::shared_ptr<const WireGeometry> geometry = m_geometry.lock();
    if (geometry->revision == m_revision)
        return false;
    // The lists of changes lead only from `followedRevision` to `revision`. Buffers at 5 cannot
    // use changes from 6 to 7 and get everything. Normals do too, as their line ends are computed
    // and no range describes them. Neither way touches the indices or `m_count`, so those must
    // stay right for as long as the geometry lives.
    if (geometry->followedRevision != m_revision || m_shape == PaintShape::Normals) {
        FillVertices(*geometry);
        return true;
    }
    if (m_shape == PaintShape::Faces)
        Update(m_vertices, geometry->corners, geometry->changedCorners);
    else
        Update(m_vertices, geometry->points, geometry->changedPoints);
    m_revision = geometry->revision;
    return true;
}

void WireBuffers::Draw(QOpenGLExtraFunctions& gl, int part, int instanceCount)
{
    using Corner = WireGeometry::Corner;
    const auto point = [&](int attribute, int floats, size_t stride, size_t offset) {
        gl.glVertexAttribPointer(attribute, floats, GL_FLOAT, GL_FALSE, int(stride), Offset(offset));
    };

    // `glVertexAttribPointer` records the buffer bound at the time of the call, so this must come
    // first.
    m_vertices.bind();
    if (m_indices.isCreated())
        m_indices.bind();
    if (m_shape == PaintShape::Faces) {
        point(MeshShader::kPosition, 3, sizeof(Corner), offsetof(Corner, position));
        point(MeshShader::kNormal, 3, sizeof(Corner), offsetof(Corner, normal));
        point(MeshShader::kTexCoord, 2, sizeof(Corner), offsetof(Corner, texCoord));
        // A part is a run of indices within the shared buffer: one that starts at index 300 begins
        // at byte 1200. Other shapes ignore `part` and are drawn whole.
        const WireGeometry::Part faces = m_geometry.lock()->parts[part];
        gl.glDrawElementsInstanced(GL_TRIANGLES, faces.indexCount, GL_UNSIGNED_INT,
                                   Offset(faces.firstIndex * sizeof(uint32_t)), instanceCount);
        return;
    }
    point(MeshShader::kPosition, 3, sizeof(Float3), 0);
    if (m_indices.isCreated())
        gl.glDrawElementsInstanced(GL_LINES, m_count, GL_UNSIGNED_INT, nullptr, instanceCount);
    else
        gl.glDrawArraysInstanced(m_shape == PaintShape::Points ? GL_POINTS : GL_LINES, 0, m_count, instanceCount);
}

} // namespace zelto
