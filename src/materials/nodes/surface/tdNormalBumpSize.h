#pragma once

#include "materials/nodes/ValueNode.h"

namespace zelto {

/// How deep the bumps of a normal look.
class tdNormalBumpSize final : public ValueNode<tdNormalBumpSize, BumpSizeValues, &PluginParamRecord::bumpSize> {
public:
    NodeKind GetKind() const override { return NodeKind::NormalBumpSize; }
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
};

} // namespace zelto
