#pragma once

#include <string>

namespace zelto {

struct TracingSwitches {
    bool toDebugger = false; ///< Standard error.
    bool toFile = false;
};

TracingSwitches ReadTracingSwitches();
/// "ZeltoDLL.err" in the user's state folder.
std::string TraceFilePath();

bool ReadExtensionEnabled();
void WriteExtensionEnabled(bool enabled);

/// The modeller's home folder as it last noted it; empty when it never ran.
std::string ReadModellerHome();

} // namespace zelto
