#pragma once

#include <string>
#include <string_view>

namespace zelto {

class Blob;

/// Reads the section "[Blob]" of a description file (".blb") into the blob, in place of its components.
/// On failure the blob is unchanged, and `problem` tells the user why.
bool ReadBlobSection(Blob& blob, std::string_view path, std::string* problem = nullptr);

} // namespace zelto
