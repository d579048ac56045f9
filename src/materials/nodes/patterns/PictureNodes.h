#pragma once

#include "materials/nodes/patterns/tdBitmapModifiers.h"

namespace zelto {

/// A picture as the colors of a pigment.
class tdImagemap final : public tdBitmapModifiers {
public:
    tdImagemap() : tdBitmapModifiers(NodeKind::Imagemap) {}

    std::unique_ptr<CTreeData> Clone() const override { return std::make_unique<tdImagemap>(*this); }
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
};

/// A picture as the heights of a normal.
class tdBumpmap final : public tdBitmapModifiers {
public:
    tdBumpmap() : tdBitmapModifiers(NodeKind::Bumpmap) {}

    std::unique_ptr<CTreeData> Clone() const override { return std::make_unique<tdBumpmap>(*this); }
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
};

/// A texture in which each color of a picture's palette stands for one of the textures below it.
class tdMaterialmap final : public tdBitmapModifiers {
public:
    tdMaterialmap() : tdBitmapModifiers(NodeKind::Materialmap) {}

    std::unique_ptr<CTreeData> Clone() const override { return std::make_unique<tdMaterialmap>(*this); }
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;

private:
    ChildRules GetChildRules(NodeKind parentKind) const override;
};

/// The brightness of a picture chooses from a map of colors, pigments, normals or textures.
class tdImagePattern final : public tdBitmapModifiers {
public:
    explicit tdImagePattern(NodeKind kind) : tdBitmapModifiers(kind) {}

    std::unique_ptr<CTreeData> Clone() const override { return std::make_unique<tdImagePattern>(*this); }
    void ExportPOVFull(CTextStream& out, int indent, const CTexData& parent) const override;
    UprightPlace GetUprightPlace() const override { return UprightPlace::Nowhere; }
};

} // namespace zelto
