/*
 * Wraps a FileSelector in the callback through which an export finds its files.
 */
#include "materials/ExportContext.h"

#include "foundation/files/FileSelector.h"

namespace zelto {

FileResolver ResolveAlongSearchPaths(const FileSelector& files)
{
    return [&files](int fileKind, const std::string& name) { return files.ResolveFile(fileKind, name); };
}

} // namespace zelto
