/*
 * Draws one frame of a pane. DrawOpenGLScene clears it, lets a QPainter draw backdrop and grid,
 * switches to plain OpenGL for the scene, and returns to the painter for labels and notices. In
 * between, RenderScene collects the scene in m_list, prepares m_meshes from it, and has
 * DrawPaintList and DrawLayers draw it layer by layer. To save time, m_still can keep a picture of
 * the part that stays the same between frames: ChooseStillPart picks that part, PlanStillPart
 * decides whether to draw, save or restore it. The methods set OpenGL state for one another, so
 * their order matters.
 */
#include "views/opengl/FramePainter.h"

#include "foundation/log/TraceScope.h"
#include "foundation/settings/GlobalState.h"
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
    // The model-view matrix stays the current one, which LetPluginsDraw needs when it multiplies a
    // model transform onto it.
    glMatrixMode(GL_MODELVIEW);
    glLoadMatrixd(projection.GetViewMatrix()[0]);
}

void DrawLines(const std::vector<LineEnd>& ends)
{
    // The array pointers below are taken from the first element, which an empty vector does not
    // have.
    if (ends.empty())
        return;
    glEnableClientState(GL_VERTEX_ARRAY);
    glEnableClientState(GL_COLOR_ARRAY);
    // OpenGL reads straight from the vector, with the size of a LineEnd as the step. This holds
    // only while no buffer is bound to GL_ARRAY_BUFFER, as the pointers would then count as
    // offsets into it. Two successive ends make one line.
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
    // A view drawn without a pane has no controller to ask, so plugins take no part in it.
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
        // Saved before the colour mask and blending are changed below, so that the destructor's
        // glPopAttrib undoes these and what the scene sets of depth, stencil, polygon offset and
        // line width.
        glPushAttrib(GL_ENABLE_BIT | GL_POLYGON_BIT | GL_LINE_BIT | GL_POINT_BIT | GL_COLOR_BUFFER_BIT |
                     GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT | GL_MULTISAMPLE_BIT);
        // The frame's own opacity stays 1, or the window behind it would shine through.
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_FALSE);
        glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    }
    ~NativePainting()
    {
        // The reverse of the constructor's order: the attributes must be back before the painter
        // takes over again.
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
    // glClear leaves the depth buffer alone while depth writing is off, so writing is turned on
    // first.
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
    // Emptied even if no scene is drawn, as the labels and the notice about missing references
    // below read this list and would otherwise show those of an earlier frame.
    m_list.Clear();
    ClearFrame(colors.background);

    // The device counts physical pixels and the painter logical ones: a pane of 800 by 600 with a
    // ratio of 2 gets a device of 1600 by 1200, while the labels still use 800 by 600.
    QOpenGLPaintDevice device(QSize(projection.width, projection.height) * options.pixelRatio);
    device.setDevicePixelRatio(options.pixelRatio);
    QPainter painter(&device);
    if (options.backdrop)
        options.backdrop->Draw(painter, projection);
    if (options.overlay)
        grid.DrawLines(painter, colors, 1.0);

    // The block ends the native painting before the labels are drawn, since the painter may be
    // used again only after that.
    if (options.scene && m_meshes.IsValid()) {
        const NativePainting native(painter);
        LetPluginsDraw(view, PaneHooks::Moment::BeforeScene);
        RenderScene(view, colors, options, statistics);
        m_textures.RemoveStale();
        LetPluginsDraw(view, PaneHooks::Moment::AfterScene);
    }

    PaneLabels labels(painter, projection, colors);
    // Lit faces have covered the grid drawn before the scene, so it is drawn once more, faintly,
    // over them.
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
    // One notice at most is shown, and the order is the priority: a missing OpenGL version hides
    // the hint about a camera, which in turn hides the one about too many objects.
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
    // The counts come from m_list, so this can be asked only once the scene has been collected. In
    // software, 12000 triangles and 9000 quads make 21000 and turn smoothing off; with a graphics
    // card the number does not matter.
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
        // An edit mode draws through the pane, so a view that has an edit mode must have a pane as
        // well.
        if (view.editMode)
            view.editMode->DrawUVOverlay(*view.pane);
        return;
    }
    // Without a camera the eye is at the origin, and the lines of an edit mode would run through the pane's notice.
    if (view.editMode && view.projection.IsPerspective() && !view.projection.camera)
        return;

    TraceScope step(1, "Render Scene!");
    m_geometry.Prune();
    // Fills m_list, on which all the steps below depend: the meshes, the counts for smooth edges,
    // the lines and the labels.
    CObjectPainter(view, m_geometry, m_list).PaintScene();
    if (view.projection.IsPerspective()) {
        if (settings.doGrid)
            AddGroundGrid(m_list, settings.gridSize, colors);
        AddWorldAxes(m_list, colors);
    }
    step.Start("Cache textures");
    // Has to come before DrawPaintList, which asks m_meshes for its selected runs and items before
    // it draws anything.
    m_meshes.Prepare(m_list.items, view, m_textures, options.shortcuts != Shortcuts::Never, statistics);
    step.Start("Collecting Lights");
    const SceneLights lights(view);
    step.Stop();
    statistics.paintedTriangles = m_list.paintedTriangles;
    statistics.paintedQuads = m_list.paintedQuads;
    DrawPaintList(view, lights, options);
}

void FramePainter::DrawFaces(const SceneView& view, const SceneLights& lights, InstanceRange range)
{
    Switch(GL_CULL_FACE, view.settings.doBackFaceCull);
    // Back faces that are neither culled nor wanted solid are drawn as outlines. Fill mode and
    // culling are reset afterwards, because the following layers count on them.
    if (!view.settings.doBackFaceSolid && !view.settings.doBackFaceCull)
        glPolygonMode(GL_BACK, GL_LINE);
    m_meshes.Draw(PaintLayer::Faces, view, lights, range);
    glPolygonMode(GL_FRONT_AND_BACK, GL_FILL);
    glDisable(GL_CULL_FACE);
}

// Picks what is worth keeping as a picture: the lines of a wireframe without selected lines, the
// unselected faces of an opaque lit view, or else the whole scene. It reads GL_DEPTH_TEST from
// OpenGL, so DrawPaintList must have set that before. Shortcuts::Always overrides the limit on the
// selected share but not the one on runs: 250 runs use the stencil values 0 to 250, which fit into
// eight bits.
FramePainter::StillPart FramePainter::ChooseStillPart(const SceneView& view, const FrameOptions& options)
{
    // Each run of selected faces needs a stencil value.
    constexpr size_t kMostRuns = 250;
    // The selected faces are drawn twice.
    constexpr double kLargestShare = 0.25;

    if (view.settings.IsWireframe() && m_meshes.GetSelected(PaintLayer::Lines).empty())
        return StillPart::Lines;
    const bool isOpaque =
        view.settings.IsLit() && view.settings.alpha == ViewSettings::kOpaque && glIsEnabled(GL_DEPTH_TEST);
    const bool pays = options.shortcuts == Shortcuts::Always || m_meshes.GetSelectedShare() <= kLargestShare;
    const bool isDivisible = isOpaque && pays && m_meshes.GetSelected(PaintLayer::Faces).size() <= kMostRuns;
    return isDivisible ? StillPart::UnselectedFaces : StillPart::Scene;
}

// Called at most once a frame, since m_still is told of one content at a time: by DrawPaintList
// for the whole scene, by DrawOpaqueFaces for unselected faces, or by DrawLayers for lines.
FramePainter::StillPlan FramePainter::PlanStillPart(StillPart part, const SceneView& view, const SceneLights& lights,
                                                    const FrameOptions& options)
{
    if (options.shortcuts == Shortcuts::Never)
        return StillPlan::Draw;
    const bool always = options.shortcuts == Shortcuts::Always;
    const bool pluginsDraw =
        view.pane && view.pane->GetController().GetPaneHooks().WantsToDraw(PaneHooks::Moment::BeforeScene);
    // What a plugin draws before the scene cannot be compared with the last frame, so no picture
    // is kept then. Otherwise the effort starts after a slow frame and goes on for as long as
    // there is a picture.
    if (pluginsDraw || !(always || options.followsSlowFrame || m_still.HasPicture())) {
        m_still.Release();
        return StillPlan::Draw;
    }

    const GlobalState& state = view.document.GetContext().state;
    GLint samples = 0;
    glGetIntegerv(GL_SAMPLES, &samples);
    // A picture that is still there after Expect is restored as it is, so whatever can change the
    // pixels of the still part has to be listed here. Backdrop and grid belong to it because they
    // are already in the frame when that part is drawn.
    StillContent content{
        .projection = view.projection,
        .settings = view.settings,
        .colors = PaneColors(state),
        .lights = lights,
        .shininess = double(state.Shininess),
        .specularLevel = state.SpecularLevel,
        .pixelRatio = options.pixelRatio,
        .samples = samples,
        .hasGrid = options.overlay,
        .lockedGrid = options.lockedGrid,
        .backdrop = options.backdrop ? options.backdrop->GetSettings() : BackdropSettings(),
        .backdropRevision = options.backdrop ? options.backdrop->GetRevision() : 0,
        .smoothEdges = WantsSmoothEdges(view.settings.renderMode),
        .textureLoads = m_textures.GetLoadCount(),
        .depthTest = bool(glIsEnabled(GL_DEPTH_TEST)),
        .lines = {},
        .items = {},
    };
    if (part == StillPart::UnselectedFaces) {
        // Selected faces are left out, so they can change without costing the picture. The ground
        // lines are missing too, as DrawLayers draws them after the faces.
        content.items.push_back(m_meshes.GetItems(PaintLayer::Faces, false));
    } else if (part == StillPart::Lines) {
        content.lines = m_list.groundLines;
        content.items.push_back(m_meshes.GetItems(PaintLayer::Lines, true));
    } else {
        content.lines = m_list.groundLines;
        content.lines.insert(content.lines.end(), m_list.guideLines.begin(), m_list.guideLines.end());
        for (const PaintLayer layer : {PaintLayer::Occluders, PaintLayer::Faces, PaintLayer::Lines,
                                       PaintLayer::SelectedOutline, PaintLayer::OnTop})
            content.items.push_back(m_meshes.GetItems(layer, true));
    }
    const bool isLikelyToServe = m_still.Expect(std::move(content));
    if (m_still.HasPicture())
        return StillPlan::Restore;
    return always || isLikelyToServe ? StillPlan::DrawAndSave : StillPlan::Draw;
}

void FramePainter::RestoreOrDraw(StillPlan plan, const std::function<void()>& draw)
{
    if (plan == StillPlan::Restore)
        return m_still.Restore();
    draw();
    // Saved at once, before anything that is drawn anew in each frame gets into the picture.
    if (plan == StillPlan::DrawAndSave)
        m_still.Save();
}

void FramePainter::DrawOpaqueFaces(const SceneView& view, const SceneLights& lights, const FrameOptions& options)
{
    const StillPlan plan = PlanStillPart(StillPart::UnselectedFaces, view, lights, options);
    if (plan == StillPlan::Draw)
        return DrawFaces(view, lights);
    // DrawSelectedFaces compares with the depth and stencil values of the unselected faces, so a
    // restored picture has to bring back both along with the colours.
    RestoreOrDraw(plan, [&] { DrawStillFaces(view, lights); });
    DrawSelectedFaces(view, lights);
}

void FramePainter::DrawStillFaces(const SceneView& view, const SceneLights& lights)
{
    // The stencil value tells how many runs of selected faces the scene has before a face.
    glClearStencil(0);
    glClear(GL_STENCIL_BUFFER_BIT);
    glEnable(GL_STENCIL_TEST);
    // The value is written only where a face passes the depth test, so in the end each pixel holds
    // the number of the face that is seen there.
    glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
    InstanceRange between;
    int runsBefore = 0;
    // Draws the gaps between the selected runs, which must be in ascending order and exclude their
    // end. With runs 3 to 5 and 7 to 8, the instances up to 3 get the value 0, those from 5 to 7
    // get 1, and those from 8 on get 2.
    for (const InstanceRange& run : m_meshes.GetSelected(PaintLayer::Faces)) {
        between.end = run.first;
        glStencilFunc(GL_ALWAYS, runsBefore++, ~0U);
        DrawFaces(view, lights, between);
        between.first = run.end;
    }
    between.end = InstanceRange().end;
    glStencilFunc(GL_ALWAYS, runsBefore, ~0U);
    DrawFaces(view, lights, between);
    glDisable(GL_STENCIL_TEST);
}

void FramePainter::DrawSelectedFaces(const SceneView& view, const SceneLights& lights)
{
    glEnable(GL_STENCIL_TEST);
    // Where a selected face is drawn the value becomes 0, so a later run in the same plane fails
    // the LEQUAL stencil test there and the earlier one stays.
    glStencilOp(GL_KEEP, GL_KEEP, GL_ZERO);
    int number = 0;
    for (const InstanceRange& run : m_meshes.GetSelected(PaintLayer::Faces)) {
        // Of faces in one plane the scene's first shows. So this run also covers those that come after it.
        glStencilFunc(GL_LEQUAL, ++number, ~0U);
        glDepthFunc(GL_LEQUAL);
        DrawFaces(view, lights, run);
        glStencilFunc(GL_ALWAYS, 0, ~0U);
        glDepthFunc(GL_LESS);
        DrawFaces(view, lights, run);
    }
    glDisable(GL_STENCIL_TEST);
    glClearStencil(0);
    glClear(GL_STENCIL_BUFFER_BIT);
}

// Rebuilds the depth buffer without touching the colours, using the polygon offset set at the
// time, so a caller that wants another offset sets it first. Afterwards depth writing is off, the
// depth function is GL_LEQUAL and the colour mask again spares the alpha, as NativePainting has
// it.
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

void FramePainter::DrawPaintList(const SceneView& view, const SceneLights& lights, const FrameOptions& options)
{
    const ViewSettings& settings = view.settings;
    const bool hidesLines = settings.doDepthTest && settings.HasSolidFaces();
    Switch(GL_MULTISAMPLE, WantsSmoothEdges(settings.renderMode));
    // An edit mode that keeps faces in order needs the depth test for the faces of a lit view even
    // if lines are not hidden. DrawLayers sets it again before it comes to the lines.
    Switch(GL_DEPTH_TEST, hidesLines || (settings.IsLit() && view.editMode && view.editMode->KeepsFacesInOrder()));
    glEnable(GL_POLYGON_OFFSET_FILL);
    // Shifts the depth of faces against that of lines, which would otherwise compete with the
    // faces they lie on.
    glPolygonOffset(float(settings.polyFact * options.pixelRatio), settings.polyUnit);

    const StillPart part = ChooseStillPart(view, options);
    // The other two parts are planned further down, right where they are drawn.
    const StillPlan plan = part == StillPart::Scene ? PlanStillPart(part, view, lights, options) : StillPlan::Draw;
    RestoreOrDraw(plan, [&] { DrawLayers(part, view, lights, options); });

    if (view.editMode) {
        // Set afresh, because a restored picture skips DrawLayers and the state it would have
        // left. The overlay itself is drawn in every such frame and never enters the picture.
        Switch(GL_DEPTH_TEST, hidesLines);
        glDepthFunc(GL_LEQUAL);
        glDepthMask(GL_FALSE);
        Switch(GL_BLEND, settings.IsLit() && settings.alpha < ViewSettings::kOpaque);
        const TraceScope trace(1, "Extra drawing (SubController, Plugins)");
        view.editMode->DrawOverlay(*view.pane);
    }
}

void FramePainter::DrawLayers(StillPart part, const SceneView& view, const SceneLights& lights,
                              const FrameOptions& options)
{
    const ViewSettings& settings = view.settings;
    const bool hiddenLine = settings.renderMode == RenderMode::HiddenLine;
    const bool hidesLines = settings.doDepthTest && settings.HasSolidFaces();
    const bool translucent = settings.IsLit() && settings.alpha < ViewSettings::kOpaque;
    // The one step below opaque, with which an edit mode starts, is not worth two more passes.
    const bool seeThrough = translucent && hidesLines && settings.alpha < ViewSettings::kOpaque - 1;
    const auto offsetFaces = [&](float factor, float units) {
        glPolygonOffset(float(factor * options.pixelRatio), units);
    };
    if (hiddenLine || seeThrough)
        FillDepth(view, lights, seeThrough);
    // When seeing through, FillDepth has already stored the nearest faces, and the two passes
    // below compare with them without changing them.
    glDepthMask(!seeThrough);
    Switch(GL_BLEND, translucent);
    if (seeThrough) {
        // First what the nearest faces cover, so that it shows through them whatever the order of the objects.
        glDepthFunc(GL_GREATER);
        DrawLines(m_list.groundLines);
        DrawFaces(view, lights);
    }
    // In the second pass the nearest faces meet their own depth from FillDepth, which GL_LESS
    // would reject.
    glDepthFunc(seeThrough ? GL_LEQUAL : GL_LESS);
    part == StillPart::UnselectedFaces ? DrawOpaqueFaces(view, lights, options) : DrawFaces(view, lights);

    Switch(GL_DEPTH_TEST, hidesLines);
    glDepthFunc(GL_LEQUAL);
    // Lines are tested against the faces but store no depth, so they do not hide one another.
    glDepthMask(GL_FALSE);
    const StillPlan plan = part == StillPart::Lines ? PlanStillPart(part, view, lights, options) : StillPlan::Draw;
    RestoreOrDraw(plan, [&] {
        glEnable(GL_BLEND);
        DrawLines(m_list.groundLines);
        Switch(GL_BLEND, translucent);
        m_meshes.Draw(PaintLayer::Lines, view, lights);
    });

    // Polygon offset moves no lines, so the faces are moved the other way for as long as the outline is drawn.
    const bool shiftsOutline = hidesLines && view.selected && (settings.edgeFact != 0 || settings.edgeUnit != 0);
    if (shiftsOutline) {
        // With a polyFact of 2 and an edgeFact of 0.5 the faces get 1.5, which has the effect of
        // moving the outline by 0.5. The depth must be filled again, as the stored values still
        // have the old offset.
        offsetFaces(settings.polyFact - settings.edgeFact, settings.polyUnit - settings.edgeUnit);
        FillDepth(view, lights, true);
    }
    m_meshes.Draw(PaintLayer::SelectedOutline, view, lights);
    if (shiftsOutline) {
        offsetFaces(settings.polyFact, settings.polyUnit);
        // The edit mode's overlay is tested against this depth later, so it must match the usual
        // offset again.
        FillDepth(view, lights, true);
    }
    // What follows shows through everything, and comes last so that nothing in this method covers
    // it.
    glDisable(GL_DEPTH_TEST);
    m_meshes.Draw(PaintLayer::OnTop, view, lights);
    DrawLines(m_list.guideLines);
}

} // namespace zelto
