#pragma once

#include "geometry/seam/SeamCut.h"

namespace zelto {

/// The two ways to work out a set operation. Each writes the result.
struct CsgWays {
    std::function<void(const SeamCut& cut)> alongSeam;
    /// That of `OpenCsg`. False, and nothing is written, when an operand comes to more than `most` pieces.
    std::function<bool(int most)> pieceByPiece;
};

/// Goes the way that gives the soundest result for these operands.
void TakeBestWay(const CsgRequest& request, CsgOperand& a, CsgOperand& b, bool atOnce, const CsgWays& ways);

} // namespace zelto
