#pragma once

// The sections "PLUG" and "DATA" of a scene file.

#include "foundation/PluginId.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace zelto {

struct SceneExtras;

/// What a scene file tells of a plugin.
struct PluginTexts {
    std::string name = "-";
    std::string fileName = "-";
    std::string copyright = "-";
    std::string contact = "-";
    std::string site = "-";
    std::string description = "-";

    bool operator==(const PluginTexts&) const = default;
};

/// An interface that the file needs, and the plugin that has it.
struct PluginUse {
    PluginId id;
    PluginTexts plugin;
};

/// What a scene interface keeps in the file.
struct PluginDataBlock {
    PluginId id;
    std::string bytes;
};

struct PluginSections {
    std::vector<PluginUse> uses{};
    std::vector<PluginDataBlock> blocks{};

    /// False when a section is damaged; what was whole before that place has been read.
    bool Read(const SceneExtras& extras);
    void Write(SceneExtras& extras) const;

    /// Each plugin once. Data of which the file names no owner gives one without texts.
    std::vector<PluginTexts> FindMissing(const std::function<bool(const PluginId&)>& isLoaded) const;
};

} // namespace zelto
