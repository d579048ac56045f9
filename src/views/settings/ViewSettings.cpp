/*
 * Fills a pane's settings from built-in values and the registry, and stores them for an edit mode.
 * One table, kStoredSettings, names the stored members; std::visit hands each member pointer to
 * Reader or Writer, whose overload for its type does the access. Values are not checked as they
 * are read, so both loading methods first keep a copy to fall back on and end with Repair, which
 * puts back fields that are out of range.
 */
#include "views/settings/ViewSettings.h"

#include "foundation/settings/RegistryKey.h"

#include <fmt/format.h>

#include <cmath>
#include <variant>

namespace zelto {
namespace {

constexpr double kLargestGrid = 10000.0;

using Member = std::variant<RenderMode ViewSettings::*, int ViewSettings::*, double ViewSettings::*,
                            float ViewSettings::*, bool ViewSettings::*>;

/// Which panes take a setting's default from the store, if it is there.
enum class Override { None, Perspective, All };

// The override matters only to LoadDefaultSettings; edit modes read and write every row.
struct StoredSetting {
    const char* name;
    Member member;
    Override override = Override::None;
};

// The names are part of the registry value names, so renaming one loses what is stored under it.
// The order of the rows has no meaning.
constexpr StoredSetting kStoredSettings[] = {
    {"RenderMode", &ViewSettings::renderMode},
    {"LightFactor", &ViewSettings::lightFactor},
    {"Alpha", &ViewSettings::alpha},
    {"AlphaSelected", &ViewSettings::alphaSelected},
    {"NearClipping", &ViewSettings::nearClipping, Override::All},
    {"FarClipping", &ViewSettings::farClipping, Override::All},
    {"UseSceneLights", &ViewSettings::useSceneLights, Override::All},
    {"DoDepthTest", &ViewSettings::doDepthTest, Override::All},
    {"DoBackFaceCull", &ViewSettings::doBackFaceCull, Override::All},
    {"DoBackFaceSolid", &ViewSettings::doBackFaceSolid, Override::All},
    {"GridSize", &ViewSettings::gridSize, Override::Perspective},
    {"DoGrid", &ViewSettings::doGrid, Override::Perspective},
    {"AutoClipping", &ViewSettings::autoClipping, Override::Perspective},
    {"PolyFact", &ViewSettings::polyFact},
    {"PolyUnit", &ViewSettings::polyUnit},
    {"EdgeFact", &ViewSettings::edgeFact},
    {"EdgeUnit", &ViewSettings::edgeUnit},
    {"PointFact", &ViewSettings::pointFact},
    {"PointUnit", &ViewSettings::pointUnit},
};

struct Reader {
    const RegistryKey& key;
    std::string name;
    ViewSettings& settings;

    void operator()(int ViewSettings::*member) const { key.ReadDword(name, settings.*member); }
    void operator()(double ViewSettings::*member) const { key.ReadDouble(name, settings.*member); }
    void operator()(float ViewSettings::*member) const { key.ReadFloat(name, settings.*member); }
    void operator()(bool ViewSettings::*member) const { key.ReadBool(name, settings.*member); }
    void operator()(RenderMode ViewSettings::*member) const
    {
        // The number is cast unchecked and may match no RenderMode until Repair has run.
        if (int number = 0; key.ReadDword(name, number))
            settings.*member = RenderMode(number);
    }
};

struct Writer {
    RegistryKey& key;
    std::string name;
    const ViewSettings& settings;

    void operator()(int ViewSettings::*member) const { key.WriteDword(name, settings.*member); }
    void operator()(double ViewSettings::*member) const { key.WriteDouble(name, settings.*member); }
    void operator()(float ViewSettings::*member) const { key.WriteFloat(name, settings.*member); }
    void operator()(bool ViewSettings::*member) const { key.WriteBool(name, settings.*member); }
    void operator()(RenderMode ViewSettings::*member) const { key.WriteDword(name, int(settings.*member)); }
};

std::string EditModeKey(std::string_view typeName)
{
    return RegistryKeyPath(fmt::format("Config\\Views {}", typeName));
}

std::string EditModeValue(ViewType type, const StoredSetting& setting)
{
    // Indexed by ViewType, so the order must match its numbers and a new type needs an entry. Top
    // with NearClipping gives "OpenGL XYNearClipping"; UV puts nothing before the setting's name.
    constexpr const char* kShortNames[] = {"XY", "XZ", "YZ", "XYZ", ""};
    return fmt::format("OpenGL {}{}", kShortNames[int(type)], setting.name);
}

} // namespace

void ViewSettings::LoadDefaultSettings(ViewType type)
{
    // Everything but the render mode goes back to the member defaults.
    const bool perspective = type == ViewType::Perspective;
    *this = {.renderMode = renderMode};
    if (perspective) {
        nearClipping = 1.0;
        farClipping = 2000.0;
        useSceneLights = false;
    }

    RegistryKey options;
    if (!options.Open(RegistryKeyPath("Options")))
        return;
    // Copied after the perspective values are in place, so that Repair falls back to those of the
    // right kind of pane.
    const ViewSettings builtIn = *this;
    for (const StoredSetting& setting : kStoredSettings) {
        // A perspective pane reads "OpenGL3DGridSize"; a flat one skips that row and reads only
        // the Override::All ones, such as "OpenGL2DNearClipping".
        if (setting.override == Override::All || (setting.override == Override::Perspective && perspective))
            std::visit(Reader{options, fmt::format("OpenGL{}D{}", perspective ? 3 : 2, setting.name), *this},
                       setting.member);
    }
    Repair(builtIn);
}

void ViewSettings::LoadViewSettings(std::string_view typeName, ViewType type)
{
    // An edit mode starts out looking through its object.
    alpha = kOpaque - 1;
    // Clipping, light, grid and the other fields not set here start from what the object already
    // holds.
    alphaSelected = ViewSettings().alphaSelected;
    doDepthTest = doBackFaceCull = doBackFaceSolid = false;

    RegistryKey key;
    if (!key.Open(EditModeKey(typeName)))
        return;
    // Taken after the resets above, so a bad stored alpha falls back to kOpaque - 1 and not to the
    // pane's former value.
    const ViewSettings before = *this;
    for (const StoredSetting& setting : kStoredSettings)
        std::visit(Reader{key, EditModeValue(type, setting), *this}, setting.member);
    Repair(before);
}

void ViewSettings::SaveViewSettings(std::string_view typeName, ViewType type) const
{
    RegistryKey key;
    if (!key.Create(EditModeKey(typeName)))
        return;
    for (const StoredSetting& setting : kStoredSettings)
        std::visit(Writer{key, EditModeValue(type, setting), *this}, setting.member);
}

void ViewSettings::Repair(const ViewSettings& fallback)
{
    // Judges each field on its own, so one bad value does not discard the others. The fallback
    // itself is not checked and must hold usable values.
    const auto keepIf = [&](auto member, bool sound) {
        if (!sound)
            this->*member = fallback.*member;
    };
    keepIf(&ViewSettings::renderMode, renderMode >= RenderMode::Solid && renderMode <= RenderMode::Points);
    // NaN fails the comparison and is replaced as well.
    keepIf(&ViewSettings::gridSize, gridSize > 0.0 && gridSize <= kLargestGrid);
    for (const auto member : {&ViewSettings::alpha, &ViewSettings::alphaSelected})
        keepIf(member, this->*member >= 0 && this->*member <= kOpaque);
    for (const auto member : {&ViewSettings::nearClipping, &ViewSettings::farClipping, &ViewSettings::lightFactor,
                              &ViewSettings::lightScale})
        keepIf(member, std::isfinite(this->*member));
}

} // namespace zelto
