#pragma once

namespace zelto {

class ExportRun;

/// The scene-wide part: comment, includes, global settings, background, global media and fog.
void WritePovGlobals(ExportRun& run);

} // namespace zelto
