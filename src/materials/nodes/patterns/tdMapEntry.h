#pragma once

#include "materials/nodes/ValueNode.h"

namespace zelto {

/// A place in a map. It stands for the pigment, normal or density there and takes their children, or holds a texture.
class tdMapEntry final : public ValueNode<tdMapEntry, MapEntryValues, &PluginParamRecord::mapEntry> {
public:
    NodeKind GetKind() const override { return NodeKind::MapEntry; }
    std::string GetLabel() const override;
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;

    bool HasNormalType() const { return HasWritingChild(kinds::kNormalTypes); }

private:
    ChildRules GetChildRules(NodeKind parentKind) const override;
    void WriteColorEntry(CTextStream& out, int indent) const;
};

} // namespace zelto
