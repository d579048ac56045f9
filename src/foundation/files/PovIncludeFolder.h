#pragma once

#include <string>

namespace zelto {

/// With the include files that came with the installed POV-Ray; empty when there is none.
std::string FindPovIncludeFolder();

} // namespace zelto
