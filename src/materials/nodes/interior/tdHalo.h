#pragma once

#include "imaging/color/ColorMap.h"
#include "materials/nodes/ValueNode.h"

namespace zelto {

/// The glow of POV-Ray 3.0. Later versions have none, so it is kept, and written as a comment.
class tdHalo final : public ValueNode<tdHalo, HaloValues, &PluginParamRecord::halo> {
public:
    ColorMap colorMap{.entries = {}};

    NodeKind GetKind() const override { return NodeKind::Halo; }
    bool IsEqual(const CTexData& other) const override;
    void Read(Stream& stream) override;
    void Write(Stream& stream) const override;
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
    bool WritesCode() const override { return false; }
    ColorMap* GetColorMap() override { return &colorMap; }
    void GetParams(PluginParamRecord& record) const override;
    /// A plugin can't change a halo.
    void SetParams(PluginParamRecord&) override {}

private:
    ChildRules GetChildRules(NodeKind) const override { return {{NodeKind::Trafo, 0}}; }
};

} // namespace zelto
