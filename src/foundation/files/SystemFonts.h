#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace zelto {

/// The system's font folders with their sub-folders.
std::vector<std::string> SystemFontFolders();

/// For the files of Arial, Times New Roman and Courier New ("arialbd.ttf"): the installed TrueType font that stands
/// in for them. Else empty.
std::string FindSubstituteFont(std::string_view fileName);

} // namespace zelto
