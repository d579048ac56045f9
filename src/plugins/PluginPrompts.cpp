/*
 * Prints notices about plugins to stderr, each through one helper that puts the title first, then
 * the plugin's texts, then the explanation. Nothing here waits for input, so it also works
 * unattended.
 */
#include "plugins/PluginPrompts.h"

#include <fmt/format.h>

namespace zelto {

namespace {

void PrintNotice(std::string_view title, const PluginTexts& plugin, std::string_view text)
{
    fmt::print(stderr, "{}: {} ({}; {}; {}). {}\n", title, plugin.fileName, plugin.name, plugin.contact, plugin.site,
               text);
}

} // namespace

void PluginPrompts::ShowWarning(const PluginWarning& warning)
{
    // Only an incompatible plugin uses the reason, and only a duplicate uses the holder; the other
    // fields may stay empty.
    switch (warning.kind) {
    case PluginWarning::Kind::Incompatible: return PrintNotice("Incompatible Plugin", warning.plugin, warning.reason);
    case PluginWarning::Kind::UnknownInterface:
        return PrintNotice("Unknown Interface in Plugin", warning.plugin, "Its known interfaces are loaded.");
    case PluginWarning::Kind::DuplicateInterface:
        return PrintNotice("Duplicate Interfaces in Plugins", warning.plugin,
                           fmt::format("{} has one of its interfaces already.", warning.holder.fileName));
    }
}

void PluginPrompts::TellMissing(const PluginTexts& plugin)
{
    PrintNotice("Unknown Plugin", plugin, "The scene needs this plugin, which is not loaded.");
}

void PluginPrompts::TellWrongAmountWritten(const PluginTexts& plugin)
{
    PrintNotice("Plugin I/O Error", plugin, "It has written a different amount of bytes than it announced.");
}

bool PluginPrompts::AskToCorrectPosition(const PluginTexts& plugin)
{
    PrintNotice("Plugin I/O Error", plugin, "It has read a different amount of bytes than it announced.");
    // With nobody to ask, the answer is to go on behind the plugin's data, so the rest can still
    // be read.
    return true;
}

} // namespace zelto
