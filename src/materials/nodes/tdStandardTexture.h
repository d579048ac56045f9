/*
 * Declares the texture node, which has no values of its own and is offered at most one pigment,
 * normal, finish, transformation and comment. The parent decides whether export puts a texture
 * block around them.
 */
#pragma once

#include "materials/nodes/CTexData.h"

namespace zelto {

/// A texture of pigment, normal and finish.
class tdStandardTexture final : public CTexData {
public:
    std::unique_ptr<CTreeData> Clone() const override { return std::make_unique<tdStandardTexture>(*this); }
    NodeKind GetKind() const override { return NodeKind::StandardTexture; }
    std::string GetDescription() const override { return "standard texture"; }
    std::vector<NodeKind> CollectChildKinds(NodeKind parentKind) const override;
    int ChildInsertIndex(const CTreeData& child, NodeKind parentKind) const override;
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
    void ExportReference(CTextStream& out, int indent, const CTexData& parent) const override;
};

} // namespace zelto
