#pragma once

#include "materials/nodes/ValueNode.h"

namespace zelto {

/// Checker, hexagon or brick: cells filled with its two or three children, which are textures, colors, pigments,
/// normals or densities.
class tdBlockPattern final : public ValueNode<tdBlockPattern, BlockValues, &PluginParamRecord::block> {
public:
    explicit tdBlockPattern(NodeKind kind) : m_kind(kind) {}

    /// 0 for an unknown type.
    static int GetElementsNeeded(BlockType type);
    int GetElementsNeeded() const { return GetElementsNeeded(values.blockType); }
    int CountElements() const;

    NodeKind GetKind() const override { return m_kind; }
    std::string GetDescription() const override;
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
    bool WritesCode() const override { return GetElementsNeeded() > 0 || HoldsTextures(); }
    void AddMappingWire(std::vector<WireShape>& shapes, int wireResolution) const override;
    Upright GetUpright() const override;
    UprightPlace GetUprightPlace() const override { return UprightPlace::Last; }

private:
    ChildRules GetChildRules(NodeKind parentKind) const override;
    bool HoldsTextures() const { return m_kind == NodeKind::BlockPatternTexture; }
    bool IsElement(const CTreeItem& child) const;
    void WritePattern(CTextStream& out, int indent) const;
    void WriteChildren(CTextStream& out, int indent) const;

    NodeKind m_kind;
};

} // namespace zelto
