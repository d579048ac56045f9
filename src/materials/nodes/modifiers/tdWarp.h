#pragma once

#include "materials/nodes/ValueNode.h"

namespace zelto {

/// Bends a pattern: pulls it into a black hole, repeats a slice of it, or stirs it.
class tdWarp final : public ValueNode<tdWarp, WarpValues, &PluginParamRecord::warp> {
public:
    NodeKind GetKind() const override { return NodeKind::Warp; }
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
};

} // namespace zelto
