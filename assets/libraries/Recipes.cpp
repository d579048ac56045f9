/*
 * Turns the recipe words into nodes of the material tree. Most words pass through Node or
 * NodeWith, which ask the factory for a node of a kind, clone the given children below it and
 * write the values into its data. Patterns with maps also get their entries here. Since children
 * are cloned, a part may be used in many places, and later changes to it do not reach the trees
 * that took it. The returned part itself is still open to more children.
 */
#include "Recipes.h"

#include "materials/CTexFabrik.h"
#include "materials/nodes/interior/tdInterior.h"
#include "materials/nodes/modifiers/tdNoiseModifiers.h"
#include "materials/nodes/modifiers/tdTrafo.h"
#include "materials/nodes/modifiers/tdWarp.h"
#include "materials/nodes/patterns/PictureNodes.h"
#include "materials/nodes/patterns/tdBlockPattern.h"
#include "materials/nodes/patterns/tdNoisePattern.h"
#include "materials/nodes/structure/TextNodes.h"
#include "materials/nodes/surface/tdFinish.h"
#include "materials/nodes/surface/tdSolidColor.h"

namespace zelto::recipes {

namespace {

// Appends to the parent it is given and returns that same item, so calls can be nested. Children
// keep their order, which matters for layers and for modifiers. No child may be null.
Part Adopt(Part parent, const Parts& children)
{
    for (const Part& child : children)
        parent->AddChild(child->Clone());
    return parent;
}

Part Node(NodeKind kind, const Parts& children = {})
{
    return Adopt(std::make_shared<CTreeItem>(CTexFabrik::CreateNode(kind)), children);
}

// Class cannot be deduced from the values, so callers name it. It must be the data class that the
// factory makes for this kind: the cast below is unchecked, and a wrong pair would write into an
// object of another type.
template <class Class>
Part NodeWith(NodeKind kind, const decltype(Class::values)& values, const Parts& children = {})
{
    Part item = Node(kind, children);
    static_cast<Class&>(item->GetData()).values = values;
    return item;
}

// Each stop becomes an entry node with clones of its parts as children. Unlike ColorPattern, this
// adds no outer entries at 0 and 1, so two stops give two entries.
Part Map(NodeKind kind, const PatternValues& pattern, const std::vector<PartStop>& stops)
{
    Part item = NodeWith<tdNoisePattern>(kind, pattern);
    for (const PartStop& stop : stops)
        item->AddChild(Adopt(CTexFabrik::CreateMapEntry(stop.at), stop.parts));
    return item;
}

} // namespace

Part Material(std::string_view name, const Parts& parts)
{
    return Adopt(CTexFabrik::CreateItem(NodeKind::Material, name), parts);
}

Part Texture(const Parts& parts)
{
    return Node(NodeKind::StandardTexture, parts);
}

Part Layers(const Parts& textures)
{
    return Node(NodeKind::LayeredTexture, textures);
}

Part Pigment(const Parts& parts)
{
    return Node(NodeKind::Pigment, parts);
}

Part Normal(const Parts& parts)
{
    return Node(NodeKind::Normal, parts);
}

Part Finish(const FinishValues& values)
{
    return NodeWith<tdFinish>(NodeKind::Finish, values);
}

Part Interior(const InteriorValues& values)
{
    return NodeWith<tdInterior>(NodeKind::Interior, values);
}

Part Comment(std::string_view text)
{
    Part item = Node(NodeKind::Comment);
    static_cast<tdComment&>(item->GetData()).text = text;
    return item;
}

Part Color(const RgbftColor& color)
{
    Part item = Node(NodeKind::SolidColor);
    static_cast<tdSolidColor&>(item->GetData()).color = CTexColor(color);
    return item;
}

Part Plain(const RgbftColor& color)
{
    return Pigment({Color(color)});
}

// Needs at least one stop, because the first and last are read unconditionally, and expects them
// in ascending order.
Part ColorPattern(const PatternValues& pattern, const std::vector<ColorStop>& stops)
{
    Part item = NodeWith<tdNoisePattern>(NodeKind::ColormapNoisePattern, pattern);
    std::vector<ColorMapEntry>& entries = GetItemNode(*item).GetColorMap()->entries;
    // Drops whatever entries the new node brings along, which would otherwise mix with the given
    // stops.
    entries.clear();
    // The editor keeps the outer entries at 0 and 1. Beyond the outer stops POV-Ray shows their colors.
    if (stops.front().at > 0)
        entries.emplace_back(stops.front().color, 0);
    // Stops at 0.45 and 1, for example, end up as three entries: the first color at 0 and again at
    // 0.45, then the second at 1.
    for (const ColorStop& stop : stops)
        entries.emplace_back(stop.color, stop.at);
    if (stops.back().at < 1)
        entries.emplace_back(stops.back().color, 1);
    return item;
}

Part PigmentPattern(const PatternValues& pattern, const std::vector<PartStop>& stops)
{
    return Map(NodeKind::PigmentmapNoisePattern, pattern, stops);
}

// The modifiers follow the map entries as children of the pattern node itself, so they act on the
// whole map and not on a single entry.
Part TexturePattern(const PatternValues& pattern, const std::vector<PartStop>& stops, const Parts& modifiers)
{
    return Adopt(Map(NodeKind::TexturemapNoisePattern, pattern, stops), modifiers);
}

Part Blocks(const BlockValues& values, const Parts& elements)
{
    // The first element alone decides between the two node kinds, so the list must not be empty
    // and must not mix colors with pigments.
    const bool ofColors = elements.front()->GetKind() == NodeKind::SolidColor;
    return NodeWith<tdBlockPattern>(ofColors ? NodeKind::BlockPatternSolidColor : NodeKind::BlockPatternPigment, values,
                                    elements);
}

Part Picture(const BitmapValues& values)
{
    return NodeWith<tdImagemap>(NodeKind::Imagemap, values);
}

Part Relief(const PatternValues& pattern)
{
    return NodeWith<tdNoisePattern>(NodeKind::NormalNoisePattern, pattern);
}

Part Roughened(PatternType pattern, double depth, const Vector3& size)
{
    // The scale sits inside the normal, so it sizes the bumps without touching the pigment.
    // Unequal axes stretch them into grooves.
    return Normal({Relief({.type = pattern, .bumpAmount = depth}), Transform({.scale = size})});
}

Part Noise(const NoiseModifierValues& values)
{
    return NodeWith<tdNoiseModifiers>(NodeKind::NoiseModifiers, values);
}

Part Transform(const TrafoValues& values)
{
    return NodeWith<tdTrafo>(NodeKind::Trafo, values);
}

Part Scale(double size)
{
    return Transform({.scale = Vector3(size)});
}

Part Warp(const WarpValues& values)
{
    return NodeWith<tdWarp>(NodeKind::Warp, values);
}

Part Polished(double reflection)
{
    // Reflection rises from a third of the given value, seen head-on, to the full value at a
    // grazing angle: 0.15 gives 0.05 to 0.15.
    return Finish({.ambient = 0.15, .diffuse = 0.72, .specular = 0.55, .roughness = 0.004, .reflectionOn = true,
                   .reflectionMinimum = reflection / 3, .reflectionMaximum = reflection});
}

Part Matte()
{
    return Finish({.ambient = 0.15, .diffuse = 0.75});
}

Part Glowing(std::string_view name, const RgbftColor& color, double brightness)
{
    // With no diffuse part, lamps add nothing, and the surface shows its color times the
    // brightness from every side.
    return Material(name, {Texture({Plain(color), Finish({.ambient = brightness, .diffuse = 0})})});
}

} // namespace zelto::recipes
