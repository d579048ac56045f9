#pragma once

#include "materials/nodes/patterns/tdMap.h"

namespace zelto {

/// The grey value of a pigment, its first child, chooses from a map of colors, pigments, normals or textures.
class tdPigmentPattern final : public tdMap {
public:
    explicit tdPigmentPattern(NodeKind kind) : tdMap(kind) {}

    std::unique_ptr<CTreeData> Clone() const override { return std::make_unique<tdPigmentPattern>(*this); }
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;

private:
    ChildRules GetChildRules(NodeKind parentKind) const override;
};

} // namespace zelto
