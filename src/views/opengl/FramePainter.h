#pragma once

#include "views/opengl/FrameStatistics.h"
#include "views/opengl/MeshRenderer.h"
#include "views/opengl/Shortcuts.h"
#include "views/opengl/StillPicture.h"
#include "views/opengl/TextureCache.h"
#include "views/overlay/GridOverlay.h"
#include "views/settings/ViewSettings.h"

#include <functional>

namespace zelto {

class Backdrop;
class GeometryCache;

/// What a frame shows besides the scene. A new value by which the scene is drawn belongs into `StillContent` too.
struct FrameOptions {
    double pixelRatio = 1.0;
    bool overlay = true;                        ///< grid, rulers and labels
    std::optional<GridSpacing> lockedGrid = {}; ///< none: the grid follows the zoom
    const Backdrop* backdrop = nullptr;
    bool scene = true; ///< off while a rendered picture is to be seen
    QString frameRate = {};
    Shortcuts shortcuts = Shortcuts::WherePaying;
    bool followsSlowFrame = false; ///< so that a shortcut pays which takes memory
};

/// Draws whole frames of a pane into the bound frame buffer, which may also be one off the screen. It lives and dies
/// with its context current.
class FramePainter {
public:
    explicit FramePainter(GeometryCache& geometry);

    FrameStatistics DrawOpenGLScene(const SceneView& view, const FrameOptions& options);
    /// For edit modes, while they draw their overlay.
    void DrawText3D(WorldLabel label) { m_list.labels.push_back(std::move(label)); }
    TextureCache& GetTextures() { return m_textures; }
    void InvalidateTextures() { m_textures.Invalidate(); }

private:
    void DrawPaintList(const SceneView& view, const SceneLights& lights, const FrameOptions& options);
    void DrawFaces(const SceneView& view, const SceneLights& lights, InstanceRange range = {});
    /// What a frame shows that the next one is likely to show too, so that it pays to keep a picture of that.
    enum class StillPart {
        UnselectedFaces,
        Lines, ///< of a wireframe, where the selected ones lie on top of all others
        Scene, ///< whatever cannot be divided; the edit mode's overlay may still change
    };
    enum class StillPlan { Draw, DrawAndSave, Restore };
    StillPart ChooseStillPart(const SceneView& view, const FrameOptions& options);
    StillPlan PlanStillPart(StillPart part, const SceneView& view, const SceneLights& lights,
                            const FrameOptions& options);
    void RestoreOrDraw(StillPlan plan, const std::function<void()>& draw);
    void DrawLayers(StillPart part, const SceneView& view, const SceneLights& lights, const FrameOptions& options);
    void DrawOpaqueFaces(const SceneView& view, const SceneLights& lights, const FrameOptions& options);
    void DrawStillFaces(const SceneView& view, const SceneLights& lights);
    void DrawSelectedFaces(const SceneView& view, const SceneLights& lights);
    /// Fills the depth buffer anew and changes no color: from the occluders, and on request from the faces too.
    void FillDepth(const SceneView& view, const SceneLights& lights, bool withFaces);
    bool WantsSmoothEdges(RenderMode mode) const;
    void RenderScene(const SceneView& view, const PaneColors& colors, const FrameOptions& options,
                     FrameStatistics& statistics);

    GeometryCache& m_geometry;
    bool m_software;
    MeshRenderer m_meshes;
    TextureCache m_textures;
    StillPicture m_still;
    PaintList m_list;
};

/// Fills the bound frame buffer with one color.
void ClearFrame(Color color);

} // namespace zelto
