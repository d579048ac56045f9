#pragma once

#include "foundation/files/FileStamp.h"
#include "model/file/udo/UdoDefinition.h"
#include "model/file/udo/UdoLines.h"

#include <map>

namespace zelto {

class Progress;

/// Knows where the definitions of the description file last used start, and which definitions are still in memory.
class UdoCache {
public:
    /// It belongs to no scene, since pasting and merging read into documents of their own. GUI thread only.
    static UdoCache& OfProgram();

    /// The names of the file's definitions, in its order. Nothing when it cannot be opened.
    std::optional<std::vector<std::string>> ListDefinitions(const std::string& path, Progress& progress);
    /// Never null: its status tells what went wrong. A definition that somebody still holds is not read again.
    std::shared_ptr<const UdoDefinition> Read(const std::string& path, const std::string& name, Progress& progress);

private:
    struct Index {
        FileStamp file;
        std::vector<std::string> includeFiles;
        std::vector<std::string> names;
        std::map<std::string, UdoLines::Place> places;
    };

    /// Makes `m_index` that of the file; false when it cannot be opened.
    bool TurnTo(const FileStamp& file, Progress& progress);
    UdoDefinition ReadFromFile(const FileStamp& file, const std::string& name, Progress& progress);

    Index m_index;
    std::map<std::pair<FileStamp, std::string>, std::weak_ptr<const UdoDefinition>> m_definitions;
};

} // namespace zelto
