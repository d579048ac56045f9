#pragma once

#include "controls/commands/Shortcut.h"

#include <string>
#include <vector>

struct ZeltoControllerTable;
struct ZeltoMenuTable;

namespace zelto {

/// An item as a plugin describes it, whichever version its table has.
struct PluginMenuItem {
    enum class Kind { Command, KeyOnly, Separator, Submenu };

    Kind kind;
    int command;          ///< The plugin's own number for it.
    const char* menuName; ///< One of `menus`.
    std::string text;
    std::string keyText;
    Shortcut key;
    std::vector<PluginMenuItem> submenu;
};

// What makes no item is left out, and a list without an end is cut.

std::vector<PluginMenuItem> ReadMenuItems(const ZeltoMenuTable& table);
std::vector<PluginMenuItem> ReadMenuItems(const ZeltoControllerTable& table);

} // namespace zelto
