#include "editing/mesh/MeshOverlay.h"

#include "editing/mesh/MeshPicking.h"
#include "editing/modes/OverlayPen.h"
#include "foundation/settings/GlobalState.h"
#include "model/CZeltoDoc.h"
#include "model/objects/meshes/Mesh.h"
#include "views/BaseView.h"
#include "views/EditModePainter.h"
#include "views/opengl/GLScopes.h"

#include <set>

namespace zelto {
namespace {

using namespace MeshDisplayFlag;

constexpr int kMarkedFaceAlpha = 64;
constexpr int kNumberSpacing = 10; ///< In pixels.

Color ColorOf(const MeshDisplay& display, std::string_view entry, std::string_view section = "MeshEditor")
{
    return display.mesh.GetDocument().GetContext().state.GetColor(section, entry);
}

bool HasSide(const HalfEdgeTable& table, int from, int to)
{
    const HalfEdge* node = table.GetList(from);
    while (node && node->to != to)
        node = node->next;
    return node;
}

void DrawWeldPreview(const MeshDisplay& display)
{
    const OverlayPen pen(display.frame);
    const Color color = ColorOf(display, "PointNodes");
    pen.DrawPoints(display.weld->GetCentres(), color, 5.0);
    pen.DrawLines(display.weld->GetLines(display.mesh.GetControlMesh().vertices), color);
}

} // namespace

void MeshOverlay::Arrays::Clear()
{
    marked.clear();
    for (std::vector<Vector3>* points :
         {&markedCentres, &unmarkedCentres, &creases, &markedLines, &markedCreases, &markedTriangles, &uvVertices})
        points->clear();
}

void MeshOverlay::Draw(BaseView& pane, const MeshDisplay& display)
{
    Prepare(display);
    DrawCreases(pane, display);
    if (display.selection.GetSelectMode() == SelectMode::Faces)
        DrawFaces(pane, display);
    else
        DrawPointsOrEdges(display);
    if (display.flags & kIndices)
        DrawIndices(pane, display);
    if (display.weld && display.weld->target == WeldTarget::Points)
        DrawWeldPreview(display);
}

void MeshOverlay::Prepare(const MeshDisplay& display)
{
    if (!m_stamp.Renew(display))
        return;
    m_arrays.Clear();

    const MeshData& mesh = display.mesh.GetControlMesh();
    const auto addEdge = [&](std::vector<Vector3>& ends, const WireEdge& edge) {
        ends.insert(ends.end(), {mesh.vertices[edge.from], mesh.vertices[edge.to]});
    };
    for (const WireEdge& edge : mesh.edges) {
        if (IsEdgeMarked(edge))
            addEdge(m_arrays.creases, edge);
    }
    std::vector<bool> markedUVs(mesh.texCoords.size());
    for (const int index : display.selection.GetMarkedUVs())
        markedUVs[index] = true;

    HalfEdgeTable outlined;
    outlined.Init(int(mesh.vertices.size()));

    const SelectMode mode = display.selection.GetSelectMode();
    for (int element = 0; element < display.selection.GetElementCount(); ++element) {
        if (mode == SelectMode::Faces && IsHidden(mesh.faces[element]))
            continue;
        const bool marked = display.selection.IsMarked(element);
        (marked ? m_arrays.markedCentres : m_arrays.unmarkedCentres).push_back(GetElementCentre(mesh, mode, element));
        if (!marked)
            continue;
        m_arrays.marked.push_back(element);
        if (mode == SelectMode::Edges)
            addEdge(m_arrays.markedLines, mesh.edges[element]);
        else if (mode == SelectMode::Faces)
            AddMarkedFace(mesh, element, markedUVs, outlined);
    }
}

void MeshOverlay::AddMarkedFace(const MeshData& mesh, int index, const std::vector<bool>& markedUVs,
                                HalfEdgeTable& outlined)
{
    const WireFace& face = mesh.faces[index];
    const auto at = [&](int corner) { return mesh.vertices[face.vertices[corner]]; };
    for (int corner = 0; corner < face.CornerCount(); ++corner) {
        const int next = NextCorner(face, corner);
        if (face.sideTags[corner] == WireFace::kSharpSide) {
            m_arrays.markedCreases.insert(m_arrays.markedCreases.end(), {at(corner), at(next)});
        } else if (!HasSide(outlined, face.vertices[next], face.vertices[corner])) { // of the neighbour
            outlined.AddHalfEdge(face.vertices[corner], face.vertices[next], index, corner);
            m_arrays.markedLines.insert(m_arrays.markedLines.end(), {at(corner), at(next)});
        }
        if (corner >= 2)
            m_arrays.markedTriangles.insert(m_arrays.markedTriangles.end(), {at(0), at(corner - 1), at(corner)});
        if (face.texCoords[corner] >= 0 && markedUVs[face.texCoords[corner]])
            m_arrays.uvVertices.push_back(at(corner));
    }
}

void MeshOverlay::DrawCreases(const BaseView& pane, const MeshDisplay& display) const
{
    const ViewSettings& settings = pane.GetSettings();
    const bool showsEdges = settings.IsWireframe() || display.mesh.GetFirstWire().GetFlags(Wire::kEdgesOnly) ||
                            (display.flags & PaintFlag::kOutline);
    if (!showsEdges || settings.renderMode == RenderMode::Points)
        return;
    const OverlayPen pen(display.frame, glIsEnabled(GL_DEPTH_TEST));
    pen.PullForward();
    pen.DrawLines(m_arrays.creases, ColorOf(display, "EdgeCreases"));
}

void MeshOverlay::DrawFaces(const BaseView& pane, const MeshDisplay& display) const
{
    const Color marked = ColorOf(display, "FaceNodesSelected");
    const OverlayPen pen(display.frame, true);
    if ((display.flags & kMarkedFaces) && pane.GetSettings().IsLit()) {
        const auto offset = GLEnableScope(GL_POLYGON_OFFSET_FILL);
        glPolygonOffset(-1.0F, -2.0F);
        pen.DrawTriangles(m_arrays.markedTriangles, marked, kMarkedFaceAlpha);
    }
    pen.PullForward();
    if (display.flags & kUnmarkedCenters)
        pen.DrawPoints(m_arrays.unmarkedCentres, ColorOf(display, "FaceNodes"), OverlayPen::kUnmarkedSize);

    const auto overEverything = GLCapabilityGuard(GL_DEPTH_TEST);
    if (display.flags & kMarkedOutline) {
        pen.DrawLines(m_arrays.markedLines, marked);
        pen.DrawLines(m_arrays.markedCreases, ColorOf(display, "EdgeCreases"));
    }
    if (display.flags & kMarkedCenters)
        pen.DrawPoints(m_arrays.markedCentres, marked, OverlayPen::kMarkedSize);
    if (display.flags & kUVVertices) {
        pen.DrawPoints(m_arrays.uvVertices, ColorOf(display, "UVNodes"), 4.0);
        pen.DrawPoints(m_arrays.uvVertices, ColorOf(display, "UVNodesSelected"), 2.0);
    }
}

void MeshOverlay::DrawPointsOrEdges(const MeshDisplay& display) const
{
    const bool points = display.selection.GetSelectMode() == SelectMode::Points;
    const Color marked = ColorOf(display, points ? "PointNodesSelected" : "EdgeNodesSelected");
    const OverlayPen pen(display.frame, true);
    pen.PullForward();
    if (display.flags & kMarkedOutline)
        pen.DrawLines(m_arrays.markedLines, marked, 2.0);
    if (display.flags & kUnmarkedCenters)
        pen.DrawPoints(m_arrays.unmarkedCentres, ColorOf(display, points ? "PointNodes" : "EdgeNodes"),
                       OverlayPen::kUnmarkedSize);
    if (display.flags & kMarkedCenters)
        pen.DrawPoints(m_arrays.markedCentres, marked, OverlayPen::kMarkedSize);
}

void MeshOverlay::DrawIndices(BaseView& pane, const MeshDisplay& display) const
{
    const PaneProjection projection = pane.GetProjection();
    const QRectF shown(0, 0, projection.width, projection.height);
    const Color color = ColorOf(display, "Labels", "Viewports");
    // Numbers on one another cannot be read, and drawing all those of a large mesh takes seconds.
    std::set<std::pair<int, int>> taken;
    for (size_t place = 0; place < m_arrays.marked.size(); ++place) {
        const Vector3 position = m_arrays.markedCentres[place] * display.frame;
        const auto pixel = projection.Project(position);
        if (pixel && shown.contains(*pixel) &&
            taken.emplace(int(pixel->x()) / kNumberSpacing, int(pixel->y()) / kNumberSpacing).second)
            pane.DrawText3D(std::to_string(m_arrays.marked[place]), color, position);
    }
}

} // namespace zelto
