#include "shell/help/HelpTopics.h"

#include <algorithm>

namespace zelto {
namespace {

using enum HelpTopic;

constexpr HelpPlace kPlaces[] = {
    {Contents, "index.html", ""},
    {Panes, "index.html", "panes"},
    {RenderOptions, "index.html", "rendering"},

    // The tool panel
    {Create, "objects.html", "create"},
    {Transformation, "objects.html", "transformation"},
    {Attributes, "objects.html", "attributes"},
    {ColorPicker, "objects.html", "colors"},
    {Cylinder, "objects.html", "cylinder"},
    {Cone, "objects.html", "cone"},
    {Disc, "objects.html", "disc"},
    {Torus, "objects.html", "torus"},
    {Superquadric, "objects.html", "superquadric"},
    {HeightField, "objects.html", "heightfield"},
    {Blob, "objects.html", "blob"},
    {Light, "objects.html", "light"},
    {SpotLight, "objects.html", "spotlight"},
    {AreaLight, "objects.html", "arealight"},
    {Camera, "objects.html", "camera"},

    // Scene structure
    {Select, "structure.html", "select"},
    {SelectParent, "structure.html", "select"},
    {Group, "structure.html", "groups"},
    {Csg, "structure.html", "csg"},
    {Duplicate, "structure.html", "duplicate"},
    {Browser, "browser.html", ""},

    // Sweeps, patches and text
    {RotationalSweep, "curves.html", "rotational"},
    {TranslationalSweep, "curves.html", "translational"},
    {TaperingSweep, "curves.html", "tapering"},
    {BezierPatch, "curves.html", "patch"},
    {Text, "curves.html", "text"},

    // Meshes
    {TriangleMesh, "meshes.html", "raw"},
    {Mesh, "meshes.html", "mesh"},
    {MeshEditing, "mesh-editing.html", ""},
    {MeshUV, "mesh-editing.html", "uv"},
    {UserDefined, "user-objects.html", "detail"},

    // Materials
    {Materials, "material-parts.html", "parts"},

    // The materials editor
    {MaterialEditor, "materials.html", "editor"},
    {LibraryManager, "materials.html", "manager"},

    // Settings
    {GlobalSettings, "scene-settings.html", "global"},
    {Fog, "scene-settings.html", "fog"},
    {Media, "scene-settings.html", "media"},
    {Background, "scene-settings.html", "background"},
    {Radiosity, "scene-settings.html", "radiosity"},
    {Photons, "scene-settings.html", "photons"},
    {Includes, "scene-settings.html", "includes"},
    {GeneralOptions, "configuration.html", "general"},
    {CompatibilityOptions, "configuration.html", "compatibility"},
    {Snap, "configuration.html", "snap"},
    {AdvancedOptions, "configuration.html", "advanced"},
    {SearchPaths, "configuration.html", "search-paths"},
    {InterfaceOptions, "configuration.html", "interface"},
    {PaneSettings, "configuration.html", "pane-settings"},
    {Backdrop, "configuration.html", "backdrop"},

    // Plugins
    {Plugins, "plugins.html", "objects"},
};

} // namespace

std::span<const HelpPlace> HelpPlaces()
{
    return kPlaces;
}

const HelpPlace& HelpPlaceOf(HelpTopic topic)
{
    const auto place = std::ranges::find(kPlaces, topic, &HelpPlace::topic);
    return place != std::end(kPlaces) ? *place : kPlaces[0];
}

} // namespace zelto
