// Winding the faces of a mesh alike.

#include "foundation/mesh/EdgeList.h"
#include "model/subdivision/MeshSubdivider.h"

#include "model/subdivision/SubdTopology.h"

#include <algorithm>

namespace zelto {

namespace {

struct OrientedFace {
    std::array<int, 4> twins{kNoIndex, kNoIndex, kNoIndex, kNoIndex}; ///< 4 x face + side, whichever way it runs.
    // Together with parent this takes the place of a stack, so a long strip of faces can't exhaust
    // the call stack.
    int nextSide = 0;
    int parent = kNoIndex;
    bool reached = false;
    bool flip = false;
};

/// A face that would be the third on an edge gets no neighbours.
std::vector<OrientedFace> LinkFaces(const MeshData& mesh)
{
    std::vector<OrientedFace> faces(mesh.faces.size());
    EdgeList edges;
    std::vector<int> firstSides; // by edge
    const auto twinOf = [&](int side) -> int& { return faces[side / 4].twins[side % 4]; };

    for (int index = 0; index < std::ssize(faces); ++index) {
        const WireFace& face = mesh.faces[index];
        const int count = face.CornerCount();
        std::array<int, 4> ownEdges{};
        for (int side = 0; side < count; ++side)
            ownEdges[side] = edges.FindOrAdd(face.vertices[side], face.vertices[(side + 1) % count]);
        firstSides.resize(edges.GetCount(), kNoIndex);
        // All sides are checked before any is linked, so a refused face leaves no half-made links.
        // Edges it was the first to name stay free for a later face.
        if (std::any_of(ownEdges.begin(), ownEdges.begin() + count,
                        [&](int edge) { return firstSides[edge] != kNoIndex && twinOf(firstSides[edge]) != kNoIndex; }))
            continue;

        for (int side = 0; side < count; ++side) {
            if (int& first = firstSides[ownEdges[side]]; first == kNoIndex) {
                first = 4 * index + side;
            } else {
                faces[index].twins[side] = first;
                twinOf(first) = 4 * index + side;
            }
        }
    }
    return faces;
}

/// Depth first; the way back is kept in the faces themselves.
void MarkFlips(const MeshData& mesh, std::vector<OrientedFace>& faces, int root)
{
    if (std::exchange(faces[root].reached, true))
        return;
    for (int current = root; current != kNoIndex;) {
        OrientedFace& face = faces[current];
        // A triangle's fourth side has no twin and is passed over, so four holds for both kinds of
        // face. The root has no parent, which ends the loop.
        if (face.nextSide == 4) {
            current = face.parent;
            continue;
        }
        const int side = face.nextSide++, twin = face.twins[side];
        if (twin == kNoIndex || faces[twin / 4].reached)
            continue;
        // Faces wound alike run their common edge in opposite directions. Faces 0 1 2 and 0 1 3
        // both run from 0 to 1, so exactly one of them must flip: the neighbour if this face
        // stays, and not if this face flips.
        const bool sameWay = mesh.faces[current].vertices[side] == mesh.faces[twin / 4].vertices[twin % 4];
        OrientedFace& neighbour = faces[twin / 4];
        neighbour.reached = true;
        neighbour.flip = face.flip != sameWay;
        neighbour.parent = std::exchange(current, twin / 4);
    }
}

} // namespace

int MeshSubdivider::UnifyOrientation(MeshData& mesh, int startFace)
{
    std::vector<OrientedFace> faces = LinkFaces(mesh);
    const int count = static_cast<int>(faces.size());
    // Going first makes the start face a root, which never flips. An index out of range is passed
    // over, and the loop below then starts each part at its lowest face.
    if (startFace >= 0 && startFace < count)
        MarkFlips(mesh, faces, startFace);
    for (int index = 0; index < count; ++index)
        MarkFlips(mesh, faces, index);
    // Flipping waits until all marks are set, because MarkFlips compares the vertices in their old
    // order.
    for (int index = 0; index < count; ++index) {
        if (faces[index].flip)
            FlipFace(mesh.faces[index]);
    }
    return count;
}

} // namespace zelto
