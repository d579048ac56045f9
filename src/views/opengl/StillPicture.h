#pragma once

#include "views/backdrop/BackdropSettings.h"
#include "views/opengl/MeshRenderer.h"
#include "views/overlay/GridOverlay.h"
#include "views/paint/PaneColors.h"
#include "views/paint/SceneLights.h"
#include "views/projection/PaneProjection.h"
#include "views/settings/ViewSettings.h"

#include <QOpenGLFramebufferObject>

namespace zelto {

/// All that decides on the pixels of what stands still in a frame. What is equal gives the same ones: whoever draws by
/// a new value lists it here, or panes go on showing an old picture. `tests/editing/windows/ShortcutsTest.cpp` compares
/// them with panes that draw everything, and should change that value as well.
struct StillContent {
    PaneProjection projection;
    ViewSettings settings;
    PaneColors colors;
    SceneLights lights;
    double shininess, specularLevel;
    double pixelRatio;
    int samples; ///< of each pixel of the frame buffer
    bool hasGrid;
    std::optional<GridSpacing> lockedGrid;
    BackdropSettings backdrop;
    int backdropRevision;
    bool smoothEdges;
    int textureLoads;
    bool depthTest;
    std::vector<LineEnd> lines;       ///< that belong to no item
    std::vector<PreparedItems> items; ///< of each layer that the picture shows

    bool operator==(const StillContent&) const = default;
};

/// A copy of the frame buffer as it was when all that stands still was drawn: colors, depths and stencil. It lives and
/// dies with its context current.
class StillPicture {
public:
    StillPicture();

    /// Takes note of what the present frame shows, and forgets the picture when that is something else. False when
    /// the last frame showed something else too, so that a picture is not likely to serve again.
    bool Expect(StillContent content);
    bool HasPicture() const { return m_hasPicture; }
    /// From the bound frame buffer. There is no picture afterwards if the driver cannot.
    void Save();
    /// Into the bound frame buffer, of the size and format from which it was saved.
    void Restore();
    /// Gives the memory back.
    void Release();

private:
    static GLuint GetFrame();
    void Copy(GLuint from, GLuint to, GLuint boundAfterwards);

    QOpenGLExtraFunctions m_gl;
    std::optional<StillContent> m_content;
    std::unique_ptr<QOpenGLFramebufferObject> m_copy;
    bool m_hasPicture = false;
};

} // namespace zelto
