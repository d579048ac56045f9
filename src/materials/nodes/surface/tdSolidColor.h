#pragma once

#include "materials/nodes/CTexData.h"
#include "materials/nodes/surface/CTexColor.h"

namespace zelto {

/// A color node: the solid color of a pigment, and the quick, ambient, reflection, absorption, emission,
/// scattering and fade colors, which differ from it only in keyword and default.
class tdSolidColor final : public CTexData {
public:
    /// Starts with the prototype's color. `kind` is one for which `IsColorKind` holds.
    explicit tdSolidColor(NodeKind kind = NodeKind::SolidColor);

    static bool IsColorKind(NodeKind kind);
    const RgbftColor& GetPrototype() const;
    /// Ambient and reflection colors have no use for filter and transmit.
    bool UsesFilterTransmit() const;

    CTexColor color;

    std::unique_ptr<CTreeData> Clone() const override { return std::make_unique<tdSolidColor>(*this); }
    NodeKind GetKind() const override { return m_kind; }
    bool IsEqual(const CTexData& other) const override;
    void Read(Stream& stream) override;
    void Write(Stream& stream) const override;
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
    void GetParams(PluginParamRecord& record) const override;
    void SetParams(PluginParamRecord& record) override;

private:
    NodeKind m_kind;
};

} // namespace zelto
