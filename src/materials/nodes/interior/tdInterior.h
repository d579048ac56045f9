#pragma once

#include "materials/nodes/ValueNode.h"

namespace zelto {

/// Refraction, caustics, dispersion and fading inside an object, and the media that fill it.
class tdInterior final : public ValueNode<tdInterior, InteriorValues, &PluginParamRecord::interior> {
public:
    NodeKind GetKind() const override { return NodeKind::Interior; }
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
    void Read(Stream& stream) override;

private:
    ChildRules GetChildRules(NodeKind) const override
    {
        return {NodeKind::FadeColor, {NodeKind::Media, ChildSlot::kAnyNumber}};
    }
};

} // namespace zelto
