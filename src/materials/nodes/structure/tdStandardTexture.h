#pragma once

#include "materials/nodes/CTexData.h"

namespace zelto {

/// A texture of pigment, normal and finish.
class tdStandardTexture final : public CTexData {
public:
    std::unique_ptr<CTreeData> Clone() const override { return std::make_unique<tdStandardTexture>(*this); }
    NodeKind GetKind() const override { return NodeKind::StandardTexture; }
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
    void ExportReference(CTextStream& out, int indent, const CTexData& parent) const override;

private:
    ChildRules GetChildRules(NodeKind parentKind) const override;
};

/// Stands in where POV-Ray insists on a texture and the user has given none yet.
void WriteEmptyTexture(CTextStream& out, int indent);

} // namespace zelto
