#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace zelto {

struct SceneSettings;
class UserInterface;

/// Named sets of radiosity values: the sections "RadPreset:<name>" of an INI file.
class RadiosityPresets {
public:
    explicit RadiosityPresets(std::string path) : m_path(std::move(path)) {}

    /// In the order of the file; none when it can't be read.
    std::vector<std::string> GetNames() const;
    /// A value that the preset lacks, or that is no number, stays as it is.
    void Load(std::string_view name, SceneSettings& settings) const;
    /// Asks before it replaces a preset, and tells every failure. The rest of the file keeps its bytes.
    bool Save(std::string_view name, const SceneSettings& settings, UserInterface& user) const;

private:
    std::string m_path;
};

} // namespace zelto
