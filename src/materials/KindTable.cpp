/*
 * Holds one constant row per node kind, with its texts, its factory function and its defaults, and
 * answers lookups by the number of the kind. The number is the index into the table, so the rows
 * must stand in exactly the order of NodeKind. The assertion behind the table compares only the
 * count: two swapped rows would compile and give both kinds the wrong class or text. A new kind
 * therefore needs its row at the matching place.
 */
#include "materials/KindTable.h"

#include "materials/nodes/interior/tdDensity.h"
#include "materials/nodes/interior/tdHalo.h"
#include "materials/nodes/interior/tdInterior.h"
#include "materials/nodes/interior/tdMedia.h"
#include "materials/nodes/modifiers/tdNoiseModifiers.h"
#include "materials/nodes/modifiers/tdTrafo.h"
#include "materials/nodes/modifiers/tdWarp.h"
#include "materials/nodes/patterns/PictureNodes.h"
#include "materials/nodes/patterns/tdBlockPattern.h"
#include "materials/nodes/patterns/tdMapEntry.h"
#include "materials/nodes/patterns/tdNoisePattern.h"
#include "materials/nodes/patterns/tdPigmentPattern.h"
#include "materials/nodes/structure/TextNodes.h"
#include "materials/nodes/structure/tdLayeredTexture.h"
#include "materials/nodes/structure/tdMaterial.h"
#include "materials/nodes/structure/tdRoot.h"
#include "materials/nodes/structure/tdStandardTexture.h"
#include "materials/nodes/surface/tdFinish.h"
#include "materials/nodes/surface/tdNormal.h"
#include "materials/nodes/surface/tdNormalBumpSize.h"
#include "materials/nodes/surface/tdPigment.h"
#include "materials/nodes/surface/tdSlopemap.h"
#include "materials/nodes/surface/tdSolidColor.h"

namespace zelto {

namespace {

using enum NodeKind;

// Gives all node classes the same function signature, so that a row can hold a plain pointer to
// it. A class that can be constructed from a NodeKind is told its kind; one class may serve
// several rows, as tdSolidColor does, and the argument is what can tell them apart. For other
// classes the argument goes unused, and `if constexpr` keeps the call that would not fit them from
// being compiled.
template <class Node>
std::unique_ptr<CTexData> Make([[maybe_unused]] NodeKind kind)
{
    if constexpr (std::is_constructible_v<Node, NodeKind>)
        return std::make_unique<Node>(kind);
    else
        return std::make_unique<Node>();
}

// Names for the fourth column. Rows are filled by position, so one that gives first children or a
// file kind must state this value too, even when it is false. Rows that end earlier get false, no
// children and file kind 0.
constexpr bool kDeclared = true, kInPlace = false;
// The rows keep spans that only point to these arrays. They must stay at namespace scope, where
// they live as long as the table.
constexpr NodeKind kTexture[] = {StandardTexture};
constexpr NodeKind kPigment[] = {Pigment};
// The repetition is meant: each element stands for one child, so a new item of such a kind starts
// with two map entries.
constexpr NodeKind kEntries[] = {MapEntry, MapEntry};
// The order is that of the children, with the pigment ahead of the entries.
constexpr NodeKind kPigmentAndEntries[] = {Pigment, MapEntry, MapEntry};
// Short names for the last column, the kind of file that ResolveNodeFileName passes to its
// resolver.
constexpr int kPicture = FileKind::ImageMap, kDf3 = FileKind::Density;

/// By the number of the kind.
// clang-format off
constexpr KindRow kKinds[] = {
    {"tdFirst / tdRoot", "", Make<tdRoot>},
    {"tdStandardTexture", "standard texture", Make<tdStandardTexture>, kDeclared},
    {"tdTexturemapNoisePattern", "texturemap pattern ", Make<tdNoisePattern>, kDeclared, kEntries, kDf3},
    {"tdMaterialmap", "material map", Make<tdMaterialmap>, kDeclared, kTexture, kPicture},
    {"tdLayeredTexture", "layered texture", Make<tdLayeredTexture>, kDeclared},
    {"tdBlockPatternTexture", " texture", Make<tdBlockPattern>, kDeclared},
    {"tdPigment", "pigment", Make<tdPigment>, kDeclared},
    {"tdSolidColor", "solid color", Make<tdSolidColor>},
    {"tdBlockPatternSolidColor", " solid colors", Make<tdBlockPattern>},
    {"tdBlockPatternPigment", " pigments", Make<tdBlockPattern>},
    {"tdBlockPatternNormal", " normals", Make<tdBlockPattern>},
    {"tdColormapNoisePattern", "colormap pattern ", Make<tdNoisePattern>, kInPlace, {}, kDf3},
    {"tdPigmentmapNoisePattern", "pigmentmap pattern ", Make<tdNoisePattern>, kInPlace, kEntries, kDf3},
    {"tdNormalmapNoisePattern", "normalmap pattern ", Make<tdNoisePattern>, kInPlace, kEntries, kDf3},
    {"tdNormalNoisePattern", "", Make<tdNoisePattern>, kInPlace, {}, kDf3},
    {"tdImagemap", "imagemap", Make<tdImagemap>, kInPlace, {}, kPicture},
    {"tdBumpmap", "bumpmap", Make<tdBumpmap>, kInPlace, {}, FileKind::BumpMap},
    {"tdNormalBumpSize", "bump size", Make<tdNormalBumpSize>},
    {"tdNormal", "normal", Make<tdNormal>, kDeclared},
    {"tdFinish", "finish", Make<tdFinish>, kDeclared},
    {"tdAmbientColor", "ambient color", Make<tdSolidColor>},
    {"tdReflectionColor", "reflection color", Make<tdSolidColor>},
    {"tdHalo", "halo", Make<tdHalo>},
    {"tdWarp", "warp", Make<tdWarp>},
    {"tdTrafo", "transformation", Make<tdTrafo>},
    {"tdNoiseModifiers", "noise modifiers", Make<tdNoiseModifiers>},
    {"tdBitmapModifiers", "bitmap modifiers", Make<tdBitmapModifiers>},
    {"tdQuickColor", "quick color", Make<tdSolidColor>},
    {"tdMapEntry", "map entry", Make<tdMapEntry>},
    {"tdSlopemap", "slopemap", Make<tdSlopemap>, kDeclared},
    {"tdComment", "comment", Make<tdComment>},
    {"tdThumbnail", "thumbnail", Make<tdThumbnail>},
    {"tdVextralDef", "Vextral Definition", Make<tdVextralDef>},
    {"tdMaterial", "", Make<tdMaterial>},
    {"tdInterior", "interior", Make<tdInterior>, kDeclared},
    {"tdMedia", "media", Make<tdMedia>, kDeclared},
    {"tdDensity", "density", Make<tdDensity>, kDeclared},
    {"tdDensityNoisePattern", "", Make<tdNoisePattern>, kInPlace, {}, kDf3},
    {"tdBlockPatternDensity", " densities", Make<tdBlockPattern>},
    {"tdDensitymapNoisePattern", "densitymap pattern ", Make<tdNoisePattern>, kInPlace, kEntries, kDf3},
    {"tdAbsorptionColor", "absorption color", Make<tdSolidColor>},
    {"tdEmissionColor", "emission color", Make<tdSolidColor>},
    {"tdScatteringColor", "scattering color", Make<tdSolidColor>},
    {"tdDirectCode", "DirectCode", Make<tdDirectCode>},
    {"tdColormapImagePattern", "colormap imagepattern", Make<tdImagePattern>, kInPlace, {}, kPicture},
    {"tdPigmentmapImagePattern", "pigmentmap imagepattern", Make<tdImagePattern>, kInPlace, kEntries, kPicture},
    {"tdNormalmapImagePattern", "normalmap imagepattern", Make<tdImagePattern>, kInPlace, kEntries, kPicture},
    {"tdTexturemapImagePattern", "texturemap imagepattern", Make<tdImagePattern>, kDeclared, kEntries, kPicture},
    {"tdColormapPigmentPattern", "colormap pigmentpattern", Make<tdPigmentPattern>, kInPlace, kPigment},
    {"tdPigmentmapPigmentPattern", "pigmentmap pigmentpattern", Make<tdPigmentPattern>, kInPlace, kPigmentAndEntries},
    {"tdNormalmapPigmentPattern", "normalmap pigmentpattern", Make<tdPigmentPattern>, kInPlace, kPigmentAndEntries},
    {"tdTexturemapPigmentPattern", "texturemap pigmentpattern", Make<tdPigmentPattern>, kDeclared, kPigmentAndEntries},
    {"tdFadeColor", "fade color", Make<tdSolidColor>},
};
// clang-format on
static_assert(std::size(kKinds) == kNodeKindCount);

} // namespace

// The cast to an unsigned type turns a negative number into a huge one, so a single comparison
// rejects numbers on both sides of the table. Number 3, for example, gives the row of
// tdMaterialmap, with one standard texture as first child and an image as its file. The pointer
// leads into constant data and stays good for the whole run.
const KindRow* FindKindRow(NodeKind kind)
{
    return size_t(kind) < std::size(kKinds) ? &kKinds[size_t(kind)] : nullptr;
}

// An unknown kind gives an empty text, so callers need no check of their own. The view points to a
// literal in the table and does not expire.
std::string_view GetKindName(NodeKind kind)
{
    const KindRow* row = FindKindRow(kind);
    return row ? row->name : std::string_view();
}

} // namespace zelto
