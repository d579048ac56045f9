#pragma once

#include "materials/nodes/ValueNode.h"

namespace zelto {

/// Stirs a pattern, and tells how often and in which shape its map repeats.
class tdNoiseModifiers final
    : public ValueNode<tdNoiseModifiers, NoiseModifierValues, &PluginParamRecord::noiseModifiers> {
public:
    NodeKind GetKind() const override { return NodeKind::NoiseModifiers; }
    bool IsEqual(const CTexData& other) const override;
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
};

} // namespace zelto
