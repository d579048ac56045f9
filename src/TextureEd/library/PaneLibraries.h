#pragma once

#include <string>

namespace zelto {

/// The paths of the libraries in the manager's two panes; empty for a pane that shows none.
struct PaneLibraries {
    std::string left;
    std::string right;
};

} // namespace zelto
