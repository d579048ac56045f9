#pragma once

namespace zelto {

class ExportRun;
class Patch;

/// The patch's statement up to its modifiers, for which it leaves the text indented. In a group it is a declaration.
/// Its wire must not be empty. A progress step lies between each two sub-patches.
void OpenPatch(ExportRun& run, const Patch& patch);

} // namespace zelto
