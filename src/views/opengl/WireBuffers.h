#pragma once

#include "views/paint/PaintList.h"

#include <QOpenGLBuffer>

#include <memory>

class QOpenGLExtraFunctions;

namespace zelto {

/// One shape of one geometry in the memory of OpenGL.
class WireBuffers {
public:
    WireBuffers(const WireGeometry& geometry, PaintShape shape, double normalLength);

    /// Its geometry is gone, and another may have taken the address; or its normals have another length.
    bool IsStale(double normalLength) const
    {
        return m_geometry.expired() || (m_shape == PaintShape::Normals && m_normalLength != normalLength);
    }
    /// Sends what has changed in the geometry since the last time; false when nothing has.
    bool Renew();
    /// Draws with the bound program and instance attributes.
    void Draw(QOpenGLExtraFunctions& gl, int part, int instanceCount);

private:
    /// Their number.
    int FillVertices(const WireGeometry& geometry);

    std::weak_ptr<const WireGeometry> m_geometry;
    PaintShape m_shape;
    double m_normalLength;
    uint64_t m_revision; ///< of the geometry's content
    QOpenGLBuffer m_vertices{QOpenGLBuffer::VertexBuffer};
    QOpenGLBuffer m_indices{QOpenGLBuffer::IndexBuffer};
    int m_count = 0; ///< of the indices, or of the vertices where there are none
};

} // namespace zelto
