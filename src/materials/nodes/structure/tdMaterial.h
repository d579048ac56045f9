#pragma once

#include "materials/nodes/CTexData.h"

namespace zelto {

/// The named material that objects use: a texture, an interior and a transformation.
class tdMaterial final : public CTexData {
public:
    /// Declares its texture alone, for objects that take only textures.
    bool mesh2 = false;

    std::unique_ptr<CTreeData> Clone() const override { return std::make_unique<tdMaterial>(*this); }
    NodeKind GetKind() const override { return NodeKind::Material; }
    std::string GetDescription() const override { return mesh2 ? "mesh2" : ""; }
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
    void ExportReference(CTextStream&, int, const CTexData&) const override {}
    bool IsEqual(const CTexData& other) const override;
    void Read(Stream& stream) override;
    void Write(Stream& stream) const override;
    void GetParams(PluginParamRecord& record) const override;
    void SetParams(PluginParamRecord& record) override;

private:
    ChildRules GetChildRules(NodeKind parentKind) const override;
};

} // namespace zelto
