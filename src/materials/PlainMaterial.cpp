/*
 * Builds the item tree of a material with one color and, the other way round, reduces a tree of
 * items to one color. GetDisplayColor walks down the children by calling itself; for map entries
 * and block patterns it hands over to GetMeanColor, which calls it again for the elements.
 * ColorMean gathers weighted colors, and LayOver joins the layers of a texture. An item without a
 * color is passed over on the way up.
 */
#include "materials/PlainMaterial.h"

#include "imaging/color/ColorMap.h"
#include "materials/CTexFabrik.h"
#include "materials/nodes/interior/tdInterior.h"
#include "materials/nodes/patterns/tdBlockPattern.h"
#include "materials/nodes/surface/tdFinish.h"
#include "materials/nodes/surface/tdSolidColor.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace zelto {

namespace {

CTreeItem& AddNew(CTreeItem& parent, NodeKind kind)
{
    // The parent holds the new item, so the reference is good while the item stays in the tree.
    return parent.GetChild(parent.AddChild(CTexFabrik::CreateItem(kind)));
}

/// As POV-Ray layers them: filter tints what lies below, transmit lets it through.
RgbftColor LayOver(const RgbftColor& top, const RgbftColor& below)
{
    // Where filter and transmit add up to more than 1, the opaque part stays at 0 instead of going
    // negative.
    const double opaque = std::max(0.0, 1 - top.filter - top.transmit);
    const auto mix = [&](double over, double under) {
        // A top red of 1 with filter 0.5 and transmit 0, over a red of 0.4, gives 1 * 0.5 + 0.4 *
        // (1 * 0.5 + 0) = 0.7.
        return over * opaque + under * (over * top.filter + top.transmit);
    };
    return {mix(top.red, below.red), mix(top.green, below.green), mix(top.blue, below.blue),
            below.filter * (1 - opaque), below.transmit * (1 - opaque)};
}

/// The mean of colors, in which the clear ones give no hue.
class ColorMean {
public:
    void Add(const RgbftColor& color, double weight)
    {
        // The negated test turns away NaN along with zero and negative weights, which map entries
        // out of order can give.
        if (!(weight > 0) || !std::isfinite(weight))
            return;
        constexpr double kLeastCover = 1e-3;
        // Opaque red and fully clear white, each of weight 1, count 1 and 0.001 toward the hue:
        // the mean stays almost pure red, with a transmit of 0.5. The least cover keeps the
        // divisor in Get above zero when all colors are clear.
        const double cover = weight * std::max(kLeastCover, 1 - color.transmit);
        m_sum = {m_sum.red + cover * color.red, m_sum.green + cover * color.green, m_sum.blue + cover * color.blue,
                 m_sum.filter + weight * color.filter, m_sum.transmit + weight * color.transmit};
        m_cover += cover;
        m_weight += weight;
    }

    std::optional<RgbftColor> Get() const
    {
        if (m_weight == 0)
            return std::nullopt;
        return RgbftColor{m_sum.red / m_cover, m_sum.green / m_cover, m_sum.blue / m_cover, m_sum.filter / m_weight,
                          m_sum.transmit / m_weight};
    }

private:
    RgbftColor m_sum{0, 0, 0, 0, 0};
    double m_cover = 0;
    double m_weight = 0;
};

/// An entry reaches halfway to its neighbours, and the outer ones to the ends.
std::optional<RgbftColor> GetMeanColor(const std::vector<ColorMapEntry>& entries)
{
    ColorMean mean;
    double from = 0;
    for (size_t index = 0; index < entries.size(); ++index) {
        // Entries at 0, 0.4 and 1 get the weights 0.2, 0.5 and 0.3.
        const double to =
            index + 1 < entries.size() ? (entries[index].GetPosition() + entries[index + 1].GetPosition()) / 2 : 1;
        mean.Add(entries[index].GetColor(), to - from);
        from = to;
    }
    return mean.Get();
}

/// Of the entries of a map or the elements of a block pattern. A brick's first is only its mortar.
std::optional<RgbftColor> GetMeanColor(const CTreeItem& pattern)
{
    constexpr double kShareOfMortar = 0.1;
    const auto* block = dynamic_cast<const tdBlockPattern*>(&pattern.GetData());
    // With one mortar color and one brick color, the mortar makes up 0.1 / 1.1 of the mean, about
    // 9 percent.
    double weight = block && block->values.blockType == BlockType::Brick ? kShareOfMortar : 1;
    ColorMean mean;
    // Map entries count alike here, whatever their positions. The exchange uses up the starting
    // weight, so that later colors weigh 1.
    for (const TreeItemPtr& child : pattern.GetChildren())
        if (block || child->GetKind() == NodeKind::MapEntry)
            if (const std::optional<RgbftColor> color = GetDisplayColor(*child))
                mean.Add(*color, std::exchange(weight, 1));
    return mean.Get();
}

} // namespace

TreeItemPtr MakePlainMaterial(std::string_view name, const PlainLook& look)
{
    TreeItemPtr material = CTexFabrik::CreateItem(NodeKind::Material, name);
    CTreeItem& texture = AddNew(*material, NodeKind::StandardTexture);
    CTreeItem& pigment = AddNew(texture, NodeKind::Pigment);
    // The casts rely on CreateItem making the node class that belongs to the kind asked for.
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
    // Ends the search, so that no color below a normal or an interior can stand for the whole
    // material.
    if (item.GetKind() == NodeKind::Normal || item.GetKind() == NodeKind::Interior)
        return std::nullopt;
    if (const ColorMap* map = GetItemNode(item).GetColorMap())
        return GetMeanColor(map->entries);
    if (item.HasChildOfKind(NodeKind::MapEntry) || dynamic_cast<const tdBlockPattern*>(&item.GetData()))
        return GetMeanColor(item);

    std::optional<RgbftColor> shown;
    // Outside a layered texture the first child with a color decides. In a layered one the
    // children run from the bottom up, so each further color goes on top of what is gathered.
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
