/*
 * Turns an item into a symbol number and a number into an icon, both from the same tables.
 * `GetItemImage` goes by the item's parent count, then its pattern type, then its kind;
 * `GetImageIcon` searches the tables for the number and builds the icon from the names found
 * there. No number of a kind occurs among the patterns, so searching one table after the other
 * cannot mix them up.
 */
#include "TextureEd/viewers/ItemLooks.h"
#include "TextureEd/viewers/PaintedIcon.h"
#include "controls/Icons.h"
#include "materials/nodes/patterns/tdBlockPattern.h"
#include "materials/nodes/patterns/tdNoisePattern.h"

#include <array>

namespace zelto {

namespace {

using enum NodeKind;

constexpr int kOtherImage = 2;
constexpr int kSharedImage = 21;

struct KindImage {
    NodeKind kind;
    int image;
    const char* icon;
};

// clang-format off
constexpr KindImage kKindImages[] = {
    {None, kSharedImage, "reference"},
    {Root, kOtherImage, "node-other"},
    {StandardTexture, 57, "texture"},
    {Materialmap, 60, "node-material-map"},
    {LayeredTexture, 59, "layers"},
    {Pigment, 3, "pigment"},
    {SolidColor, 4, "color"},
    {QuickColor, 4, "color"},
    {Imagemap, 6, "node-image-map"},
    {Bumpmap, 22, "node-bump-map"},
    {NormalBumpSize, 81, "node-bump-size"},
    {Normal, 5, "node-normal"},
    {Finish, 1, "finish"},
    {AmbientColor, 53, "color-ambient"},
    {ReflectionColor, 54, "color-reflection"},
    {Halo, 23, "point-light"},
    {Warp, 55, "node-warp"},
    {Trafo, 7, "translate"},
    {NoiseModifiers, 9, "node-noise"},
    {MapEntry, 8, "node-map-entry"},
    {Slopemap, 82, "node-slope-map"},
    {Comment, 27, "node-comment"},
    {Material, 84, "material"},
    {Interior, 85, "interior"},
    {Media, 86, "node-media"},
    {Density, 90, "node-density"},
    {AbsorptionColor, 87, "color-absorption"},
    {EmissionColor, 88, "color-emission"},
    {ScatteringColor, 89, "color-scattering"},
    {DirectCode, 83, "node-code"},
};
// clang-format on

enum Frame { TextureFrame, PigmentFrame, NormalFrame };
// Indexed by `Frame`, like `PatternImage::images`, so the three orders must agree.
constexpr const char* kFrameIcons[] = {"node-frame-texture", "node-frame-pigment", "node-frame-normal"};

/// A drawing, and its number on each frame.
struct PatternImage {
    // In the order of `Frame`: marble's {68, 20, 42} is 68 for a texture, 20 for a pigment and 42
    // for a normal.
    std::array<int, 3> images;
    const char* drawing;
};

// clang-format off
/// By `BlockType`.
constexpr PatternImage kBlockImages[] = {{{61, 12, 24}, "checker"}, {{62, 11, 25}, "hexagon"}, {{63, 13, 26}, "brick"}};
/// By `PatternType`.
constexpr PatternImage kPatternImages[] = {
    {{68, 20, 42}, "marble"},   {{67, 19, 41}, "bozo"},     {{69, 28, 43}, "crackle"},     {{66, 16, 40}, "gradient"},
    {{74, 33, 48}, "granite"},  {{67, 19, 41}, "bozo"},     {{64, 14, 38}, "fractal"},     {{68, 20, 42}, "marble"},
    {{73, 32, 47}, "onion"},    {{65, 15, 39}, "radial"},   {{70, 29, 44}, "spiral"},      {{70, 29, 44}, "spiral"},
    {{71, 30, 45}, "bumps"},    {{79, 17, 80}, "wood"},     {{71, 30, 45}, "bumps"},       {{72, 31, 46}, "ripples"},
    {{76, 35, 50}, "dents"},    {{72, 31, 46}, "ripples"},  {{77, 36, 51}, "wrinkles"},    {{75, 34, 49}, "quilted"},
    {{78, 37, 52}, "average"},  {{96, 91, 96}, "boxed"},    {{99, 94, 99}, "cylindrical"}, {{97, 92, 97}, "planar"},
    {{98, 93, 98}, "spherical"}, {{100, 95, 100}, "density-file"},
};
// clang-format on

Frame FrameOf(NodeKind pattern)
{
    // Kinds not named here count as normals, so a new pattern kind for textures or pigments needs
    // its own case.
    switch (pattern) {
    case TexturemapNoisePattern:
    case BlockPatternTexture:
    case BlockPatternDensity: return TextureFrame;
    case ColormapNoisePattern:
    case PigmentmapNoisePattern:
    case BlockPatternSolidColor:
    case BlockPatternPigment: return PigmentFrame;
    default: return NormalFrame;
    }
}

/// The icons of those names, each over the one before.
QIcon MakeLayeredIcon(std::vector<std::string> names)
{
    // The names move into the painter because it runs later, when the icon is drawn; only then are
    // the icons looked up by name.
    return MakePaintedIcon([names = std::move(names)](QPainter& painter, const QRect& place, QIcon::Mode mode) {
        for (const std::string& name : names)
            Icon(name).paint(&painter, place, Qt::AlignCenter, mode);
    });
}

} // namespace

int GetItemImage(const CTreeItem& item)
{
    const auto byType = [&](std::span<const PatternImage> rows, auto type) {
        // The type is the row number, so the tables must keep the order of their enums. A type
        // beyond the table, or a negative one, which `size_t` makes huge, gets `kOtherImage`.
        return size_t(type) < rows.size() ? rows[size_t(type)].images[FrameOf(item.GetKind())] : kOtherImage;
    };
    // Comes first, so a checker with two parents gives 21 and not 61, 12 or 24.
    if (item.GetParentCount() > 1)
        return kSharedImage;
    if (const auto* block = dynamic_cast<const tdBlockPattern*>(&item.GetData()))
        return byType(kBlockImages, block->values.blockType);
    if (const auto* pattern = dynamic_cast<const tdNoisePattern*>(&item.GetData()))
        return byType(kPatternImages, pattern->values.type);
    const auto row = std::ranges::find(kKindImages, item.GetKind(), &KindImage::kind);
    return row == std::end(kKindImages) ? kOtherImage : row->image;
}

QIcon GetImageIcon(int image)
{
    if (const auto row = std::ranges::find(kKindImages, image, &KindImage::image); row != std::end(kKindImages))
        return MakeLayeredIcon({row->icon});
    // Number 12 is found in checker's second place and gives the pigment frame with
    // "pattern-checker" over it. Where a number stands twice, the first match wins: 96 is boxed
    // both for textures and for normals, and comes back with the texture frame.
    for (const std::span<const PatternImage> rows : {std::span<const PatternImage>(kBlockImages), {kPatternImages}})
        for (const PatternImage& row : rows)
            for (const Frame frame : {TextureFrame, PigmentFrame, NormalFrame})
                if (row.images[frame] == image)
                    return MakeLayeredIcon({kFrameIcons[frame], std::string("pattern-") + row.drawing});
    // A number in none of the tables gives a null icon.
    return {};
}

} // namespace zelto
