#pragma once

#include "materials/nodes/CTexData.h"

namespace zelto {

/// The top of a material tree, and a folder within it.
class tdRoot final : public CTexData {
public:
    std::unique_ptr<CTreeData> Clone() const override { return std::make_unique<tdRoot>(*this); }
    NodeKind GetKind() const override { return NodeKind::Root; }
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
    void GetParams(PluginParamRecord&) const override {}

private:
    ChildRules GetChildRules(NodeKind) const override { return {{NodeKind::Material, ChildSlot::kAnyNumber}}; }
};

} // namespace zelto
