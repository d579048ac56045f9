/*
 * Maps help topics to a page and a section in it through one constant table. HelpPlaceOf searches
 * the table from the top and HelpPlaces hands out the whole of it. Both give access to the table
 * itself and not to a copy, so their results stay valid as long as the program runs.
 */
#include "shell/help/HelpTopics.h"

#include <algorithm>

namespace zelto {
namespace {

using enum HelpTopic;

// The row for Contents has to stay first, because HelpPlaceOf falls back on it. Topics may share a
// place, as Select and SelectParent do. An anchor has to match one in its page, and the top of a
// page is written as an empty string, not as null, since HelpPages reads its first character.
constexpr HelpPlace kPlaces[] = {
    {Contents, "index.html", ""},

    {Panes, "panes.html", "panes"},
    {PaneSettings, "panes.html", "pane-settings"},
    {Backdrop, "panes.html", "backdrop"},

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
    {Text, "objects.html", "text"},
    {UserDefined, "objects.html", "user-defined"},

    {Select, "structure.html", "select"},
    {SelectParent, "structure.html", "select"},
    {Group, "structure.html", "groups"},
    {Csg, "structure.html", "csg"},
    {Duplicate, "structure.html", "duplicate"},
    {Layers, "structure.html", "layers"},
    {Browser, "structure.html", "browser"},

    {RotationalSweep, "points.html", "rotational"},
    {TranslationalSweep, "points.html", "translational"},
    {TaperingSweep, "points.html", "tapering"},
    {BezierPatch, "points.html", "patch"},
    {TriangleMesh, "points.html", "raw"},
    {Mesh, "points.html", "mesh"},
    {MeshEditing, "points.html", "mesh-editing"},
    {MeshUV, "points.html", "uv"},

    {Materials, "materials.html", "parts"},
    {MaterialEditor, "materials.html", "editor"},
    {LibraryManager, "materials.html", "manager"},

    {GlobalSettings, "scene-settings.html", "global"},
    {Fog, "scene-settings.html", "fog"},
    {Media, "scene-settings.html", "media"},
    {Background, "scene-settings.html", "background"},
    {Radiosity, "scene-settings.html", "radiosity"},
    {Photons, "scene-settings.html", "photons"},
    {Includes, "scene-settings.html", "includes"},

    {RenderOptions, "rendering.html", "options"},

    {GeneralOptions, "options.html", "general"},
    {CompatibilityOptions, "options.html", "compatibility"},
    {MaterialEditorOptions, "options.html", "material-editor"},
    {Snap, "options.html", "snap"},
    {AdvancedOptions, "options.html", "advanced"},
    {SearchPaths, "options.html", "search-paths"},
    {InterfaceOptions, "options.html", "interface"},

    {Plugins, "plugins.html", "objects"},
};

} // namespace

// The rows come in the order of the table, with the fallback at the front.
std::span<const HelpPlace> HelpPlaces()
{
    return kPlaces;
}

// Fog gives "scene-settings.html" with the anchor "fog". A topic without a row gives "index.html"
// without an anchor, so a caller need not check the result.
const HelpPlace& HelpPlaceOf(HelpTopic topic)
{
    // Compares only the topic of each row; if a topic stood in two rows, the first would count.
    const auto place = std::ranges::find(kPlaces, topic, &HelpPlace::topic);
    return place != std::end(kPlaces) ? *place : kPlaces[0];
}

} // namespace zelto
