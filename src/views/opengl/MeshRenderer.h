#pragma once

#include "views/opengl/MeshShader.h"
#include "views/opengl/WireBuffers.h"

#include <QOpenGLExtraFunctions>

#include <limits>
#include <map>
#include <span>

namespace zelto {

class TextureCache;
struct FrameStatistics;
struct SceneView;

/// Instances that follow each other in the order of drawing.
struct InstanceRange {
    int first = 0;
    int end = std::numeric_limits<int>::max();

    bool operator==(const InstanceRange&) const = default;
};

/// Items of a layer, as they were prepared for drawing. What is equal is drawn the same.
struct PreparedItems {
    struct Batch {
        uint64_t geometry; ///< its revision
        PaintShape shape;
        int part;
        bool mirrored, twoSided;
        TextureUse texture;
        int instanceCount;

        bool operator==(const Batch&) const = default;
    };
    std::vector<Batch> batches;
    std::vector<PaintInstance> instances;
    std::vector<int> gaps; ///< how many instances come before each run of selected ones that is left out

    bool operator==(const PreparedItems&) const = default;
};

/// Draws the items of a paint list: all that share a shape in one call, sending only what changed since the last
/// frame. It lives and dies with its context current.
class MeshRenderer {
public:
    MeshRenderer();

    /// False when the driver is too old for it.
    bool IsValid() const { return m_valid; }

    /// Sorts the items of a frame into drawing calls. Those that lie outside of the pane may be left out.
    void Prepare(std::span<const PaintItem> items, const SceneView& view, TextureCache& textures, bool leavesOutOutside,
                 FrameStatistics& statistics);
    /// Draws one layer, or those of its instances, with the present depth, blending and polygon state.
    void Draw(PaintLayer layer, const SceneView& view, const SceneLights& lights, InstanceRange range = {});

    /// The runs of selected items in a layer.
    const std::vector<InstanceRange>& GetSelected(PaintLayer layer) { return m_selected[layer]; }
    PreparedItems GetItems(PaintLayer layer, bool withSelected);
    /// How much of the work of drawing all faces the selected ones are.
    double GetSelectedShare() const { return m_selectedShare; }

private:
    struct BatchKey {
        PaintLayer layer;
        PaintShape shape;
        const WireGeometry* geometry;
        int part;
        bool mirrored;
        bool twoSided;
        TextureUse texture;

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
    std::map<PaintLayer, std::vector<InstanceRange>> m_selected;
    double m_selectedShare = 0.0;
    QOpenGLBuffer m_instanceBuffer;
};

} // namespace zelto
