#pragma once

#include <optional>

class QWidget;

namespace zelto {

/// What the help key is asked about. "shell/help/HelpTopics.cpp" tells where each topic stands in the help pages.
enum class HelpTopic {
    Contents = 0,
    AdvancedOptions = 1,
    Backdrop = 2,
    Background = 3,
    ColorPicker = 4,
    CompatibilityOptions = 5,
    Create = 6,
    Duplicate = 7,
    Fog = 8,
    GlobalSettings = 9,
    Includes = 10,
    InterfaceOptions = 11,
    Media = 12,
    AreaLight = 13,
    BezierPatch = 14,
    Blob = 15,
    Camera = 16,
    Cone = 17,
    Csg = 18,
    Cylinder = 19,
    Disc = 20,
    Group = 21,
    HeightField = 22,
    Transformation = 23,
    Attributes = 24,
    SelectParent = 25,
    Light = 26,
    TriangleMesh = 27,
    RotationalSweep = 28,
    SpotLight = 29,
    Superquadric = 30,
    TaperingSweep = 31,
    Text = 32,
    Torus = 33,
    TranslationalSweep = 34,
    GeneralOptions = 35,
    RenderOptions = 36,
    Radiosity = 37,
    Panes = 38,
    SearchPaths = 39,
    Select = 40,
    Snap = 41,
    MaterialEditor = 42,
    Materials = 43,
    LibraryManager = 44,
    Browser = 45,
    Photons = 46,
    PaneSettings = 47,
    MeshEditing = 48,
    Plugins = 49,
    Mesh = 50,
    Layers = 51,
    MaterialEditorOptions = 52,
    UserDefined = 124,
    MeshUV = 28445,
};

/// The topic holds for the widget and for all within it that have none of their own.
void SetHelpTopic(QWidget& widget, HelpTopic topic);
/// The nearest topic from the widget up to its window, and on to the windows that opened that one.
std::optional<HelpTopic> HelpTopicOf(const QWidget* widget);

} // namespace zelto
