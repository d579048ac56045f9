#pragma once

#include "views/opengl/MeshShader.h"
#include "views/opengl/WireBuffers.h"

#include <QOpenGLExtraFunctions>

#include <map>
#include <span>

namespace zelto {

class TextureCache;
struct FrameStatistics;
struct SceneView;

/// Draws the items of a paint list: all that share a shape in one call, sending only what changed since the last
/// frame. It lives and dies with its context current.
class MeshRenderer {
public:
    MeshRenderer();

    /// False when the driver is too old for it.
    bool IsValid() const { return m_valid; }

    /// Sorts the items of a frame into drawing calls. Those that lie outside of the pane may be left out.
    void Prepare(std::span<const PaintItem> items, const SceneView& view, TextureCache& textures,
                 bool leavesOutOutside, FrameStatistics& statistics);
    /// Draws one layer with the present depth, blending and polygon state.
    void Draw(PaintLayer layer, const SceneView& view, const SceneLights& lights);

private:
    struct BatchKey {
        PaintLayer layer;
        PaintShape shape;
        const WireGeometry* geometry;
        int part;
        bool mirrored;
        bool twoSided;
        GLuint texture;

        auto operator<=>(const BatchKey&) const = default;
    };
    struct Batch {
        WireBuffers* buffers = nullptr;
        int firstInstance = 0;
        int instanceCount = 0;
    };

    int UploadInstances();
    void PointAtInstances(int first);
    void SwitchAttributes(bool on, bool faces);

    QOpenGLExtraFunctions m_gl;
    MeshShader m_lit{MeshShader::Kind::Lit};
    MeshShader m_plain{MeshShader::Kind::Plain};
    bool m_valid = false;

    std::map<std::pair<const WireGeometry*, PaintShape>, WireBuffers> m_wires;
    std::map<BatchKey, Batch> m_batches;
    /// As the scene first shows them: which of two crossing lines is seen never changes by itself.
    std::map<PaintLayer, std::vector<std::pair<const BatchKey, Batch>*>> m_drawingOrder;
    std::vector<Batch*> m_batchOfItem; ///< null for an item that is left out
    std::vector<PaintInstance> m_instances;
    std::vector<PaintInstance> m_uploaded;
    QOpenGLBuffer m_instanceBuffer;
};

} // namespace zelto
