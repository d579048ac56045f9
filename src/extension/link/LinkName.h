#pragma once

#include <string>
#include <string_view>

namespace zelto {

/// Programs that start with the same value in this environment variable find each other, and no
/// others. Without it, those of one user that have the same XDG_RUNTIME_DIR do.
inline constexpr char kLinkVariable[] = "ZELTO_LINK";

/// The system-wide name of something that a modeller and its POV-Ray share.
std::string LinkName(std::string_view what);
/// The folder for files that are memory: the user's runtime folder, where nobody else can take a name first, or else
/// the one that all users share. Ends with a separator.
std::string SharedMemoryFolder();
/// How all such names of this user begin.
std::string UserLinkName(std::string_view what);

} // namespace zelto
