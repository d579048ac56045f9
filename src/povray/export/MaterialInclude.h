#pragma once

// The include file with the declarations of all materials. Each stands under a line with the marker "$ZLT$"; where the
// user has changed that to "$ZLX$", the text is his and is carried over from export to export.

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

namespace zelto {

class ExportRun;

inline constexpr std::int64_t kMostIncludeBytes = 256 << 20; // some 100,000 materials

/// Whether an export has made the file, and not the user.
bool IsMaterialInclude(std::string_view text);

struct ProtectedMaterial {
    /// What `text` declares it as.
    std::string identifier;
    std::string text;
};

/// Those of an existing file, by the names in their marker lines.
std::map<std::string, ProtectedMaterial> FindProtectedMaterials(std::string_view oldText);

/// The text of a new include file.
std::string WriteMaterialInclude(ExportRun& run);
/// The text that replaces an existing one: its header, its protected materials, and all others anew.
std::string UpdateMaterialInclude(ExportRun& run, std::string_view oldText);

} // namespace zelto
