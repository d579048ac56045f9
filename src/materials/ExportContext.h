#pragma once

#include <functional>
#include <string>

namespace zelto {

class CTexData;
class FileSelector;

/// Gives the POV-Ray identifier of a named node, and the same one whenever it is asked for that node.
using IdentifierMaker = std::function<std::string(const CTexData& node)>;
/// Gives the path of a file of that `FileKind`.
using FileResolver = std::function<std::string(int fileKind, const std::string& name)>;

/// What the text of a material needs from outside its tree.
struct ExportContext {
    /// Without one, `MakePOVIdentifier` does it, with "_" behind a keyword.
    IdentifierMaker makeIdentifier{};
    /// Without one, files are written as the nodes name them.
    FileResolver resolveFile{};
};

/// Looks along the search paths of `files`, which must outlive it.
FileResolver ResolveAlongSearchPaths(const FileSelector& files);

} // namespace zelto
