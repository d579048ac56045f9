#pragma once

#include "povray/export/PovText.h"

#include <deque>
#include <functional>
#include <map>
#include <set>

namespace zelto {

class FileSelector;

/// The one takes a text piece by piece, the other gives it so.
using TextSink = std::function<void(std::string_view)>;
using TextSource = std::function<void(const TextSink&)>;

/// A file beside the scene file, with the triangles of one object.
struct MeshInclude {
    std::string name;
    /// Stands for the kind of object in the error log.
    std::string_view logTag;
    PovText text{};
    /// What follows `text`. It is made while the file is written, and so never stands whole in memory.
    TextSource writeRest{};
};

/// The files that the text of one scene names.
class ExportFiles {
public:
    ExportFiles(FileSelector& selector, std::string sceneName) : sceneName(std::move(sceneName)), m_selector(selector)
    {
    }

    const std::string sceneName; ///< Of the scene file, without its folder.

    /// The path of a file, looked up once: the user may have to be asked.
    const std::string& Resolve(int kind, const std::string& name);
    /// True when this export has not included the file before.
    bool NoteInclude(const std::string& path) { return m_included.insert(path).second; }

    /// Opens the next numbered include file, which is written with the scene file. The reference stays good.
    MeshInclude& AddMeshInclude(std::string_view logTag);
    const std::deque<MeshInclude>& GetMeshIncludes() const { return m_meshIncludes; }

private:
    std::string MakeMeshIncludeName() const;

    FileSelector& m_selector;
    std::map<std::pair<int, std::string>, std::string> m_paths;
    std::set<std::string> m_included;
    std::deque<MeshInclude> m_meshIncludes;
};

} // namespace zelto
