/*
 * Builds the Add menu of the texture editor from two fixed tables and the state of the node. The
 * first table decides which kinds are offered for a node and in what order, the second gives their
 * texts, and the node itself tells which of them it can take now. An offered kind that the node
 * cannot take is still listed, but disabled; a kind that it could take but that the table does not
 * offer is left out. BuildAddMenu brings the three together and is the only way in from outside.
 */
#include "TextureEd/AddMenu.h"

#include "materials/nodes/CTexData.h"

#include <QCoreApplication>

#include <algorithm>

namespace zelto {

namespace {

using enum NodeKind;

// One row of the menu table. A row is found by the kind of the node, except for map entries, whose
// menu depends on the map they belong to: an entry of a normal map gets the same row as a Normal.
// Entries of the color maps are in no row and so have no menu.
struct Popup {
    // Kinds of node that get this menu. Empty in the row that serves only the entries of texture
    // maps. No kind may stand in two rows, or the later one would never be reached.
    std::vector<NodeKind> selected;
    /// Whose map entries get it as well.
    std::vector<NodeKind> maps;
    // In the order of the menu. Each kind listed here also needs a line in kTexts, because TextOf
    // does not expect to miss.
    std::vector<NodeKind> offered;
};

// clang-format off
const Popup kPopups[] = {
    {{Material}, {},
     {StandardTexture, TexturemapNoisePattern, Materialmap, LayeredTexture, BlockPatternTexture, Interior, Trafo,
      DirectCode, TexturemapPigmentPattern, TexturemapImagePattern}},
    {{StandardTexture}, {}, {Pigment, Normal, Finish, Trafo, Comment}},
    {{TexturemapNoisePattern, TexturemapImagePattern}, {}, {MapEntry, NoiseModifiers, Trafo, Warp, Comment}},
    {{TexturemapPigmentPattern}, {}, {Pigment, MapEntry, NoiseModifiers, Trafo, Warp, Comment}},
    {{}, {TexturemapNoisePattern, TexturemapImagePattern, TexturemapPigmentPattern},
     {StandardTexture, TexturemapNoisePattern, Materialmap, LayeredTexture, BlockPatternTexture,
      TexturemapPigmentPattern, TexturemapImagePattern}},
    {{Materialmap}, {},
     {StandardTexture, TexturemapNoisePattern, Materialmap, LayeredTexture, BlockPatternTexture,
      TexturemapImagePattern, TexturemapPigmentPattern, Trafo, Comment}},
    {{LayeredTexture}, {}, {StandardTexture, Comment}},
    {{BlockPatternTexture}, {},
     {StandardTexture, TexturemapNoisePattern, Materialmap, LayeredTexture, BlockPatternTexture, NoiseModifiers,
      Trafo, Warp, Comment}},

    {{Pigment}, {PigmentmapNoisePattern, PigmentmapImagePattern, PigmentmapPigmentPattern},
     {SolidColor, BlockPatternSolidColor, BlockPatternPigment, ColormapNoisePattern, PigmentmapNoisePattern, Imagemap,
      QuickColor, NoiseModifiers, Trafo, Warp, PigmentmapPigmentPattern, ColormapPigmentPattern,
      PigmentmapImagePattern, ColormapImagePattern}},
    {{BlockPatternSolidColor}, {}, {SolidColor}},
    {{BlockPatternPigment, ColormapPigmentPattern}, {}, {Pigment}},
    {{ColormapNoisePattern, PigmentmapNoisePattern, DensitymapNoisePattern, PigmentmapImagePattern}, {}, {MapEntry}},
    {{PigmentmapPigmentPattern, NormalmapPigmentPattern}, {}, {Pigment, MapEntry}},

    {{Normal}, {NormalmapNoisePattern, NormalmapImagePattern, NormalmapPigmentPattern},
     {NormalNoisePattern, BlockPatternNormal, NormalmapNoisePattern, NormalmapPigmentPattern, NormalmapImagePattern,
      Bumpmap, NormalBumpSize, NoiseModifiers, Trafo, Warp}},
    {{BlockPatternNormal}, {}, {Normal}},
    {{NormalmapNoisePattern, NormalmapImagePattern}, {}, {MapEntry, Slopemap}},
    {{NormalNoisePattern}, {}, {Slopemap}},
    {{Finish}, {}, {AmbientColor, ReflectionColor}},

    {{Interior}, {}, {Media, FadeColor}},
    {{Media}, {}, {AbsorptionColor, EmissionColor, ScatteringColor, Density}},
    {{Density}, {DensitymapNoisePattern},
     {DensityNoisePattern, BlockPatternDensity, ColormapNoisePattern, DensitymapNoisePattern, NoiseModifiers, Trafo,
      Warp}},
    {{BlockPatternDensity}, {}, {Density}},
};
// clang-format on

constexpr std::pair<NodeKind, const char*> kTexts[] = {
    {StandardTexture, "standard texture"},
    {TexturemapNoisePattern, "texture map"},
    {Materialmap, "material map"},
    {LayeredTexture, "layered texture"},
    {BlockPatternTexture, "block pattern texture"},
    {Pigment, "&pigment"},
    {SolidColor, "solid color"},
    {BlockPatternSolidColor, "block pattern with solid colors"},
    {BlockPatternPigment, "block pattern with pigments"},
    {BlockPatternNormal, "block pattern with normals"},
    {ColormapNoisePattern, "colormap noise pattern"},
    {PigmentmapNoisePattern, "pigmentmap noise pattern"},
    {NormalmapNoisePattern, "normalmap noise pattern"},
    {NormalNoisePattern, "normal noise pattern"},
    {Imagemap, "image map"},
    {Bumpmap, "bump map"},
    {NormalBumpSize, "bump size"},
    {Normal, "&normal"},
    {Finish, "&finish"},
    {AmbientColor, "ambient color"},
    {ReflectionColor, "reflection color"},
    {Warp, "&warp"},
    {Trafo, "&transformation"},
    {NoiseModifiers, "&noise modifiers"},
    {QuickColor, "&quick color"},
    {MapEntry, "map entry"},
    {Slopemap, "&slopemap"},
    {Comment, "&comment"},
    {Interior, "interior"},
    {Media, "media"},
    {Density, "density"},
    {DensityNoisePattern, "density noise pattern"},
    {BlockPatternDensity, "block pattern with densities"},
    {DensitymapNoisePattern, "densitymap noise pattern"},
    {AbsorptionColor, "absorption color"},
    {EmissionColor, "emission color"},
    {ScatteringColor, "scattering color"},
    {DirectCode, "direct code"},
    {ColormapImagePattern, "colormap image pattern"},
    {PigmentmapImagePattern, "pigmentmap image pattern"},
    {NormalmapImagePattern, "normalmap image pattern"},
    {TexturemapImagePattern, "texturemap image pattern"},
    {ColormapPigmentPattern, "colormap pigment pattern"},
    {PigmentmapPigmentPattern, "pigmentmap pigment pattern"},
    {NormalmapPigmentPattern, "normalmap pigment pattern"},
    {TexturemapPigmentPattern, "texturemap pigment pattern"},
    {FadeColor, "fade color"},
};

// Requires a kind that has a line in kTexts: the result of the search is used without comparing it
// with the end. An ampersand in a text marks the letter that Qt underlines as the shortcut in a
// menu.
QString TextOf(NodeKind kind)
{
    // Translated at each call rather than once in the table, so the text follows the translators
    // installed at that moment.
    return QCoreApplication::translate(
        "AddMenu", std::ranges::find(kTexts, kind, &std::pair<NodeKind, const char*>::first)->second);
}

} // namespace

std::vector<AddMenuEntry> BuildAddMenu(const CTexData& node, NodeKind parentKind)
{
    // Collected once, before the loop, and used twice: an empty list suppresses the menu, and a
    // filled one decides which entries are enabled.
    const std::vector<NodeKind> allowed = node.CollectChildKinds(parentKind);
    const auto popup = std::ranges::find_if(kPopups, [&](const Popup& row) {
        // The kind of a map entry says nothing about its content, so the parent is looked up
        // instead, and in the other list. An entry below PigmentmapNoisePattern finds the Pigment
        // row, while the PigmentmapNoisePattern node itself finds the row that offers MapEntry.
        return node.GetKind() == MapEntry ? IsAmong(parentKind, row.maps) : IsAmong(node.GetKind(), row.selected);
    });
    std::vector<AddMenuEntry> entries;
    // Without a row or without room the result stays empty, so there is no menu with nothing but
    // disabled entries. If a Finish had room for a reflection color only, both of its colors would
    // be listed and the ambient color disabled.
    if (popup != std::end(kPopups) && !allowed.empty())
        for (const NodeKind kind : popup->offered)
            entries.push_back({kind, TextOf(kind), IsAmong(kind, allowed)});
    return entries;
}

} // namespace zelto
