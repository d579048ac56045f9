#pragma once

#include <string_view>

namespace zelto {

class ExportRun;

/// The active camera, and after it the others as comments. `userHeader` is what stands ahead of them in the file.
void WriteCameras(ExportRun& run, std::string_view userHeader);

} // namespace zelto
