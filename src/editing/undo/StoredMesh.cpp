/*
 * Keeps each array of a mesh as a row of blocks that are shared by reference count. Store takes
 * over a block of the older mesh if it is the same at the same place, and copies it otherwise.
 * Join strings the blocks together again, and AreEqual compares them with a live mesh without
 * doing so.
 */
#include "editing/undo/StoredMesh.h"

#include <algorithm>
#include <cstring>

namespace zelto {

namespace {

// One changed element costs a new copy of its whole block.
constexpr size_t kBlockSize = 256;

template <class Element>
using Blocks = std::vector<std::shared_ptr<const std::vector<Element>>>;

template <class Element>
std::span<const Element> BlockAt(const std::vector<Element>& elements, size_t place)
{
    // Of 600 elements, place 2 gives the last 88 and place 3 an empty span. AreEqual relies on
    // this when the mesh has become shorter than the stored one.
    const size_t first = std::min(place * kBlockSize, elements.size());
    return std::span(elements).subspan(first, std::min(kBlockSize, elements.size() - first));
}

template <class Element>
bool AreSame(std::span<const Element> a, const std::vector<Element>& b)
{
    if constexpr (std::is_same_v<Element, Vector3>) // 0 and -0 are equal, but not the same
        return a.size() == b.size() && std::memcmp(a.data(), b.data(), a.size_bytes()) == 0;
    else
        return std::ranges::equal(a, b);
}

template <class Element>
Blocks<Element> Store(const std::vector<Element>& elements, const Blocks<Element>& older)
{
    // Rounded up: 600 elements take 3 blocks, and none take 0.
    Blocks<Element> blocks((elements.size() + kBlockSize - 1) / kBlockSize);
    for (size_t place = 0; place < blocks.size(); ++place) {
        const std::span<const Element> block = BlockAt(elements, place);
        // Blocks are matched by place only. An element inserted near the front shifts all that
        // follow, and those blocks are then stored anew unless their content happens to match.
        blocks[place] = place < older.size() && AreSame(block, *older[place])
                            ? older[place]
                            : std::make_shared<const std::vector<Element>>(block.begin(), block.end());
    }
    return blocks;
}

template <class Element>
std::vector<Element> Join(const Blocks<Element>& blocks)
{
    std::vector<Element> elements;
    elements.reserve(blocks.size() * kBlockSize);
    for (const auto& block : blocks)
        elements.insert(elements.end(), block->begin(), block->end());
    return elements;
}

template <class Element>
bool AreEqual(const Blocks<Element>& blocks, const std::vector<Element>& elements)
{
    for (size_t place = 0; place < blocks.size(); ++place) {
        if (!std::ranges::equal(*blocks[place], BlockAt(elements, place)))
            return false;
    }
    // The loop finds a mesh that is too short, this a longer one: with 512 elements stored, 513
    // match in both blocks but exceed 2 * 256.
    return elements.size() <= blocks.size() * kBlockSize;
}

} // namespace

StoredMesh::StoredMesh(const MeshData& mesh, const StoredMesh& older)
    : m_vertices(Store(mesh.vertices, older.m_vertices)), m_normals(Store(mesh.normals, older.m_normals)),
      m_texCoords(Store(mesh.texCoords, older.m_texCoords)), m_edges(Store(mesh.edges, older.m_edges)),
      m_faces(Store(mesh.faces, older.m_faces))
{
}

MeshData StoredMesh::Restore() const
{
    return {Join(m_vertices), Join(m_normals), Join(m_texCoords), Join(m_edges), Join(m_faces)};
}

bool StoredMesh::operator==(const MeshData& mesh) const
{
    return AreEqual(m_vertices, mesh.vertices) && AreEqual(m_normals, mesh.normals) &&
           AreEqual(m_texCoords, mesh.texCoords) && AreEqual(m_edges, mesh.edges) && AreEqual(m_faces, mesh.faces);
}

} // namespace zelto
