#pragma once

// A library file: "ZTEX", two digits of version, and the record of a `CTextureModel`. Nothing here shows a message.

#include <memory>
#include <string_view>

namespace zelto {

class CTextureModel;

inline constexpr char kLibraryExtension[] = "ztx";
/// In the folder of libraries: the starting points for a new material.
inline constexpr char kTemplateLibrary[] = "NewMaterials.ztx";

std::string_view GetLibraryMagic();
int GetLibraryVersion();

/// Adds the file's items behind the model's own, without telling its viewers. A file that is cut, damaged or of a
/// later version answers false and adds nothing.
bool ReadTextureLibrary(std::string_view path, CTextureModel& model);
/// Null where `ReadTextureLibrary` answers false.
std::unique_ptr<CTextureModel> LoadTextureLibrary(std::string_view path);
/// The old file is kept as ".bak"; after a failure it stands as it did.
bool WriteTextureLibrary(std::string_view path, const CTextureModel& model);

} // namespace zelto
