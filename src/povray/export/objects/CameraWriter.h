#pragma once

#include <string_view>

namespace zelto {

class CameraList;
class PovText;

/// The active camera, and after it the others as comments. `userHeader` is what stands ahead of them in the file.
void WriteCameras(PovText& out, const CameraList& cameras, std::string_view userHeader);

} // namespace zelto
