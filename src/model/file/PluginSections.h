#pragma once

// The sections "PLUG" and "DATA" of a scene file.

#include <string>
#include <vector>

namespace zelto {

struct SceneExtras;

/// What a scene file tells of a plugin.
struct NeededPlugin {
    std::string name = "-";
    std::string fileName = "-";
    std::string copyright = "-";
    std::string contact = "-";
    std::string site = "-";
    std::string description = "-";
};

/// Each plugin that the scene uses, once. Plugin data of which the file names no owner gives one without texts.
std::vector<NeededPlugin> FindNeededPlugins(const SceneExtras& extras);

/// The sections of a scene that needs no plugin: each holds only its end marks.
void AddPluginSections(SceneExtras& extras);

} // namespace zelto
