#pragma once

#include <Qt>

#include <cstdint>
#include <string>
#include <string_view>

class QKeyEvent;

namespace zelto {

/// A key with its modifiers, in the codes of the command list files.
struct Shortcut {
    enum Modifier : std::uint8_t { VirtualKey = 0x01, Shift = 0x04, Ctrl = 0x08, Alt = 0x10 };

    std::uint8_t modifiers = VirtualKey;
    std::uint16_t key = 0; ///< 0: modifiers only, which no key stroke matches.

    bool operator==(const Shortcut&) const = default;
};

/// Empty for a code without a name.
std::string_view GetKeyName(std::uint16_t key);

/// Case is ignored; 0 for an unknown name.
std::uint16_t GetKeyCode(std::string_view name);

/// Reads "Ctrl+Shift+F" or "ctrl-shift-f". Unknown words are passed over.
Shortcut ParseShortcut(std::string_view text);

/// "Ctrl-Alt-Shift", or the part of it that is set.
std::string FormatShortcutModifiers(std::uint8_t modifiers);

/// "Ctrl-Shift-F", "Delete", "Ctrl".
std::string FormatShortcut(Shortcut shortcut);

Qt::KeyboardModifiers KeyboardModifiersOf(Shortcut shortcut);

/// The stroke of a key event; its key is 0 when the files have no name for it.
Shortcut ShortcutOf(const QKeyEvent& event);

} // namespace zelto
