/*
 * Turns a plugin's description and suffix into a file kind: a suffix of "*.gear" becomes "gear",
 * and a text with a bar in it also becomes the filter.
 */
#include "shell/plugins/PluginFileSelectorType.h"

#include <algorithm>

namespace zelto {

PluginFileSelectorType::PluginFileSelectorType(int typeId, PluginId interfaceId, const std::string& text,
                                               const std::string& suffix, const GlobalState& state)
    : FileSelectorType(typeId, interfaceId, DescriptionOf(text),
                       suffix.substr(std::min(suffix.find_first_not_of("*."), suffix.size())), state)
{
    if (text != description)
        filter = text;
}

} // namespace zelto
