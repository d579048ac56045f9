#pragma once

#include "editing/mesh/MeshSelection.h"

namespace zelto {

enum class FaceFilter { All, Marked, Visible, Hidden, MarkedVisible, UnmarkedVisible };

/// The indices of the faces that pass a filter, as a range. Faces that are added meanwhile are not visited. Outside
/// face mode no face is marked.
class FaceIterator {
public:
    FaceIterator(const MeshData& mesh, const MeshSelection& selection, FaceFilter filter)
        : m_mesh(&mesh), m_selection(&selection), m_filter(filter), m_count(int(mesh.faces.size()))
    {
        ++*this;
    }

    FaceIterator begin() const { return *this; }
    std::default_sentinel_t end() const { return {}; }
    bool operator==(std::default_sentinel_t) const { return m_index >= m_count; }
    int operator*() const { return m_index; }

    FaceIterator& operator++()
    {
        while (++m_index < m_count && !Passes()) {
        }
        return *this;
    }

private:
    bool Passes() const
    {
        const auto marked = [this] { return m_selection->IsFaceMarked(m_index); };
        const auto hidden = [this] { return IsHidden(m_mesh->faces[m_index]); };
        switch (m_filter) {
        case FaceFilter::Marked: return marked();
        case FaceFilter::Visible: return !hidden();
        case FaceFilter::Hidden: return hidden();
        case FaceFilter::MarkedVisible: return marked() && !hidden();
        case FaceFilter::UnmarkedVisible: return !marked() && !hidden();
        case FaceFilter::All: break;
        }
        return true;
    }

    const MeshData* m_mesh;
    const MeshSelection* m_selection;
    FaceFilter m_filter;
    int m_count;
    int m_index = -1;
};

/// Hidden ones too.
inline FaceIterator MarkedFaces(const MeshData& mesh, const MeshSelection& selection)
{
    return {mesh, selection, FaceFilter::Marked};
}

} // namespace zelto
