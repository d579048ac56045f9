/*
 * Derives the paths of the engine, its library and its settings from the options, and looks for
 * the ray tracer on the search path.
 */
#include "povray/render/PovrayPaths.h"

#include "extension/ZeltoCtrl.h"
#include "extension/link/EngineContract.h"
#include "foundation/files/Paths.h"
#include "foundation/settings/GlobalState.h"

#include <QStandardPaths>

namespace zelto {

std::string ZeltoCtrlPath(const GlobalState& options)
{
    return GetFolder(options.ExecutablePath) + ZELTO_CTRL_FILE_NAME;
}

std::string OwnEnginePath(const GlobalState& options)
{
    return GetFolder(options.ExecutablePath) + engine::kProgramFile;
}

std::string EngineSettingsPath(const GlobalState& options)
{
    // Cuts at the last "/bin/" and keeps its first slash: /opt/pov/bin/x gives /opt/pov/ plus the
    // file name.
    const std::size_t bin = options.POVRayEXE.rfind("/bin/");
    return bin == std::string::npos ? std::string() : options.POVRayEXE.substr(0, bin + 1) + engine::kSettingsFile;
}

bool IsPovrayInstalled()
{
    return !QStandardPaths::findExecutable(engine::kPovrayProgram).isEmpty();
}

} // namespace zelto
