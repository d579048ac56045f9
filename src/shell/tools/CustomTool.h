#pragma once

#include <string>

namespace zelto {

/// A program of the user's that the Tools menu starts: one sub-key of "Tools" in the settings.
struct CustomTool {
    std::string name; ///< Of the sub-key, and the text of the menu item.
    std::string executable{};
    std::string commandLine{}; ///< The arguments: blanks part them, double quotes hold one together.
    std::string homeFolder{};  ///< Where it runs; empty for where the modeller does.
    bool is16BitApp = false;   ///< Read, and without meaning here.

    /// A missing value leaves its member as it is.
    void Load();
    void Save() const;
    bool CanRun() const;
    /// Starts it on its own, without a shell.
    bool Run() const;
};

} // namespace zelto
