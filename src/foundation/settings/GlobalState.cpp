/*
 * Derives the default folders and files from the home folder and the program's own path, and loads
 * the colors of a scheme or palette by name.
 */
#include "foundation/settings/GlobalState.h"

#include "foundation/files/HomeFolder.h"
#include "foundation/files/Paths.h"

namespace zelto {

GlobalState::GlobalState(std::string_view homeFolder, std::string_view executablePath)
    : HomeFolder(AddBackslash(homeFolder)), ExecutablePath(executablePath)
{
    ModelPath = HomeFolder + home::kScenes;
    StartupScene = ModelPath + home::kStartScene;
    PluginsPath = HomeFolder + home::kPlugins;
    TextureLibraryPath = HomeFolder + home::kLibraries;
    IncludeFilePOV = HomeFolder + home::kSceneInclude;
    PrintPathPOV = HomeFolder + home::kExports;
    POVRayEXE = GetFolder(executablePath) + "bin/pvengine";
    ProgramIniFile = HomeFolder + home::kProgramIni;
    ColorFile = HomeFolder + home::kColors;
}

void GlobalState::SetColorScheme(std::string_view name)
{
    // `Preferences::Load` passes a view of this very member, so the text is copied before the
    // assignment. The name is kept even when the color file lacks the scheme.
    ColorScheme = std::string(name);
    if (auto scheme = ColorScheme::Load(ColorFile, ColorScheme))
        SchemeColors = std::move(*scheme);
}

void GlobalState::SetColorPalette(std::string_view name)
{
    ColorPalette = std::string(name);
    PickerColourTable = ColorTable::Load(ColorFile, ColorPalette);
}

} // namespace zelto
