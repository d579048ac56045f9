#include "editing/mesh/MeshSelection.h"

#include "editing/mesh/operations/FaceIterator.h"

#include <algorithm>
#include <numeric>
#include <ranges>
#include <utility>

namespace zelto {
namespace {

bool After(PickAction action, bool marked)
{
    return action == PickAction::Toggle ? !marked : action == PickAction::Add;
}

size_t CountElements(const MeshData& mesh, SelectMode mode)
{
    return mode == SelectMode::Points  ? mesh.vertices.size()
           : mode == SelectMode::Edges ? mesh.edges.size()
                                       : mesh.faces.size();
}

std::vector<int> PlacesOf(const std::vector<bool>& marks)
{
    std::vector<int> places;
    for (int place = 0; place < std::ssize(marks); ++place)
        if (marks[place])
            places.push_back(place);
    return places;
}

template <class Elements, class Test>
std::vector<bool> MarksWhere(const Elements& elements, Test test)
{
    std::vector<bool> marks(elements.size());
    std::transform(elements.begin(), elements.end(), marks.begin(), test);
    return marks;
}

std::vector<bool> MarksOfEdges(const MeshData& mesh, const std::vector<uint64_t>& keys)
{
    return MarksWhere(mesh.edges, [&](const WireEdge& edge) {
        return std::ranges::binary_search(keys, EdgeKey(edge.from, edge.to));
    });
}

template <class Points>
std::optional<PointBounds> BoundsOfRange(const Points& points)
{
    std::optional<PointBounds> bounds;
    for (const Vector3& point : points)
        bounds = bounds ? PointBounds{ComponentMin(bounds->min, point), ComponentMax(bounds->max, point)}
                        : PointBounds{point, point};
    return bounds;
}

} // namespace

std::optional<PointBounds> BoundsOf(std::span<const Vector3> points, std::span<const int> indices)
{
    return BoundsOfRange(indices | std::views::transform([&](int index) { return points[index]; }));
}

std::optional<PointBounds> BoundsOf(std::span<const Vector3> points)
{
    return BoundsOfRange(points);
}

Vector3 MeanOf(std::span<const Vector3> points, std::span<const int> indices)
{
    Vector3 sum;
    for (const int index : indices)
        sum += points[index];
    return indices.empty() ? sum : sum / double(indices.size());
}

bool AreAllAt(const Vector3& place, std::span<const Vector3> points, std::span<const int> indices)
{
    return std::ranges::all_of(indices, [&](int index) { return points[index].NearlyEquals(place); });
}

std::vector<int> MeshSelection::GetMarked() const
{
    return PlacesOf(m_marks);
}

std::vector<bool> MeshSelection::MarksOfVertices(const MeshData& mesh) const
{
    if (m_mode == SelectMode::Points)
        return m_marks;
    std::vector<bool> marks(mesh.vertices.size());
    for (const int element : GetMarked()) {
        if (m_mode == SelectMode::Edges)
            marks[mesh.edges[element].from] = marks[mesh.edges[element].to] = true;
        else
            for (const int vertex : VerticesOf(mesh.faces[element]))
                marks[vertex] = true;
    }
    return marks;
}

std::vector<int> MeshSelection::GetMarkedVertices(const MeshData& mesh) const
{
    return PlacesOf(MarksOfVertices(mesh));
}

std::vector<uint64_t> MeshSelection::GetMarkedEdgeKeys(const MeshData& mesh) const
{
    std::vector<uint64_t> keys;
    for (const int element : GetMarked()) {
        if (m_mode == SelectMode::Edges) {
            keys.push_back(EdgeKey(mesh.edges[element].from, mesh.edges[element].to));
            continue;
        }
        const WireFace& face = mesh.faces[element];
        for (int corner = 0; corner < face.CornerCount(); ++corner)
            keys.push_back(EdgeKey(face.vertices[corner], face.vertices[NextCorner(face, corner)]));
    }
    std::ranges::sort(keys);
    return keys;
}

void MeshSelection::SetSelectMode(const MeshData& mesh, SelectMode mode)
{
    if (mode == m_mode)
        return;
    std::vector<bool> marks;
    if (mode == SelectMode::Points) {
        marks = MarksOfVertices(mesh);
    } else if (m_mode == SelectMode::Points && mode == SelectMode::Edges) {
        marks = MarksWhere(mesh.edges, [&](const WireEdge& edge) { return IsMarked(edge.from) && IsMarked(edge.to); });
    } else if (m_mode == SelectMode::Points) {
        marks = MarksWhere(mesh.faces, [&](const WireFace& face) {
            return std::ranges::all_of(VerticesOf(face), [&](int vertex) { return IsMarked(vertex); });
        });
    } else if (mode == SelectMode::Edges) {
        marks = MarksOfEdges(mesh, GetMarkedEdgeKeys(mesh));
    } else {
        const std::vector<uint64_t> keys = GetMarkedEdgeKeys(mesh);
        marks = MarksWhere(mesh.faces, [&](const WireFace& face) {
            for (int corner = 0; corner < face.CornerCount(); ++corner)
                if (!std::ranges::binary_search(
                        keys, EdgeKey(face.vertices[corner], face.vertices[NextCorner(face, corner)])))
                    return false;
            return true;
        });
    }
    m_mode = mode;
    SetMarks(mesh, std::move(marks));
}

void MeshSelection::SetMarks(const MeshData& mesh, std::vector<bool> marks)
{
    m_marks = std::move(marks);
    m_marks.resize(CountElements(mesh, m_mode));
    m_markedCount = int(std::ranges::count(m_marks, true));
    RebuildUVSelection(mesh);
}

void MeshSelection::ResetMarks(const MeshData& mesh)
{
    SetMarks(mesh, {});
}

void MeshSelection::RebuildKeepingMarks(MeshData& mesh)
{
    const bool followsEdges = m_mode == SelectMode::Edges;
    const std::vector<uint64_t> keys = followsEdges ? GetMarkedEdgeKeys(mesh) : std::vector<uint64_t>();
    RebuildHalfEdges(mesh);
    SetMarks(mesh, followsEdges ? MarksOfEdges(mesh, keys) : m_marks);
}

bool MeshSelection::Apply(const MeshData& mesh, std::span<const int> elements, PickAction action)
{
    bool changed = false;
    for (const int element : elements) {
        if (const bool marked = After(action, m_marks[element]); marked != m_marks[element]) {
            m_marks[element] = marked;
            m_markedCount += marked ? 1 : -1;
            changed = true;
        }
    }
    RebuildUVSelection(mesh);
    return changed;
}

void MeshSelection::ApplyToAll(const MeshData& mesh, PickAction action)
{
    std::vector<int> elements(m_marks.size());
    std::iota(elements.begin(), elements.end(), 0);
    if (m_mode == SelectMode::Faces)
        std::erase_if(elements, [&](int face) { return IsHidden(mesh.faces[face]); });
    Apply(mesh, elements, action);
}

void MeshSelection::RebuildUVSelection(const MeshData& mesh)
{
    m_uvSelection.clear();
    m_markedUVs.clear();
    if (CountMarked(SelectMode::Faces) == 0)
        return;
    m_uvSelection.reserve(4 * m_markedCount);
    for (const int index : MarkedFaces(mesh, *this)) {
        const WireFace& face = mesh.faces[index];
        for (int corner = 0; corner < face.CornerCount(); ++corner)
            m_uvSelection.emplace_back(face.texCoords[corner]);
    }
}

bool MeshSelection::ApplyToUVs(std::span<const int> entries, PickAction action)
{
    bool changed = false;
    for (const int place : entries) {
        UVEntry& entry = m_uvSelection[place];
        const bool marked = entry.index >= 0 && After(action, entry.marked);
        changed |= std::exchange(entry.marked, marked) != marked;
    }
    FindMarkedUVs();
    return changed;
}

void MeshSelection::ApplyToAllUVs(PickAction action)
{
    std::vector<int> entries(m_uvSelection.size());
    std::iota(entries.begin(), entries.end(), 0);
    ApplyToUVs(entries, action);
}

void MeshSelection::FindMarkedUVs()
{
    m_markedUVs.clear();
    std::vector<bool> seen;
    for (const auto& [index, marked] : m_uvSelection) {
        if (!marked)
            continue;
        if (index >= std::ssize(seen))
            seen.resize(index + 1);
        if (!seen[index])
            m_markedUVs.push_back(index);
        seen[index] = true;
    }
}

std::optional<Vector3> MeshSelection::GetSelectionCentre(const MeshData& mesh) const
{
    if (m_markedCount == 0)
        return std::nullopt;
    Vector3 sum;
    for (const int element : GetMarked()) {
        if (m_mode == SelectMode::Points)
            sum += mesh.vertices[element];
        else if (m_mode == SelectMode::Edges)
            sum += (mesh.vertices[mesh.edges[element].from] + mesh.vertices[mesh.edges[element].to]) / 2;
        else
            sum += mesh.GetFaceCentre(mesh.faces[element]);
    }
    return sum / m_markedCount;
}

std::optional<Vector3> MeshSelection::GetUVSelectionCentre(const MeshData& mesh) const
{
    std::vector<int> indices;
    for (const UVEntry& entry : m_uvSelection)
        if (entry.marked)
            indices.push_back(entry.index);
    return indices.empty() ? std::nullopt : std::optional(MeanOf(mesh.texCoords, indices));
}

std::optional<PointBounds> MeshSelection::GetSelectionBounds(const MeshData& mesh) const
{
    if (m_mode == SelectMode::Points && m_markedCount == 0)
        return BoundsOf(mesh.vertices);
    return BoundsOf(mesh.vertices, GetMarkedVertices(mesh));
}

PointBounds MeshSelection::GetUVSelectionBounds(const MeshData& mesh) const
{
    return BoundsOf(mesh.texCoords, m_markedUVs).value_or(PointBounds{{}, Vector3(1)});
}

std::optional<PointBounds> MeshSelection::GetUVBounds(const MeshData& mesh) const
{
    std::vector<int> indices;
    for (const UVEntry& entry : m_uvSelection)
        if (entry.index >= 0)
            indices.push_back(entry.index);
    return BoundsOf(mesh.texCoords, indices);
}

} // namespace zelto
