#pragma once

#include "support/window/AppDriver.h"

namespace zelto::test {

/// Copies all example plugins into the plugin folder, and starts the program again.
inline void RestartWithExamplePlugins(AppDriver& app)
{
    for (const std::string name : {"star.so", "pipe.so", "obj.so", "floor.so"})
        WriteFile(app.Home().File("Plugins/" + name), ReadFile(BuildFile("examples/plugins/" + name)));
    app.Restart();
}

} // namespace zelto::test
