#pragma once

#include <memory>
#include <string>

namespace zelto {

class CPixelBitmap;

/// The picture that a scene file holds of its scene; null for any other file. Only the file's beginning is read.
std::unique_ptr<CPixelBitmap> ReadScenePreview(const std::string& path);

} // namespace zelto
