#pragma once

#include "materials/nodes/CTexData.h"

namespace zelto {

/// Textures laid over one another, the first at the bottom. POV-Ray takes them only through a #declare.
class tdLayeredTexture final : public CTexData {
public:
    std::unique_ptr<CTreeData> Clone() const override { return std::make_unique<tdLayeredTexture>(*this); }
    NodeKind GetKind() const override { return NodeKind::LayeredTexture; }
    void ExportPOV(CTextStream& out, int indent, const CTexData& parent, ExportPass pass) override;
    /// Declares the layers when first met, shared or not; from then on the writing pass gives their name.
    void ExportLayered(CTextStream& out, int indent, const CTexData& parent, ExportPass pass);
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
    void ExportReference(CTextStream& out, int indent, const CTexData& parent) const override;

private:
    ChildRules GetChildRules(NodeKind) const override
    {
        return {{NodeKind::StandardTexture, ChildSlot::kAnyNumber}, NodeKind::Comment};
    }
};

} // namespace zelto
