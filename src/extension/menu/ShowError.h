#pragma once

#include <string>

namespace zelto {

/// A message box; in a program without windows a line on standard error.
void ShowError(const std::string& text);

/// Whether the program that loaded the library can show windows.
bool HasWindows();

} // namespace zelto
