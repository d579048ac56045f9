#pragma once

#include <set>
#include <string>
#include <utility>

namespace zelto {

/// The ids of the kinds of file. Plugins add their own, from `FirstPluginKind` upward.
struct FileKind {
    enum : int {
        Scene = 1,
        ImageMap = 4,
        BumpMap = 5,
        HeightField = 6,
        UserDefinedObject = 7,
        TriangleMesh = 8,
        Blob = 9,
        Backdrop = 11,
        TrueTypeFont = 12,
        Include = 13,
        Object = 14,
        TextureLibrary = 15,
        PluginInterface = 16, ///< No file: marks the id of a plugin interface in a `ResourceTable`.
        Density = 17,
        FirstPluginKind = 1000,
    };
};

/// The files that something uses: each name with its `FileKind`.
using ResourceTable = std::set<std::pair<std::string, int>>;

} // namespace zelto
