#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace zelto {

/// Declares as `texture` what a text of the user's declares as `material`: its layers with its transformations, and
/// no interior. None unless the text spells out a texture block in that material.
std::optional<std::string> DeclareTextureOf(std::string_view text, std::string_view material, std::string_view texture);

} // namespace zelto
