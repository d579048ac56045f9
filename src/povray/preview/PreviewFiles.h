#pragma once

// The scene and the INI file with which POV-Ray renders one material.

#include "materials/ExportContext.h"

#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace zelto {

class CTextureModel;
class CTreeItem;

/// What a preview shows besides the material.
struct PreviewSettings {
    bool floor = true;
    bool wall = true;
    /// One of `ReadPreviewObjects`.
    std::string object = "Sphere";
};

struct PreviewRequest {
    PreviewRequest(const CTreeItem& shown, PreviewSettings how = {}, std::string path = {})
        : item(shown), settings(std::move(how)), picturePath(std::move(path))
    {
    }

    /// A material, or a texture by itself. It is never changed.
    const CTreeItem& item;
    PreviewSettings settings;
    /// Where POV-Ray writes the picture; empty for nowhere.
    std::string picturePath;
};

/// Writes "POVTXTR.POV" and "POVTXTR2.INI" into the output folder, from the base scene and the template in the home
/// folder. Answers the path of the INI file; none when the template is missing or a file can't be written.
std::optional<std::string> WritePreviewFiles(const std::string& homeFolder, const std::string& outputFolder,
                                             const PreviewRequest& request, const FileResolver& resolveFile = {});

/// The lines of the section [PreviewObjects].
std::vector<std::string> ReadPreviewObjects(const std::string& programIniFile);

/// What a preview of the current item shows: its material, or a texture that is only a part of one. Null outside
/// of materials. Only a material gets a thumbnail.
const CTreeItem* FindItemToPreview(const CTextureModel& model, bool previewNextParent);

} // namespace zelto
