/*
 * Declares the pigment node, which uses the same child rules under whatever parent, while its
 * exported form, framed or bare, depends on that parent.
 */
#pragma once

#include "materials/nodes/CTexData.h"

namespace zelto {

/// The frame around a texture's color or pattern.
class tdPigment final : public CTexData {
public:
    std::unique_ptr<CTreeData> Clone() const override { return std::make_unique<tdPigment>(*this); }
    NodeKind GetKind() const override { return NodeKind::Pigment; }
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
    void ExportReference(CTextStream& out, int indent, const CTexData& parent) const override;

private:
    ChildRules GetChildRules(NodeKind) const override { return PigmentRules(); }
};

} // namespace zelto
