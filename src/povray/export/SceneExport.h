#pragma once

#include "foundation/settings/GlobalState.h"

#include <string>
#include <string_view>

namespace zelto {

class CZeltoDoc;
class ExportListener;

inline constexpr char kNoExportFolderText[] =
    "The path that is set as the target directory for exporting the POV-Ray scene files is not valid. Please set the "
    "path to where Zelto should export POV-Ray files to in the following dialog.";

/// What the files of a scene without a name are named after.
inline constexpr char kUntitledScene[] = "Untitled";

enum class ExportStatus {
    Ok,
    NoExportFolder, ///< The setting "PrintPathPOV" names nothing: the caller opens the render options.
    Failed,
};

struct ExportResult {
    ExportStatus status = ExportStatus::Failed;
    std::string iniPath{};   ///< What POV-Ray is started with, in the folder of this file.
    std::string scenePath{}; ///< The ".pov" file.
    /// The size in the INI file. With "UseCamAspect" its height is the camera's, and the caller's to store.
    RenderSize size{};

    explicit operator bool() const { return status == ExportStatus::Ok; }
};

/// Writes the scene for POV-Ray: INI file, batch files, scene file and include files. The user is told of every
/// failure. Options and paths are those of the document's context.
///
/// The files are named after the file name of `scenePath`, or of the document when that is empty. They go into the
/// export folder, or with `useItsFolder` into the folder of `scenePath`, which may be relative to the export folder.
ExportResult ExportPovScene(CZeltoDoc& document, std::string_view scenePath, bool useItsFolder,
                            ExportListener* listener = nullptr);

} // namespace zelto
