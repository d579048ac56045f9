#include "povray/export/ExportFiles.h"

#include "foundation/files/FileSelector.h"
#include "foundation/files/Paths.h"

namespace zelto {

const std::string& ExportFiles::Resolve(int kind, const std::string& name)
{
    const auto [entry, isNew] = m_paths.try_emplace({kind, name});
    if (isNew)
        entry->second = m_selector.ResolveFile(kind, name);
    return entry->second;
}

MeshInclude& ExportFiles::AddMeshInclude(std::string_view logTag)
{
    return m_meshIncludes.emplace_back(MeshInclude{MakeMeshIncludeName(), logTag});
}

/// The scene's name with the extension "in1" to "in9", "i10" to "i99", "100" and so on.
std::string ExportFiles::MakeMeshIncludeName() const
{
    const size_t number = m_meshIncludes.size() + 1;
    const char* letters = number < 10 ? "in" : number < 100 ? "i" : "";
    return SetExtension(sceneName, letters + std::to_string(number));
}

} // namespace zelto
