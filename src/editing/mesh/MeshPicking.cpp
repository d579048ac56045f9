#include "editing/mesh/MeshPicking.h"

#include "editing/drags/Frames.h"
#include "editing/modes/PointEditMode.h"
#include "views/projection/PaneProjection.h"

namespace zelto {
namespace {

constexpr int kClickSize = 8;
/// The ray of a flat pane begins so far in front of the origin.
constexpr double kRayDistance = 1e8;

/// Of the elements for which `pixelOf` gives one; of equals the first.
template <class PixelOf>
std::optional<int> FindNearest(int count, QPointF pixel, PixelOf pixelOf)
{
    std::optional<int> nearest;
    double least = PointEditMode::kPickRadius * PointEditMode::kPickRadius;
    for (int element = 0; element < count; ++element) {
        const std::optional<QPointF> shown = pixelOf(element);
        if (const QPointF way = shown.value_or(pixel) - pixel; shown && QPointF::dotProduct(way, way) < least) {
            least = QPointF::dotProduct(way, way);
            nearest = element;
        }
    }
    return nearest;
}

/// The foot of the perpendicular, when it lies between the ends.
std::optional<QPointF> FootOn(QPointF from, QPointF to, QPointF pixel)
{
    const QPointF side = to - from;
    const double squaredLength = QPointF::dotProduct(side, side);
    if (squaredLength < 1e-6)
        return std::nullopt;
    const double share = QPointF::dotProduct(pixel - from, side) / squaredLength;
    return share > 0 && share < 1 ? std::optional(from + side * share) : std::nullopt;
}

} // namespace

Vector3 GetElementCentre(const MeshData& mesh, SelectMode mode, int element)
{
    if (mode == SelectMode::Points)
        return mesh.vertices[element];
    if (mode == SelectMode::Edges)
        return (mesh.vertices[mesh.edges[element].from] + mesh.vertices[mesh.edges[element].to]) / 2;
    return mesh.GetFaceCentre(mesh.faces[element]);
}

MeshPicking::MeshPicking(const MeshData& mesh, const MeshSelection& selection, const PaneProjection& pane,
                         const Matrix4& frame)
    : m_mesh(mesh), m_selection(selection), m_pane(pane), m_frame(frame), m_picksUVs(pane.type == ViewType::UV)
{
}

int MeshPicking::GetCount() const
{
    return m_picksUVs ? int(m_selection.GetUVSelection().size()) : m_selection.GetElementCount();
}

std::optional<Vector3> MeshPicking::GetPlace(int element) const
{
    if (m_picksUVs) {
        const int index = m_selection.GetUVSelection()[element].index;
        return index < 0 ? std::nullopt : std::optional(m_mesh.texCoords[index]);
    }
    const SelectMode mode = m_selection.GetSelectMode();
    if (mode == SelectMode::Faces && IsHidden(m_mesh.faces[element]))
        return std::nullopt;
    return GetElementCentre(m_mesh, mode, element) * m_frame;
}

std::vector<int> MeshPicking::PickAt(QPointF pixel) const
{
    const SelectMode mode = m_selection.GetSelectMode();
    const std::optional<int> picked = m_picksUVs || mode == SelectMode::Points ? PickPoint(pixel)
                                      : mode == SelectMode::Edges              ? PickEdge(pixel)
                                                                               : PickFace(pixel);
    return picked ? std::vector{*picked} : std::vector<int>();
}

std::vector<int> MeshPicking::SelectInRect(const IntRect& rectangle) const
{
    const bool isClick =
        rectangle.right - rectangle.left == kClickSize && rectangle.bottom - rectangle.top == kClickSize;
    std::vector<int> inside;
    if (!isClick || m_selection.GetSelectMode() == SelectMode::Points) {
        for (int element = 0, count = GetCount(); element < count; ++element) {
            if (const auto place = GetPlace(element); place && PointEditMode::IsInside(m_pane, *place, rectangle))
                inside.push_back(element);
        }
    }
    if (isClick && inside.empty())
        return PickAt(QPointF(rectangle.left + kClickSize / 2, rectangle.top + kClickSize / 2));
    return inside;
}

std::optional<int> MeshPicking::PickPoint(QPointF pixel) const
{
    return FindNearest(GetCount(), pixel, [&](int element) {
        const std::optional<Vector3> place = GetPlace(element);
        return place ? m_pane.WorldToScreenF(*place) : std::nullopt;
    });
}

std::optional<int> MeshPicking::PickEdge(QPointF pixel) const
{
    std::vector<std::optional<QPointF>> shown;
    shown.reserve(m_mesh.vertices.size());
    for (const Vector3& vertex : m_mesh.vertices)
        shown.push_back(m_pane.Project(vertex * m_frame));
    return FindNearest(GetCount(), pixel, [&](int edge) {
        const auto &from = shown[m_mesh.edges[edge].from], &to = shown[m_mesh.edges[edge].to];
        return from && to ? FootOn(*from, *to, pixel) : std::nullopt;
    });
}

std::optional<int> MeshPicking::PickFace(QPointF pixel) const
{
    Matrix4 inverse;
    if ((m_pane.IsPerspective() && !m_pane.camera) || !MatInvert(m_frame, inverse))
        return std::nullopt;
    const Matrix4 view = m_pane.GetViewMatrix();
    const Vector3 direction =
        m_pane.IsPerspective() ? m_pane.GetRayDirection(pixel) : -Vector3(view[0][2], view[1][2], view[2][2]);
    const Vector3 origin =
        m_pane.IsPerspective() ? m_pane.camera->eye : m_pane.ScreenToWorld(pixel) - direction * kRayDistance;
    const std::optional<FaceHit> hit = m_mesh.PickFace(origin * inverse, IntoFrame(direction, m_frame));
    return hit ? std::optional(hit->face) : std::nullopt;
}

} // namespace zelto
