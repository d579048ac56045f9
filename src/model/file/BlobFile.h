#pragma once

#include <string_view>

namespace zelto {

class Blob;

/// Reads the section "[Blob]" of a description file (".blb") into the blob, in place of its components.
/// On failure the blob is unchanged and the reason is in the error log.
bool ReadBlobSection(Blob& blob, std::string_view path);

} // namespace zelto
