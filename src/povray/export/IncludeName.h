#pragma once

#include <string>
#include <string_view>

namespace zelto {

// povray looks for an include file beside the scene before it takes one of its own. So the materials of a scene called
// "Colors" must not lie in "colors.inc", or no scene in that folder would find povray's colors.

/// What the include file for the materials of a scene is called that goes into `folder`. Those that earlier exports
/// have left there under names of povray's are renamed, since the user may have protected materials in them.
std::string ChooseIncludeName(const std::string& folder, std::string_view sceneName);

} // namespace zelto
