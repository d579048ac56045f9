#pragma once

#include <string>

class QWidget;

namespace zelto {

/// What windows of the materials editor remember from one start to the next: the values below one settings key.
class EditorSettings {
public:
    constexpr explicit EditorSettings(const char* key) : m_key(key) {}

    /// Leaves the window as it is when nothing is stored, or the screen on which it stood is gone.
    void RestorePlacement(const char* name, QWidget& window) const;
    void SavePlacement(const char* name, const QWidget& window) const;
    bool ReadSwitch(const char* name, bool otherwise) const;
    void SaveSwitch(const char* name, bool on) const;
    std::string ReadText(const char* name, const std::string& otherwise) const;
    void SaveText(const char* name, const std::string& text) const;

private:
    const char* m_key;
};

inline constexpr EditorSettings kEditorSettings("TextureEditor");
inline constexpr EditorSettings kManagerSettings("TextureLibrary");

} // namespace zelto
