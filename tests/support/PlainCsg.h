#pragma once

#include "geometry/CsgFlag.h"
#include "geometry/CsgSolid.h"

namespace zelto {

/// Does what `MeshCsg` does the plain way: every triangle goes through a range tree and casts a ray. It is many times
/// slower, and is what that is held against for solids without flush faces.
template <class Vertex, class Tag>
void MeshCsgOnWholeOperands(unsigned flags, TriangleList<Vertex, Tag>& a, TriangleList<Vertex, Tag>& b,
                            TriangleList<Vertex, Tag>& out)
{
    using Solid = CsgSolid<Vertex, Tag>;
    const auto appendPieces = [&out](const Solid& solid, const Solid& other, unsigned own) {
        Solid cut = solid.Copy();
        cut.SplitBy(other);
        TriangleList<Vertex, Tag> pieces, classes[2]; // inside, outside
        cut.Extract(pieces);
        for (int index = 0; index < pieces.Count(); ++index) {
            const auto piece = pieces.GetTriangle(index);
            const int side = other.IsInside(ToDouble(InnerPointOf(piece.GetPoints()))) ? 0 : 1;
            classes[side].AddTriangle(own & (CsgFlag::ReverseAInsideB << side) ? piece.Reversed() : piece);
        }
        for (const int side : {0, 1}) {
            for (int index = 0; (own & (CsgFlag::AInsideB << side)) && index < classes[side].Count(); ++index)
                out.AddTriangle(classes[side].GetTriangle(index));
        }
    };

    Solid solidA, solidB;
    solidA.Build(a);
    solidB.Build(b);
    appendPieces(solidA, solidB, flags);
    appendPieces(solidB, solidA, flags >> 2);
}

} // namespace zelto
