// A mountain lake at sunrise. The water lies at z = 0.

#include "gallery/Maps.h"
#include "gallery/Scenes.h"
#include "gallery/Stage.h"

namespace zelto::gallery {
namespace {

using namespace recipes;

// Half the side of the square of land, and the whole vertical range of its height field. A map
// height h lands at z = (h - kLakeHeight) * kHeight, so 0.06 lies at 0 and the highest possible
// peak, 1, at 49.8.
constexpr double kHalfWidth = 100, kHeight = 53;

Part Ground(const RgbftColor& dark, const RgbftColor& light, double size, double roughness)
{
    return Texture({Pigment({ColorPattern({.type = Granite}, {{0.1, light}, {0.7, dark}}), Scale(size)}),
                    Roughened(Granite, roughness, Vector3(size)), Finish({.ambient = 0.1, .diffuse = 0.8})});
}

/// Forest, rock and snow by height; where it is steep, rock shows through. It fits a height field, from -1 to 1.
Part MountainMaterial()
{
    const Part forest = Ground({0.04, 0.1, 0.06}, {0.2, 0.28, 0.1}, 0.03, 0.8);
    const Part rock = Ground({0.2, 0.18, 0.18}, {0.52, 0.45, 0.4}, 0.07, 0.7);
    const Part snow = Texture({Plain({0.97, 0.97, 1}), Finish({.ambient = 0.2, .diffuse = 0.85})});
    // Slope values below from show bare rock and those above from + 0.03 the full cover, with a
    // blend between. A larger from therefore keeps the cover on flatter ground only.
    const auto whereFlat = [&](const Part& cover, double from) {
        return TexturePattern({.type = Slope}, {{from, {rock}}, {from + 0.03, {cover}}}, {});
    };
    // The transform stretches the gradient from 0 to 1 over heights from -1.1 to 1.1, which keeps
    // the field's own -1 to 1 clear of both ends. Forest begins to give way at 0.2, which is -0.66
    // in the field or 5.8 units above the lake.
    return Material("Mountains",
                    {TexturePattern({.type = Gradient},
                                    {{0.2, {whereFlat(forest, 0.62)}}, {0.28, {rock}}, {0.4, {whereFlat(snow, 0.74)}},
                                     {0.8, {whereFlat(snow, 0.64)}}},
                                    {Transform({.scale = {1, 1, 2.2}, .translate = {0, 0, -1.1}})})});
}

Part MorningSky()
{
    // Full ambient and no diffuse light: the sky shows its own colors wherever the sun stands.
    const auto shining = [](const Parts& pigment) {
        return Texture({Pigment(pigment), Finish({.ambient = 1, .diffuse = 0})});
    };
    // The horizon falls at 0.5 of the gradient, so the list starts there. The stop at 0.6 is
    // reached at 0.6 * 2.02 - 1.01 = 0.2 of the dome's radius.
    const Part air = shining({ColorPattern({.type = Gradient}, {{0.5, {1, 0.8, 0.55}}, {0.545, {0.98, 0.76, 0.62}},
                                                                {0.6, {0.56, 0.64, 0.8}}, {0.68, {0.24, 0.42, 0.7}},
                                                                {1, {0.1, 0.22, 0.5}}}),
                              Transform({.scale = Vector3(2.02), .translate = {0, 0, -1.01}})});
    // The fifth number of a color lets the air behind show through: clear up to 0.52, nearly
    // covered at 0.72, opaque at 1. The small z scale flattens the clouds into bands.
    const Part clouds =
        shining({ColorPattern({.type = Bozo},
                              {{0.52, {1, 0.8, 0.7, 0, 1}}, {0.72, {1, 0.8, 0.66, 0, 0.2}}, {1, {0.62, 0.5, 0.58}}}),
                 Noise({.turbulence = 0.7, .octaves = 7, .omega = 0.6, .lambda = 2.3}),
                 Transform({.scale = {0.3, 0.3, 0.045}, .rotate = {0, 5, 0}})});
    return Material("Morning Sky", {Layers({air, clouds})});
}

Parts LandscapeMaterials()
{
    return {
        MountainMaterial(),
        MorningSky(),
        Material("Lake", {Texture({Plain({0.03, 0.13, 0.17}), Roughened(Bumps, 0.008, {1.2, 0.3, 1}),
                                   Finish({.diffuse = 0.5, .reflectionOn = true, .reflectionMinimum = 0.2,
                                           .reflectionMaximum = 0.9, .reflectionFalloff = 2})})}),
        Material("Needles", {Texture({Plain({0.13, 0.24, 0.1}), Matte()})}),
        Material("Sailcloth", {Texture({Plain({0.8, 0.27, 0.17}), Finish({.ambient = 0.25, .diffuse = 0.65})})}),
    };
}

/// One unit high: a spiral of drooping branches, each of two triangles.
MeshData FirTree()
{
    constexpr int kBranches = 70;
    MeshData tree;
    for (int branch = 0; branch < kBranches; ++branch) {
        // Steps of 137.5 degrees would repeat a direction only after 144 branches, so none of the
        // 70 hangs exactly above another.
        const double z = 0.2 + 0.8 * branch / (kBranches - 1), angle = 137.5 * branch;
        // From about 0.23 at the lowest branch to 0.02 at the tip, each varied by a factor from
        // 0.7 to 1.3.
        const double reach = (0.02 + 0.26 * (1 - z)) * (0.7 + 0.6 * Scatter(branch, 0));
        const int first = static_cast<int>(tree.vertices.size());
        // The root on the trunk, one flank, the tip, the other flank. All but the root hang lower,
        // the flanks lowest, so that the branch droops and folds along its middle. The lowest
        // point of the tree is at 0.2 - 0.16 = 0.04.
        tree.vertices.insert(tree.vertices.end(), {{0, 0, z},
                                                   OnCircle(reach * 0.5, angle + 40, z - 0.16),
                                                   OnCircle(reach, angle, z - 0.13),
                                                   OnCircle(reach * 0.5, angle - 40, z - 0.16)});
        // Both triangles share the ridge from root to tip.
        tree.AddFace(first, first + 1, first + 2);
        tree.AddFace(first, first + 2, first + 3);
    }
    tree.BuildEdges();
    tree.ComputeNormals();
    return tree;
}

/// On the island and the near shore.
void AddTrees(Stage& stage)
{
    auto& forest = stage.Add<Group>("Forest");
    forest.AddLayer(stage.AddLayer("Forest", 0x4f8a48));
    // Only the first fir holds a mesh; the others refer to it, which keeps the scene file small.
    Mesh* original = nullptr;
    for (int seed = 0; seed < 1500; ++seed) {
        // This patch takes in the last two entries of kMassifs. Moving those means moving this
        // too.
        const double x = -0.34 + 0.54 * Scatter(seed, 1), y = -0.62 + 0.2 * Scatter(seed, 2);
        // The same mapping as the placement of the height field in BuildLandscape. If one changes
        // alone, the trees float or sink.
        const double z = (MountainHeight(x, y) - kLakeHeight) * kHeight;
        // Drops the tries that fall in the water or right at its edge, so fewer than 1500 trees
        // may result.
        if (z < 0.12)
            continue;
        // Sunk by 0.1 so that the lowest branches meet sloping ground.
        const Placement placement{.at = {x * kHalfWidth, y * kHalfWidth, z - 0.1},
                                  .scale = Vector3(1.3 + 1.7 * Scatter(seed, 3)),
                                  .rotate = {0, 0, 360 * Scatter(seed, 4)}};
        if (original) {
            stage.AddReference(forest, *original, placement);
        } else {
            original = &stage.Add<Mesh>(forest, "Fir1", placement, "Needles");
            original->SetControlMesh(FirTree());
        }
    }
}

void AddBoat(Stage& stage)
{
    // The group's origin lies on the water, so heights within the boat count from the waterline
    // and are halved by the scale.
    auto& boat = stage.Add<Group>("Boat", {.at = {-2.9, -81, 0}, .scale = Vector3(0.5), .rotate = {3, 0, -25}});
    CSG& hull = stage.AddDifference(boat, "Hull");
    // Not among LandscapeMaterials; Stage takes it from a shipped library.
    stage.Paint(hull, "Mahogany");
    // The body has to be the first member, as the later ones are cut from it and HideCutters skips
    // only the first.
    stage.Add<Sphere>(hull, "Planks", {.at = {0, 0, 0.2}, .scale = {1, 0.3, 0.32}});
    // Reaches down to 1.18 - 1 = 0.18 and takes off all of the ellipsoid above that, leaving a
    // hull from -0.12 to 0.18.
    stage.Add<Cube>(hull, "Deck", {.at = {0, 0, 1.18}, .scale = {2, 1, 1}});
    stage.HideCutters(hull);
    stage.Add<Cylinder>(boat, "Mast", {.at = {0.15, 0, 0}, .scale = {0.02, 0.02, 2.6}}, "Mahogany");
    const auto addSail = [&](std::string_view name, const std::vector<SectionNode>& corners) {
        // The turn stands the section upright, so the second number of a corner is its height: the
        // mainsail ends at 2.55, just below the mast top at 2.6.
        auto& sail = stage.Add<TranslationalSweep>(boat, name, {.rotate = {-90, 0, 0}}, "Sailcloth");
        SetSection(sail, SplineType::Glyph, corners);
        sail.SetTopZ(0.01);
    };
    // The closing edge, from the last corner back to the first, is the one that this Pull bends;
    // in the jib it bends the edge between the second corner and the top.
    addSail("Mainsail", {{-0.9, 0.38}, {0.11, 0.33}, {0.11, 2.55}, Pull{-0.6, 1.6}});
    addSail("Jib", {{0.22, 0.35}, {0.98, 0.26}, Pull{0.7, 1.2}, {0.2, 2.2}});
}

void AddMist(Stage& stage)
{
    Fog mist;
    mist.type = FogType::Ground;
    mist.distance = 110;
    mist.color = {0.92, 0.82, 0.78};
    mist.fogOffset = 0.2;
    mist.fogAlt = 1.2;
    mist.turbulence = {0.05, 0.05, 0.3};
    mist.turbDepth = 0.5;

    Fog haze;
    haze.type = FogType::Ground;
    haze.distance = 600;
    haze.color = {0.55, 0.62, 0.8};
    haze.fogAlt = 22;
    // Replaces the whole list. WriteScene hands the settings to the document after the builder
    // returns.
    stage.settings.fogs = {haze, mist};
}

} // namespace

void BuildLandscape(Stage& stage)
{
    // Comes first, because adding an object looks its material up by name at once.
    stage.Define(LandscapeMaterials());
    stage.AddCamera({0, -98, 2.4}, {0.5, -50, 5}, 50).SetWireframeSize(5);
    stage.Add<Light>("Sun", {.at = {560, -130, 150}}).SetColor({1, 0.68, 0.42, 2});
    stage.AddFillLight("Skylight", {-200, -200, 500}, {0.45, 0.6, 1, 0.42});
    // The radius must exceed the distance of the sun, about 594, or the dome would stand between
    // it and the land.
    stage.AddDome("Sky", 700, "Morning Sky");
    AddMist(stage);

    auto& mountains = stage.Add<HeightField>(
        "Mountains", {.at = {0, 0, (0.5 - kLakeHeight) * kHeight}, .scale = {kHalfWidth, kHalfWidth, kHeight / 2}},
        "Mountains");
    // The name has no folder, so the image is expected where make_maps wrote it. It must be set
    // before LoadImage.
    mountains.SetImageFile(kMountainsFile);
    mountains.SetStep(12);
    mountains.SetSmooth(true);
    mountains.LoadImage();
    mountains.SetOwnColor(0xb4b0a4);

    auto& lake = stage.Add<Plane>("Lake", {.scale = Vector3(kHalfWidth)}, "Lake");
    // Undoes the plane's scale for the texture, which keeps the ripples at their size in scene
    // units instead of a hundred times larger.
    lake.GetTextureLink()->SetScale(Vector3(1 / kHalfWidth));
    lake.SetOwnColor(0x4a7fae);
    AddTrees(stage);
    AddBoat(stage);
    stage.shownLow = {-105, -105, -10};
    stage.shownHigh = {105, 105, 50};
}

} // namespace zelto::gallery
