#include "views/opengl/WireBuffers.h"

#include "views/opengl/MeshShader.h"
#include "views/paint/WireGeometry.h"

#include <QOpenGLExtraFunctions>

namespace zelto {
namespace {

template <class T>
int Upload(QOpenGLBuffer& buffer, const std::vector<T>& values)
{
    buffer.create();
    buffer.bind();
    buffer.allocate(values.data(), int(values.size() * sizeof(T)));
    return int(values.size());
}

std::vector<Float3> NormalLines(const WireGeometry& geometry, float length)
{
    std::vector<Float3> ends;
    for (const auto& [from, normal, texCoord] : geometry.corners) {
        ends.push_back(from);
        ends.push_back({from[0] + normal[0] * length, from[1] + normal[1] * length, from[2] + normal[2] * length});
    }
    return ends;
}

const void* Offset(size_t bytes)
{
    return reinterpret_cast<const void*>(bytes);
}

} // namespace

WireBuffers::WireBuffers(const WireGeometry& geometry, PaintShape shape, double normalLength)
    : m_geometry(geometry.weak_from_this()), m_shape(shape), m_normalLength(normalLength)
{
    switch (shape) {
    case PaintShape::Faces:
        Upload(m_vertices, geometry.corners);
        m_count = Upload(m_indices, geometry.triangles);
        break;
    case PaintShape::Edges:
    case PaintShape::Outline:
        Upload(m_vertices, geometry.points);
        m_count = Upload(m_indices, shape == PaintShape::Edges ? geometry.edges : geometry.outline);
        break;
    case PaintShape::Points: m_count = Upload(m_vertices, geometry.points); break;
    case PaintShape::Normals: m_count = Upload(m_vertices, NormalLines(geometry, float(normalLength))); break;
    }
}

void WireBuffers::Draw(QOpenGLExtraFunctions& gl, int part, int instanceCount)
{
    using Corner = WireGeometry::Corner;
    const auto point = [&](int attribute, int floats, size_t stride, size_t offset) {
        gl.glVertexAttribPointer(attribute, floats, GL_FLOAT, GL_FALSE, int(stride), Offset(offset));
    };

    m_vertices.bind();
    if (m_indices.isCreated())
        m_indices.bind();
    if (m_shape == PaintShape::Faces) {
        point(MeshShader::kPosition, 3, sizeof(Corner), offsetof(Corner, position));
        point(MeshShader::kNormal, 3, sizeof(Corner), offsetof(Corner, normal));
        point(MeshShader::kTexCoord, 2, sizeof(Corner), offsetof(Corner, texCoord));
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
