#pragma once

// What holds for every scene, however it came about. Each of these fails the running test otherwise.

#include <string>

namespace zelto::test {

class AppDriver;

/// Saves the open scene, reads it into a document of its own and saves that: the bytes are equal.
void ExpectCopyReadsBack(AppDriver& app);
/// The same through the window, which forgets its undo steps and leaves its edit mode.
void ExpectSceneReopens(AppDriver& app);
/// No file of the export holds "nan" or "inf", whether it is refused or not.
/// Gives the scene file, or nothing after a refusal.
std::string ExpectExportOfNumbers(AppDriver& app);

} // namespace zelto::test
