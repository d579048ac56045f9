#pragma once

#include <string>
#include <vector>

namespace zelto {

class CZeltoDoc;

/// A file that a scene needs beside its own.
struct UsedFile {
    std::string name; ///< As the scene has it.
    int kind;         ///< A `FileKind`.
    std::string path; ///< Empty when it is nowhere along the search paths.
};

/// Ordered by name; each name once for each kind that it is used as.
std::vector<UsedFile> FindUsedFiles(const CZeltoDoc& scene);

} // namespace zelto
