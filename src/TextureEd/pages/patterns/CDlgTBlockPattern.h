#pragma once

#include "TextureEd/pages/ValuePage.h"
#include "materials/nodes/patterns/tdBlockPattern.h"

namespace zelto {

/// Checker, hexagon or brick, and the measures of the bricks.
class CDlgTBlockPattern final : public ValuePage<tdBlockPattern> {
public:
    explicit CDlgTBlockPattern(const PageHost& host);

private:
    void AddBrick();
    void ChooseType(BlockType type);
};

} // namespace zelto
