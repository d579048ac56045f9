#pragma once

#include <string>
#include <vector>

namespace zelto {

/// The address of one occurrence of an item: the way to its parent, and its index there.
///
/// The path starts with a 0 for the root, so [0] is the path of the top-level items; an empty path addresses the
/// root itself.
class CTreePosition {
public:
    /// As an index: the last child, or for an insertion the place behind it.
    static constexpr int kLast = -1;

    /// A top-level position.
    explicit CTreePosition(int index = kLast) : m_index(index) {}

    bool operator==(const CTreePosition&) const = default;

    const std::vector<int>& GetPath() const { return m_path; }
    int GetIndex() const { return m_index; }
    void SetIndex(int index) { m_index = index; }
    bool IsRoot() const { return m_path.empty(); }
    bool IsTopLevel() const { return m_path.size() == 1; }

    void PushLevel(int index) { m_path.push_back(index); }
    int PopLevel();
    /// To the parent.
    void GoUp() { m_index = PopLevel(); }
    /// To the last child.
    void GoDown();
    CTreePosition Child(int index) const;
    /// Keeps addressing the same item after the one at `removed`, which is not above it, has gone.
    void FollowRemoval(const CTreePosition& removed);
    /// The same after an item has come in at `inserted`.
    void FollowInsertion(const CTreePosition& inserted);

    // ---- Called by no program so far.

    /// "0,2, 1" for the path [0, 2] and the index 1.
    std::string BuildText() const;

private:
    /// The index of this item, or of the one above it, among the siblings of `other`; null when it lies elsewhere.
    int* IndexBeside(const CTreePosition& other);

    std::vector<int> m_path{0};
    int m_index;
};

} // namespace zelto
