/*
 * Declares the pigment node, which has no values of its own. It consists of its children and adds
 * the rules on which may join, where they go and how the frame around them looks under a given
 * parent.
 */
#pragma once

#include "materials/nodes/CTexData.h"

namespace zelto {

/// The frame around a texture's colour or pattern.
class tdPigment final : public CTexData {
public:
    std::unique_ptr<CTreeData> Clone() const override { return std::make_unique<tdPigment>(*this); }
    NodeKind GetKind() const override { return NodeKind::Pigment; }
    std::string GetDescription() const override { return "pigment"; }
    std::vector<NodeKind> CollectChildKinds(NodeKind parentKind) const override;
    int ChildInsertIndex(const CTreeData& child, NodeKind parentKind) const override;
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
    void ExportReference(CTextStream& out, int indent, const CTexData& parent) const override;
};

} // namespace zelto
