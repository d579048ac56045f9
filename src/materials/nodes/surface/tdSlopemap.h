#pragma once

#include "materials/nodes/ValueNode.h"

namespace zelto {

/// The profile of a normal's pattern: heights and slopes along the pattern's value.
class tdSlopemap final : public ValueNode<tdSlopemap, SlopemapValues, &PluginParamRecord::slopemap> {
public:
    NodeKind GetKind() const override { return NodeKind::Slopemap; }
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
    bool WritesCode() const override { return !values.entries.empty(); }
    void GetParams(PluginParamRecord& record) const override;
    void SetParams(PluginParamRecord& record) override;
};

} // namespace zelto
