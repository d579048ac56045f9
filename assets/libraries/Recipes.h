#pragma once

// The words in which the libraries are described. Each makes one node, with the parts that are given as its children.
// Colors are meant for the gamma of a new scene, and sizes for an object of 1 to 2 units with z up.

#include "imaging/color/ColorSpaces.h"
#include "materials/nodes/NodeValues.h"
#include "materials/tree/CTreeItem.h"

#include <string_view>

namespace zelto::recipes {

using Part = TreeItemPtr;
using Parts = std::vector<Part>;
using enum PatternType;

struct ColorStop {
    double at;
    RgbftColor color;
};

struct PartStop {
    double at;
    Parts parts;
};

Part Material(std::string_view name, const Parts& parts);
Part Texture(const Parts& parts);
/// The lowest first.
Part Layers(const Parts& textures);
Part Pigment(const Parts& parts);
Part Normal(const Parts& parts);
Part Finish(const FinishValues& values);
Part Interior(const InteriorValues& values);
Part Comment(std::string_view text);

Part Color(const RgbftColor& color);
/// A pigment of one color.
Part Plain(const RgbftColor& color);
Part ColorPattern(const PatternValues& pattern, const std::vector<ColorStop>& stops);
Part PigmentPattern(const PatternValues& pattern, const std::vector<PartStop>& stops);
/// Takes the place of a texture.
Part TexturePattern(const PatternValues& pattern, const std::vector<PartStop>& stops, const Parts& modifiers);
/// Of colors or of pigments; a brick pattern has its mortar first, and its courses along y.
Part Blocks(const BlockValues& values, const Parts& elements);
Part Picture(const BitmapValues& values);
/// The pattern of a normal.
Part Relief(const PatternValues& pattern);
/// A whole normal of one pattern.
Part Roughened(PatternType pattern, double depth, const Vector3& size);

Part Noise(const NoiseModifierValues& values);
Part Transform(const TrafoValues& values);
Part Scale(double size);
Part Warp(const WarpValues& values);

/// A finish under clear varnish or polish.
Part Polished(double reflection);
Part Matte();
/// A material that needs no light; above 1 it still shows bright where it is only faintly mirrored.
Part Glowing(std::string_view name, const RgbftColor& color, double brightness);

Parts Woods();
Parts Stones();
Parts Metals();
Parts Glass();
Parts Skies();
Parts Everyday();
Parts NewMaterials();

} // namespace zelto::recipes
