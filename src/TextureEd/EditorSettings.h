#pragma once

// What the windows of the materials editor remember from one start to the next, by the name of its value.

#include <string>

class QWidget;

namespace zelto {

/// Leaves the window as it is when nothing is stored, or the screen on which it stood is gone.
void RestoreEditorPlacement(const char* name, QWidget& window);
void SaveEditorPlacement(const char* name, const QWidget& window);
bool ReadEditorSwitch(const char* name, bool otherwise);
void SaveEditorSwitch(const char* name, bool on);
std::string ReadEditorText(const char* name, const std::string& otherwise);
void SaveEditorText(const char* name, const std::string& text);

} // namespace zelto
