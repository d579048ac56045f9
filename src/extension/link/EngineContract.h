#pragma once

#include "extension/link/LinkName.h"

#include <fmt/format.h>

/// What the modeller knows of `pvengine` beyond ZeltoCtrl.
namespace zelto::engine {

// Below the folder that holds ZeltoCtrl.

inline constexpr char kProgramFile[] = "bin/pvengine";
inline constexpr char kSettingsFile[] = "ini/pvengine.ini";

/// The ray tracer, which `pvengine` looks for along PATH.
inline constexpr char kPovrayProgram[] = "povray";
inline constexpr char kPovrayMissing[] = "POV-Ray is not installed. This command installs it:\n\n"
                                         "sudo apt install povray povray-includes";

// Command line.

/// Followed by an INI file: render it, then quit with a `ZltExitCode`. The picture's path goes to
/// standard output, or else the reason why there is none.
inline constexpr char kExitOption[] = "/EXIT";
/// Quit when standard input closes, as it does when the modeller ends. Alone, it also starts minimised.
inline constexpr char kAttendOption[] = "/ATTEND";

/// The scene file of a material's preview.
inline constexpr char kPreviewScene[] = "POVTXTR.POV";

// Lines of an exported scene. Behind the first of them that it has, its statements may stand in any order.

inline constexpr char kLightsHeading[] = "// *******  L I G H T S *******";
inline constexpr char kMaterialsHeading[] = "// ********  MATERIALS  *******";

// The settings file.

struct Setting {
    const char* section;
    const char* key;
};
inline constexpr Setting kOneInstance{"General", "OneInstance"};
inline constexpr Setting kShowCommand{"MainWindow", "ShowCmd"};
inline constexpr char kShowNormal[] = "1";
inline constexpr char kShowMinimised[] = "2";
inline constexpr Setting kUseExtensions{"GUIExtensions", "UseExtensions"};
inline constexpr int kFirstExtension = 15;
inline constexpr int kLastExtension = 31;

/// The key of a library to load. A relative path starts at the folder of the settings file.
inline std::string ExtensionKey(int number)
{
    return fmt::format("ExtDll{:02}", number);
}

/// The `LocalSocket` of the running instance. It greets each caller with its window title, and
/// shows its window to a caller that then sends anything.
inline std::string InstanceSocketName()
{
    return LinkName("pvengine");
}

/// While a scene is being rendered the title begins with its file name and this.
inline constexpr char kBusyTitleMark[] = ":line ";

} // namespace zelto::engine
