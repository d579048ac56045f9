#pragma once

#include "foundation/PluginId.h"

#include <optional>
#include <string>
#include <vector>

namespace zelto {

struct GlobalState;
class RegistryKey;

/// One kind of file: how it is asked for and where it is searched.
class FileSelectorType {
public:
    /// One of the program's own kinds, with its defaults.
    FileSelectorType(int id, const GlobalState& state);
    /// A plugin's kind, with the home folder as its folder.
    FileSelectorType(int id, PluginId plugin, std::string description, std::string extension, const GlobalState& state);

    static std::vector<int> BuiltInIds();

    void SetDefaults(const GlobalState& state);
    /// The path of the key that holds the kind's settings.
    std::string SettingsPath() const;
    /// Reads from that key, opened; false when it holds no settings.
    bool Load(RegistryKey& key);
    void Save() const;

    /// The filter as `QFileDialog` takes it.
    std::vector<std::string> NameFilters() const;
    /// The path with the kind's extension added, unless it ends in one of those of the filter.
    std::string WithExtension(const std::string& path) const;
    std::vector<std::string> SearchFolders() const;

    int id;
    std::optional<PluginId> plugin;
    std::string name;
    std::string description;
    std::string filter;    ///< Pairs of text and patterns: "Scenes (*.mdl)|*.mdl|".
    std::string extension; ///< Without the dot.
    std::string folder;
    std::string lastFolder;
    std::string searchPath; ///< Folders, separated by ";".
};

} // namespace zelto
