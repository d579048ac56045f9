#pragma once

#include "foundation/files/FileKind.h"

#include <string_view>

namespace zelto {

enum FileFlag : unsigned {
    AskOverwrite = 0x2,
    FolderMustExist = 0x800,
    FileMustExist = 0x1000,
    SaveDialog = 0x80000000, ///< Added by `FileSelector` for a prompt that saves.
};
using FileFlags = unsigned;

enum class FileDialog { Open, Save };

/// A question for a file.
struct FilePrompt {
    std::string_view title;
    int kind;
    FileDialog dialog;
};

namespace prompts {
inline constexpr FilePrompt kOpenScene{"Open a new scene", FileKind::Scene, FileDialog::Open};
inline constexpr FilePrompt kSaveScene{"Save the scene to disk.", FileKind::Scene, FileDialog::Save};
inline constexpr FilePrompt kMergeScene{"Merge Scene", FileKind::Scene, FileDialog::Open};
inline constexpr FilePrompt kMergeObject{"Merge Object", FileKind::Object, FileDialog::Open};
inline constexpr FilePrompt kSaveObject{"Save Object", FileKind::Object, FileDialog::Save};
inline constexpr FilePrompt kSetHeightField{"Set Heightfield", FileKind::HeightField, FileDialog::Open};
inline constexpr FilePrompt kImportBlob{"Import Blob", FileKind::Blob, FileDialog::Open};
inline constexpr FilePrompt kLoadTriangles{"Load Triangles", FileKind::TriangleMesh, FileDialog::Open};
inline constexpr FilePrompt kImportUserObject{"Import User-Defined Object", FileKind::UserDefinedObject,
                                              FileDialog::Open};
inline constexpr FilePrompt kLoadBackdrop{"Load Backdrop Image", FileKind::Backdrop, FileDialog::Open};
inline constexpr FilePrompt kLoadImageMap{"Load Imagemap", FileKind::ImageMap, FileDialog::Open};
inline constexpr FilePrompt kSelectFont{"Select a TrueType Font", FileKind::TrueTypeFont, FileDialog::Open};
inline constexpr FilePrompt kExportLibrary{"Export Material Library As", FileKind::TextureLibrary, FileDialog::Save};
inline constexpr FilePrompt kImportLibrary{"Import Material Library From", FileKind::TextureLibrary, FileDialog::Open};
inline constexpr FilePrompt kLoadDensity{"Load Density file", FileKind::Density, FileDialog::Open};
} // namespace prompts

} // namespace zelto
