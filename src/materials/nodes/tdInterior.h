/*
 * Declares the interior node. Its own settings all sit in one InteriorValues, so comparison and
 * plugin exchange treat them as a unit, while fade color and media are children.
 */
#pragma once

#include "materials/nodes/CTexData.h"
#include "materials/nodes/NodeValues.h"

namespace zelto {

/// Refraction, caustics, dispersion and fading inside an object.
class tdInterior final : public CTexData {
public:
    // This is the same type as tdFinish::legacyInterior, so refraction read with an old finish can
    // be assigned here directly.
    InteriorValues values;

    std::unique_ptr<CTreeData> Clone() const override { return std::make_unique<tdInterior>(*this); }
    NodeKind GetKind() const override { return NodeKind::Interior; }
    std::string GetDescription() const override { return "interior"; }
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
