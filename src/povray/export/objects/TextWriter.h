#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace zelto {

class ExportRun;
class TrueType;

/// Pairs of a character and the code that is written for it.
using CharacterMapping = std::span<const std::pair<uint16_t, uint16_t>>;

/// A POV-Ray expression for a UTF-8 text: a quoted string, or a `concat` of such and of `chr` calls. With `remap` the
/// characters that the mapping lists become codes; without, those above 127.
std::string MakePovTextString(const std::string& text, bool remap, CharacterMapping mapping = {});

/// POV-Ray would stop or crash on its font. One that is only not found here may lie in POV-Ray's own folders.
bool HasUnusableFont(const TrueType& text);

/// The text's statement up to its modifiers, for which it leaves the text indented.
void OpenText(ExportRun& run, const TrueType& text);

} // namespace zelto
