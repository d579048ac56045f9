#pragma once

#include <cstdint>

namespace zelto {

/// The number of a command, from its row in "Commands.inc".
enum class CommandId : std::uint16_t {
    None = 0,

#define COMMAND(id, number, ...) id = number,
#include "controls/commands/Commands.inc"

    // The first of a run of commands whose texts are known only while the program runs
    PaneFirstCamera = 5060,
    FirstRecentFile = 5217,
    FirstCustomTool = 2500,
    FirstPluginCreate = 28000,
    FirstPluginImport = 28100,
    FirstPluginExport = 28150,
    FirstPluginItem = 28200, ///< Of menus and edit modes.
    EndOfPluginCommands = 28500,
};

/// The command `offset` places behind `first`, in a run of commands.
constexpr CommandId operator+(CommandId first, int offset)
{
    return static_cast<CommandId>(static_cast<int>(first) + offset);
}

/// How many places `id` lies behind `first`.
constexpr int operator-(CommandId id, CommandId first)
{
    return static_cast<int>(id) - static_cast<int>(first);
}

} // namespace zelto
