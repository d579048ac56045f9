#pragma once

#include "materials/nodes/ValueNode.h"

namespace zelto {

/// How a texture reflects light. It may hold an ambient and a reflection color.
class tdFinish final : public ValueNode<tdFinish, FinishValues, &PluginParamRecord::finish> {
public:
    NodeKind GetKind() const override { return NodeKind::Finish; }
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
    void Read(Stream& stream) override;
    void GetParams(PluginParamRecord& record) const override;
    void SetParams(PluginParamRecord& record) override;

private:
    ChildRules GetChildRules(NodeKind) const override { return {NodeKind::AmbientColor, NodeKind::ReflectionColor}; }
};

} // namespace zelto
