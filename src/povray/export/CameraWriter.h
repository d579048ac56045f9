#pragma once

namespace zelto {

class CameraList;
class PovText;

/// The active camera, and after it the others as comments.
void WriteCameras(PovText& out, const CameraList& cameras);

} // namespace zelto
