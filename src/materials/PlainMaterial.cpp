#include "materials/PlainMaterial.h"

#include "materials/CTexFabrik.h"
#include "materials/nodes/interior/tdInterior.h"
#include "materials/nodes/surface/tdFinish.h"
#include "materials/nodes/surface/tdSolidColor.h"

#include <algorithm>
#include <cmath>

namespace zelto {

namespace {

CTreeItem& AddNew(CTreeItem& parent, NodeKind kind)
{
    return parent.GetChild(parent.AddChild(CTexFabrik::CreateItem(kind)));
}

/// As POV-Ray layers them: filter tints what lies below, transmit lets it through.
RgbftColor LayOver(const RgbftColor& top, const RgbftColor& below)
{
    const double opaque = std::max(0.0, 1 - top.filter - top.transmit);
    const auto mix = [&](double over, double under) {
        return over * opaque + under * (over * top.filter + top.transmit);
    };
    return {mix(top.red, below.red), mix(top.green, below.green), mix(top.blue, below.blue),
            below.filter * (1 - opaque), below.transmit * (1 - opaque)};
}

} // namespace

TreeItemPtr MakePlainMaterial(std::string_view name, const PlainLook& look)
{
    TreeItemPtr material = CTexFabrik::CreateItem(NodeKind::Material, name);
    CTreeItem& texture = AddNew(*material, NodeKind::StandardTexture);
    CTreeItem& pigment = AddNew(texture, NodeKind::Pigment);
    static_cast<tdSolidColor&>(AddNew(pigment, NodeKind::SolidColor).GetData()).color = CTexColor(look.color);
    static_cast<tdFinish&>(AddNew(texture, NodeKind::Finish).GetData()).values = look.finish;
    if (look.interior)
        static_cast<tdInterior&>(AddNew(*material, NodeKind::Interior).GetData()).values = *look.interior;
    return material;
}

std::optional<RgbftColor> GetDisplayColor(const CTreeItem& item)
{
    if (item.GetKind() == NodeKind::SolidColor || item.GetKind() == NodeKind::QuickColor)
        return static_cast<const tdSolidColor&>(item.GetData()).color;

    std::optional<RgbftColor> shown;
    for (const TreeItemPtr& child : item.GetChildren()) {
        const std::optional<RgbftColor> color = GetDisplayColor(*child);
        if (color && item.GetKind() != NodeKind::LayeredTexture)
            return color;
        if (color)
            shown = shown ? LayOver(*color, *shown) : *color;
    }
    return shown;
}

} // namespace zelto
