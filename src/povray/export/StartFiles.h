#pragma once

// The small files with which POV-Ray is started on an exported scene.

#include "foundation/settings/GlobalState.h"

#include <string>
#include <string_view>

namespace zelto {

class CZeltoDoc;
class ExportListener;

/// The render size of the options; with "UseCamAspect" its height follows from the active camera.
RenderSize ApplyCameraAspect(const CZeltoDoc& document);

/// The INI file with the render options.
std::string MakeRenderIni(const CZeltoDoc& document, const RenderSize& size, std::string_view sceneFileName,
                          ExportListener* listener);

/// "Go.bat", for rendering the export folder on a Windows machine. It calls "povtrace.bat".
std::string MakeGoBatch(const GlobalState& state, std::string_view sceneName);
std::string MakeTraceBatch(const GlobalState& state);

} // namespace zelto
