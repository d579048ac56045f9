#pragma once

#include <string>

namespace zelto {

struct GlobalState;

/// The ZeltoCtrl and the `pvengine` that came with this program.
std::string ZeltoCtrlPath(const GlobalState& options);
std::string OwnEnginePath(const GlobalState& options);

/// The settings file of the `pvengine` that the options name; empty when that is in no "bin" folder.
std::string EngineSettingsPath(const GlobalState& options);

/// Whether `pvengine` will find a ray tracer to run.
bool IsPovrayInstalled();

} // namespace zelto
