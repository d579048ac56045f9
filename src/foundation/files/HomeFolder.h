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
inline constexpr char kUserObjects[] = "UDO/";
inline constexpr char kTriangles[] = "RAW/";
inline constexpr char kBlobs[] = "Blobs/";

/// Where a build folder, and the prefix of an installation, keep the files as they are shipped.
inline constexpr char kShippedFolder[] = "share/zelto";
} // namespace home

bool IsBuildFolder(std::string_view folder);

/// The home folder, with a separator at its end. A private copy of the program, with the data files beside it, is its
/// own home. Otherwise it is the user's data folder.
std::string FindHomeFolder(std::string_view programFolder);
/// The same, ready for use: the user's data folder is kept fresh from the shipped files.
std::string PrepareHomeFolder(std::string_view programFolder);

} // namespace zelto
