#pragma once

#include <string>
#include <string_view>

namespace zelto {

/// The names in the home folder, the folder of the program's own data.
namespace home {
inline constexpr char kCommandIds[] = "Commandlist.h";
inline constexpr char kCommandList[] = "CommandList.txt";
inline constexpr char kViewLayouts[] = "ViewDef.ini";
inline constexpr char kProgramIni[] = "Zelto.INI";
inline constexpr char kStartingSettings[] = "StartingSettings.ini";
inline constexpr char kColors[] = "ZeltoColors.txt";
inline constexpr char kTips[] = "tips.txt";
inline constexpr char kSystemFont[] = "SYSFONT4.FNT";
inline constexpr char kMarker[] = "Marker.tga";
inline constexpr char kPreviewScene[] = "PreviewScene.POV";
inline constexpr char kPreviewIni[] = "POVTXTR.INI";
inline constexpr char kSceneInclude[] = "ZeltoPOV.INC";
inline constexpr char kErrorLog[] = "Zelto.ERR";
inline constexpr char kPluginLog[] = "LoadPlugins.log";
inline constexpr char kRenderingScene[] = "Rendering.mdl";
inline constexpr char kStartScene[] = "ZeltoStart.mdl";

inline constexpr char kScenes[] = "MDL/";
inline constexpr char kExports[] = "POVSCN/";
inline constexpr char kPlugins[] = "Plugins/";
inline constexpr char kLibraries[] = "TexLibs/";
inline constexpr char kMaps[] = "Maps/";
inline constexpr char kFonts[] = "Fonts/";
} // namespace home

/// The home folder, ready for use and with a separator at its end: the program's folder when that holds the data
/// files and can be written, else the user's data folder, which gets the installed data files that it lacks.
std::string PrepareHomeFolder(std::string_view programFolder);

} // namespace zelto
