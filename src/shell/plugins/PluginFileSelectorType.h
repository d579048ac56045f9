#pragma once

#include "foundation/files/FileSelectorType.h"

namespace zelto {

/// The kind of file of a plugin's files interface. Its settings are stored under the interface's id.
class PluginFileSelectorType : public FileSelectorType {
public:
    /// `text` is a description, or a whole filter: "Gears (*.gear)|*.gear|".
    PluginFileSelectorType(int typeId, PluginId interfaceId, const std::string& text, const std::string& suffix,
                           const GlobalState& state);

    /// What stands before the first bar.
    static std::string DescriptionOf(const std::string& text) { return text.substr(0, text.find('|')); }
};

} // namespace zelto
