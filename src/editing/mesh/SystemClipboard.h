#pragma once

// Copied faces on the desktop's clipboard.

#include "editing/mesh/MeshClipboard.h"

namespace zelto {

void PutFacesOnClipboard(const CopiedFaces& faces);
/// Waits for the program that owns the clipboard.
bool ClipboardHasFaces();
/// Nothing when it holds none, or a damaged block.
std::optional<CopiedFaces> GetFacesFromClipboard();

} // namespace zelto
