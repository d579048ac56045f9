#pragma once

#include "materials/nodes/ValueNode.h"

namespace zelto {

/// Scales, turns and moves what stands before it in its parent.
class tdTrafo final : public ValueNode<tdTrafo, TrafoValues, &PluginParamRecord::trafo> {
public:
    NodeKind GetKind() const override { return NodeKind::Trafo; }
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
};

Matrix4 MatrixFromTrafo(const tdTrafo& trafo);

} // namespace zelto
