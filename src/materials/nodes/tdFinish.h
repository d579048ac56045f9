#pragma once

#include "materials/nodes/CTexData.h"
#include "materials/nodes/NodeValues.h"

namespace zelto {

/// How a texture reflects light. It may hold an ambient and a reflection colour.
class tdFinish final : public CTexData {
public:
    FinishValues values;
    /// The refraction that finishes carried before there were interiors: read, never written.
    InteriorValues legacyInterior;

    std::unique_ptr<CTreeData> Clone() const override { return std::make_unique<tdFinish>(*this); }
    NodeKind GetKind() const override { return NodeKind::Finish; }
    std::string GetDescription() const override { return "finish"; }
    std::vector<NodeKind> CollectChildKinds(NodeKind parentKind) const override;
    int ChildInsertIndex(const CTreeData& child, NodeKind parentKind) const override;
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
    bool IsEqual(const CTexData& other) const override;
    void Read(Stream& stream) override;
    void Write(Stream& stream) const override;
    void GetParams(PluginParamRecord& record) const override;
    void SetParams(const PluginParamRecord& record) override;
};

} // namespace zelto
