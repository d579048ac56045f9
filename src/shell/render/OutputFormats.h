#pragma once

#include <string>
#include <vector>

namespace zelto {

struct OutputFormatEntry {
    std::string name;
    std::string code; ///< POV-Ray's letter for the file type.

    bool operator==(const OutputFormatEntry&) const = default;
};

/// The picture formats to offer: those of the "POVFileFormats" line that begins the section
/// "Settings" of the program's INI file, else the built-in ones.
std::vector<OutputFormatEntry> ReadOutputFormats(const std::string& programIniFile);

} // namespace zelto
