/*
 * Lists the files a scene refers to: collects its resources, drops kinds for which the file
 * selector has no type and resolves the rest to paths.
 */
#include "editing/UsedFiles.h"

#include "foundation/files/FileSelector.h"
#include "foundation/files/Paths.h"
#include "model/CZeltoDoc.h"

namespace zelto {

std::vector<UsedFile> FindUsedFiles(const CZeltoDoc& scene)
{
    ResourceTable resources;
    scene.CollectResources(resources);
    const FileSelector& files = scene.GetContext().files;

    std::vector<UsedFile> used;
    for (const auto& [name, kind] : resources) {
        if (!files.GetType(kind))
            continue;
        const std::string path = files.ResolveFile(kind, name);
        // A result without a folder counts as not found, even if a file of that name exists.
        used.push_back({name, kind, !GetFolder(path).empty() && FileExists(path) ? path : std::string()});
    }
    return used;
}

} // namespace zelto
