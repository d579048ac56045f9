#pragma once

#include "materials/nodes/ValueNode.h"

namespace zelto {

/// Particles inside an object or in the air, which swallow, send out and scatter light.
class tdMedia final : public ValueNode<tdMedia, MediaValues, &PluginParamRecord::media> {
public:
    NodeKind GetKind() const override { return NodeKind::Media; }
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;

private:
    ChildRules GetChildRules(NodeKind parentKind) const override;
    void WriteScattering(CTextStream& out, int indent) const;
};

} // namespace zelto
