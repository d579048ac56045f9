#pragma once

#include "editing/mesh/operations/MeshTopology.h"

namespace zelto {

enum class SelectMode { Points = 1, Edges = 2, Faces = 3 };

/// What picking does to an element.
enum class PickAction { Add, Remove, Toggle };

/// One corner of a marked face.
struct UVEntry {
    int index = -1; ///< Of its UV coordinate. A corner without one cannot be marked.
    bool marked = false;

    bool operator==(const UVEntry&) const = default;
};

struct PointBounds {
    Vector3 min, max;
};

/// What is marked in a control mesh: points, edge records or faces, and UV coordinates of the marked faces.
///
/// It does not hold the mesh. Every function takes the one that the marks were made for, with current edge records.
/// Points and boxes are in the mesh's own frame.
class MeshSelection {
public:
    SelectMode GetSelectMode() const { return m_mode; }
    /// Converts the marks.
    void SetSelectMode(const MeshData& mesh, SelectMode mode);
    PickAction GetPickAction() const { return m_pickAction; }
    void SetPickAction(PickAction action) { m_pickAction = action; }

    // The elements of the select mode. A change of the marked faces unmarks all UV coordinates.

    int GetElementCount() const { return int(m_marks.size()); }
    bool IsMarked(int element) const { return m_marks[element]; }
    bool IsFaceMarked(int face) const
    {
        return m_mode == SelectMode::Faces && face < GetElementCount() && m_marks[face];
    }
    int CountMarked() const { return m_markedCount; }
    /// 0 in any other mode.
    int CountMarked(SelectMode mode) const { return mode == m_mode ? m_markedCount : 0; }
    std::vector<int> GetMarked() const;
    /// The marked points, or the vertices of the marked edges or faces: each once, in rising order.
    std::vector<int> GetMarkedVertices(const MeshData& mesh) const;

    /// These three pass over hidden faces.
    void MarkAll(const MeshData& mesh) { ApplyToAll(mesh, PickAction::Add); }
    void UnmarkAll(const MeshData& mesh) { ApplyToAll(mesh, PickAction::Remove); }
    void ToggleMarks(const MeshData& mesh) { ApplyToAll(mesh, PickAction::Toggle); }
    /// Whether anything changed.
    bool Apply(const MeshData& mesh, std::span<const int> elements, PickAction action);
    bool ApplyPickAction(const MeshData& mesh, std::span<const int> elements)
    {
        return Apply(mesh, elements, m_pickAction);
    }

    /// One mark for each element, none of them set. After a change that renumbers the elements.
    void ResetMarks(const MeshData& mesh);
    /// After a change that only adds elements, or changes faces in place: makes the edge records anew, and keeps the
    /// marks. Those of edges follow their two vertices.
    void RebuildKeepingMarks(MeshData& mesh);

    // The UV selection list: the corners of the marked faces, in their order.

    std::span<const UVEntry> GetUVSelection() const { return m_uvSelection; }
    /// Makes the list anew, with nothing marked.
    void RebuildUVSelection(const MeshData& mesh);
    /// Entries are places in the list. Whether anything changed.
    bool ApplyUVPickAction(std::span<const int> entries) { return ApplyToUVs(entries, m_pickAction); }
    void MarkAllUVs() { ApplyToAllUVs(PickAction::Add); }
    void UnmarkAllUVs() { ApplyToAllUVs(PickAction::Remove); }
    void ToggleUVMarks() { ApplyToAllUVs(PickAction::Toggle); }
    /// The coordinates that have a marked entry, each once, in the order of the list.
    const std::vector<int>& GetMarkedUVs() const { return m_markedUVs; }
    int CountMarkedUVs() const { return int(m_markedUVs.size()); }

    // Where it lies.

    /// The mean of the marked points, of the ends of the marked edges, or of the centres of the marked faces.
    std::optional<Vector3> GetSelectionCentre(const MeshData& mesh) const;
    /// The mean of the marked entries.
    std::optional<Vector3> GetUVSelectionCentre(const MeshData& mesh) const;
    /// In point mode with nothing marked, of all vertices.
    std::optional<PointBounds> GetSelectionBounds(const MeshData& mesh) const;
    /// The unit box when no coordinate is marked.
    PointBounds GetUVSelectionBounds(const MeshData& mesh) const;
    /// Of the coordinates of the marked faces.
    std::optional<PointBounds> GetUVBounds(const MeshData& mesh) const;

    bool operator==(const MeshSelection&) const = default;

private:
    void ApplyToAll(const MeshData& mesh, PickAction action);
    bool ApplyToUVs(std::span<const int> entries, PickAction action);
    void ApplyToAllUVs(PickAction action);
    void FindMarkedUVs();
    void SetMarks(const MeshData& mesh, std::vector<bool> marks);
    std::vector<bool> MarksOfVertices(const MeshData& mesh) const;
    /// The marked edges, or the sides of the marked faces, by `EdgeKey` and sorted.
    std::vector<uint64_t> GetMarkedEdgeKeys(const MeshData& mesh) const;

    SelectMode m_mode = SelectMode::Faces;
    PickAction m_pickAction = PickAction::Add;
    std::vector<bool> m_marks;
    int m_markedCount = 0;
    std::vector<UVEntry> m_uvSelection;
    std::vector<int> m_markedUVs;
};

/// What an undo record keeps of the selection: all of it.
using MeshEditState = MeshSelection;

/// None for no indices.
std::optional<PointBounds> BoundsOf(std::span<const Vector3> points, std::span<const int> indices);
std::optional<PointBounds> BoundsOf(std::span<const Vector3> points);
/// The origin for no indices.
Vector3 MeanOf(std::span<const Vector3> points, std::span<const int> indices);
/// But for rounding.
bool AreAllAt(const Vector3& place, std::span<const Vector3> points, std::span<const int> indices);

} // namespace zelto
