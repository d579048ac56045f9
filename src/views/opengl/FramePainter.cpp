#include "views/opengl/FramePainter.h"

#include "foundation/log/TraceScope.h"
#include "model/CZeltoDoc.h"
#include "views/BaseView.h"
#include "views/EditModePainter.h"
#include "views/PaneHooks.h"
#include "views/ViewController.h"
#include "views/backdrop/Backdrop.h"
#include "views/opengl/GLStateGuard.h"
#include "views/opengl/OpenGLSetup.h"
#include "views/overlay/PaneLabels.h"
#include "views/paint/CObjectPainter.h"
#include "views/paint/GeometryCache.h"
#include "views/paint/Guides.h"
#include "views/paint/SceneLights.h"
#include "views/paint/SceneView.h"

#include <QOpenGLPaintDevice>
#include <QPainter>

namespace zelto {
namespace {

/// How much of the grid shows through solid objects.
constexpr double kGridOverObjects = 0.22;
/// Without a graphics card, smooth edges cost more than all the rest of a crowded frame.
constexpr int kMostSmoothFacesInSoftware = 20000;

void Switch(GLenum capability, bool on)
{
    on ? glEnable(capability) : glDisable(capability);
}

void LoadMatrices(const PaneProjection& projection)
{
    glMatrixMode(GL_PROJECTION);
    glLoadMatrixd(projection.GetProjectionMatrix()[0]);
    glMatrixMode(GL_MODELVIEW);
    glLoadMatrixd(projection.GetViewMatrix()[0]);
}

void DrawLines(const std::vector<LineEnd>& ends)
{
    if (ends.empty())
        return;
    glEnableClientState(GL_VERTEX_ARRAY);
    glEnableClientState(GL_COLOR_ARRAY);
    glVertexPointer(3, GL_DOUBLE, sizeof(LineEnd), &ends.front().point);
    glColorPointer(4, GL_UNSIGNED_BYTE, sizeof(LineEnd), &ends.front().color);
    glDrawArrays(GL_LINES, 0, int(ends.size()));
    glDisableClientState(GL_COLOR_ARRAY);
    glDisableClientState(GL_VERTEX_ARRAY);
}

bool EditsMesh(const SceneView& view)
{
    const BaseObject* edited = view.editMode ? view.editMode->GetEditedObject() : nullptr;
    return edited && edited->GetType() == ObjectType::Mesh;
}

void LetPluginsDraw(const SceneView& view, PaneHooks::Moment moment)
{
    PaneHooks* hooks = view.pane ? &view.pane->GetController().GetPaneHooks() : nullptr;
    if (!hooks || !hooks->WantsToDraw(moment))
        return;
    const GLStateGuard state;
    LoadMatrices(view.projection);
    const bool showsWorld = view.projection.type != ViewType::UV;
    const std::optional<Matrix4> model =
        view.editMode && showsWorld ? view.editMode->GetModelTransform() : std::nullopt;
    if (model)
        glMultMatrixd((*model)[0]);
    hooks->OnPluginDraw(*view.pane, moment);
}

/// Hands the context over from a `QPainter` to plain OpenGL, and leaves it as the painter expects it.
class NativePainting {
public:
    explicit NativePainting(QPainter& painter) : m_painter(painter)
    {
        painter.beginNativePainting();
        glPushAttrib(GL_ENABLE_BIT | GL_POLYGON_BIT | GL_LINE_BIT | GL_POINT_BIT | GL_COLOR_BUFFER_BIT |
                     GL_DEPTH_BUFFER_BIT | GL_MULTISAMPLE_BIT);
        // The frame's own opacity stays 1, or the window behind it would shine through.
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_FALSE);
        glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    }
    ~NativePainting()
    {
        glPopAttrib();
        m_painter.endNativePainting();
    }

private:
    QPainter& m_painter;
};

} // namespace

void ClearFrame(Color color)
{
    const QColor fill = QColor::fromRgb(color);
    glClearColor(fill.redF(), fill.greenF(), fill.blueF(), 1.0F);
    glDepthMask(GL_TRUE);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

FramePainter::FramePainter(GeometryCache& geometry) : m_geometry(geometry), m_software(IsSoftwareRenderer()) {}

FrameStatistics FramePainter::DrawOpenGLScene(const SceneView& view, const FrameOptions& options)
{
    const PaneProjection& projection = view.projection;
    const PaneColors colors(view.document.GetContext().state);
    const GridOverlay grid(projection, options.lockedGrid);
    FrameStatistics statistics;
    m_list.Clear();
    ClearFrame(colors.background);

    QOpenGLPaintDevice device(QSize(projection.width, projection.height) * options.pixelRatio);
    device.setDevicePixelRatio(options.pixelRatio);
    QPainter painter(&device);
    if (options.backdrop)
        options.backdrop->Draw(painter, projection);
    if (options.overlay)
        grid.DrawLines(painter, colors, 1.0);

    if (options.scene && m_meshes.IsValid()) {
        const NativePainting native(painter);
        LetPluginsDraw(view, PaneHooks::Moment::BeforeScene);
        RenderScene(view, colors, options, statistics);
        LetPluginsDraw(view, PaneHooks::Moment::AfterScene);
    }

    PaneLabels labels(painter, projection, colors);
    if (options.overlay && view.settings.IsLit() && projection.type != ViewType::UV)
        grid.DrawLines(painter, colors, kGridOverObjects);
    labels.DrawWorldLabels(m_list.labels);
    if (options.overlay) {
        labels.DrawPictureEdges();
        labels.DrawRenderRegion(view.document.GetRenderRegion());
        labels.DrawTitle(view.lookingThrough);
        labels.DrawRulers(grid);
        labels.DrawAxisNames();
    }
    labels.DrawFrameRate(options.frameRate);
    if (!m_meshes.IsValid())
        labels.DrawNotice(QObject::tr("The panes need OpenGL 3.3, which this graphics driver does not offer."));
    else if (projection.IsPerspective() && !projection.camera)
        labels.DrawNotice(QObject::tr("Create a camera to look through."));
    else if (projection.type == ViewType::UV && !EditsMesh(view))
        labels.DrawNotice(QObject::tr("Edit a mesh to see its texture coordinates."));
    else if (m_list.isCutShort)
        labels.DrawNotice(QObject::tr("Too many objects: not all references are shown."));
    return statistics;
}

bool FramePainter::WantsSmoothEdges(RenderMode mode) const
{
    if (mode == RenderMode::Wireframe || mode == RenderMode::Points)
        return false;
    return !m_software || m_list.paintedTriangles + m_list.paintedQuads <= kMostSmoothFacesInSoftware;
}

void FramePainter::RenderScene(const SceneView& view, const PaneColors& colors, const FrameOptions& options,
                               FrameStatistics& statistics)
{
    const TraceScope trace(1, "BaseView::RenderScene");
    const ViewSettings& settings = view.settings;
    LoadMatrices(view.projection);
    glLineWidth(float(options.pixelRatio));
    glPointSize(float(2.0 * options.pixelRatio));
    if (view.projection.type == ViewType::UV) {
        glEnable(GL_BLEND);
        if (view.editMode)
            view.editMode->DrawUVOverlay(*view.pane);
        return;
    }
    // Without a camera the eye is at the origin, and the lines of an edit mode would run through the pane's notice.
    if (view.editMode && view.projection.IsPerspective() && !view.projection.camera)
        return;

    TraceScope step(1, "Render Scene!");
    m_geometry.Prune();
    CObjectPainter(view, m_geometry, m_list).PaintScene();
    if (view.projection.IsPerspective()) {
        if (settings.doGrid)
            AddGroundGrid(m_list, settings.gridSize, colors);
        AddWorldAxes(m_list, colors);
    }
    step.Start("Cache textures");
    m_meshes.Prepare(m_list.items, view, m_textures, options.shortcuts != Shortcuts::Never, statistics);
    m_textures.RemoveStale();
    step.Start("Collecting Lights");
    const SceneLights lights(view);
    step.Stop();
    statistics.paintedTriangles = m_list.paintedTriangles;
    statistics.paintedQuads = m_list.paintedQuads;
    DrawPaintList(view, lights, options.pixelRatio);
}

void FramePainter::DrawFaces(const SceneView& view, const SceneLights& lights)
{
    Switch(GL_CULL_FACE, view.settings.doBackFaceCull);
    if (!view.settings.doBackFaceSolid && !view.settings.doBackFaceCull)
        glPolygonMode(GL_BACK, GL_LINE);
    m_meshes.Draw(PaintLayer::Faces, view, lights);
    glPolygonMode(GL_FRONT_AND_BACK, GL_FILL);
    glDisable(GL_CULL_FACE);
}

void FramePainter::FillDepth(const SceneView& view, const SceneLights& lights, bool withFaces)
{
    glDepthFunc(GL_LEQUAL);
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    if (view.settings.renderMode == RenderMode::HiddenLine && view.settings.doBackFaceCull) {
        glEnable(GL_CULL_FACE);
        m_meshes.Draw(PaintLayer::Occluders, view, lights);
        glDisable(GL_CULL_FACE);
    }
    if (withFaces)
        DrawFaces(view, lights);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_FALSE);
    glDepthMask(GL_FALSE);
}

void FramePainter::DrawPaintList(const SceneView& view, const SceneLights& lights, double pixelRatio)
{
    const ViewSettings& settings = view.settings;
    const bool hiddenLine = settings.renderMode == RenderMode::HiddenLine;
    const bool hidesLines = settings.doDepthTest && (settings.IsLit() || hiddenLine);
    Switch(GL_MULTISAMPLE, WantsSmoothEdges(settings.renderMode));
    Switch(GL_DEPTH_TEST, hidesLines || (settings.IsLit() && view.editMode && view.editMode->KeepsFacesInOrder()));
    const bool translucent = settings.IsLit() && settings.alpha < ViewSettings::kOpaque;
    // The one step below opaque, with which an edit mode starts, is not worth two more passes.
    const bool seeThrough = translucent && hidesLines && settings.alpha < ViewSettings::kOpaque - 1;
    const auto offsetFaces = [&](float factor, float units) { glPolygonOffset(float(factor * pixelRatio), units); };
    glEnable(GL_POLYGON_OFFSET_FILL);
    offsetFaces(settings.polyFact, settings.polyUnit);
    if (hiddenLine || seeThrough)
        FillDepth(view, lights, seeThrough);
    glDepthMask(!seeThrough);
    Switch(GL_BLEND, translucent);
    if (seeThrough) {
        // First what the nearest faces cover, so that it shows through them whatever the order of the objects.
        glDepthFunc(GL_GREATER);
        DrawLines(m_list.groundLines);
        DrawFaces(view, lights);
    }
    glDepthFunc(seeThrough ? GL_LEQUAL : GL_LESS);
    DrawFaces(view, lights);

    Switch(GL_DEPTH_TEST, hidesLines);
    glDepthFunc(GL_LEQUAL);
    glDepthMask(GL_FALSE);
    glEnable(GL_BLEND);
    DrawLines(m_list.groundLines);
    Switch(GL_BLEND, translucent);
    m_meshes.Draw(PaintLayer::Lines, view, lights);

    // Polygon offset moves no lines, so the faces are moved the other way for as long as the outline is drawn.
    const bool shiftsOutline = hidesLines && view.selected && (settings.edgeFact != 0 || settings.edgeUnit != 0);
    if (shiftsOutline) {
        offsetFaces(settings.polyFact - settings.edgeFact, settings.polyUnit - settings.edgeUnit);
        FillDepth(view, lights, true);
    }
    m_meshes.Draw(PaintLayer::SelectedOutline, view, lights);
    if (shiftsOutline) {
        offsetFaces(settings.polyFact, settings.polyUnit);
        FillDepth(view, lights, true);
    }
    glDisable(GL_DEPTH_TEST);
    m_meshes.Draw(PaintLayer::OnTop, view, lights);
    DrawLines(m_list.guideLines);

    if (view.editMode) {
        Switch(GL_DEPTH_TEST, hidesLines);
        const TraceScope trace(1, "Extra drawing (SubController, Plugins)");
        view.editMode->DrawOverlay(*view.pane);
    }
}

} // namespace zelto
