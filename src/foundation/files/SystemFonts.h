#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace zelto {

/// The first file of that name in the system's font folders, which are searched in a fixed order. For the files of
/// Arial, Times New Roman and Courier New ("arialbd.ttf") an installed TrueType font stands in. Else empty.
std::string FindSystemFont(std::string_view fileName);

struct InstalledFont {
    std::string family;
    std::string style;
    std::string path;
};

/// The single ".ttf" files with TrueType outlines, by family and style, each once.
std::vector<InstalledFont> ListInstalledFonts();

} // namespace zelto
