#include "controls/commands/Shortcut.h"

#include "foundation/text/Text.h"

#include <QKeyEvent>

#include <algorithm>
#include <vector>

namespace zelto {
namespace {

struct NamedKey {
    std::uint16_t code;
    std::string name;
    int qtKey = 0; ///< 0 for a key that no keyboard here has.
    bool onKeypad = false;
};

constexpr bool kOnKeypad = true;

std::vector<NamedKey> MakeShortcutNameTable()
{
    // clang-format off
    std::vector<NamedKey> keys = {
        {1, "VK_LBUTTON"}, {2, "VK_RBUTTON"}, {3, "VK_CANCEL", Qt::Key_Cancel}, {4, "VK_MBUTTON"},
        {8, "BACKSPACE", Qt::Key_Backspace}, {9, "TAB", Qt::Key_Tab}, {12, "VK_CLEAR", Qt::Key_Clear},
        {13, "ENTER", Qt::Key_Return},
        {16, "SHIFT"}, {17, "CONTROL"}, {18, "MENU"}, {19, "PAUSE", Qt::Key_Pause}, {20, "CAPITAL", Qt::Key_CapsLock},
        {27, "ESCAPE", Qt::Key_Escape}, {32, "SPACE", Qt::Key_Space},
        {33, "PRIOR", Qt::Key_PageUp}, {34, "NEXT", Qt::Key_PageDown}, {35, "END", Qt::Key_End}, {36, "HOME", Qt::Key_Home},
        {37, "LEFT", Qt::Key_Left}, {38, "UP", Qt::Key_Up}, {39, "RIGHT", Qt::Key_Right}, {40, "DOWN", Qt::Key_Down},
        {41, "VK_SELECT", Qt::Key_Select}, {42, "PRINT", Qt::Key_Printer}, {43, "EXECUTE", Qt::Key_Execute},
        {44, "SNAPSHOT", Qt::Key_Print}, {45, "INSERT", Qt::Key_Insert}, {46, "DELETE", Qt::Key_Delete},
        {47, "VK_HELP", Qt::Key_Help},
        {91, "VK_LWIN", Qt::Key_Super_L}, {92, "VK_RWIN", Qt::Key_Super_R}, {93, "VK_APPS", Qt::Key_Menu},
        {106, "MULTIPLY", Qt::Key_Asterisk, kOnKeypad}, {107, "ADD", Qt::Key_Plus, kOnKeypad},
        {108, "SEPARATOR", Qt::Key_Comma, kOnKeypad}, {109, "SUBTRACT", Qt::Key_Minus, kOnKeypad},
        {110, "DECIMAL", Qt::Key_Period, kOnKeypad}, {111, "DIVIDE", Qt::Key_Slash, kOnKeypad},
        {144, "NUMLOCK", Qt::Key_NumLock}, {145, "SCROLL", Qt::Key_ScrollLock},
        {246, "VK_ATTN"}, {247, "VK_CRSEL"}, {248, "VK_EXSEL"}, {249, "VK_EREOF"}, {250, "VK_PLAY", Qt::Key_Play},
        {251, "VK_ZOOM", Qt::Key_Zoom}, {252, "VK_NONAME"}, {253, "VK_PA1"}, {254, "VK_OEM_CLEAR"},
    };
    // clang-format on
    constexpr int kFirstNumpadCode = 96;
    constexpr int kFirstFunctionCode = 112;
    constexpr int kFunctionKeys = 24;
    const auto add = [&](int code, std::string name, int qtKey, bool onKeypad = false) {
        keys.push_back({static_cast<std::uint16_t>(code), std::move(name), qtKey, onKeypad});
    };
    for (char digit = '0'; digit <= '9'; ++digit) {
        add(digit, {digit}, digit);
        add(kFirstNumpadCode + digit - '0', std::string("NUMPAD") + digit, digit, kOnKeypad);
    }
    for (char letter = 'A'; letter <= 'Z'; ++letter)
        add(letter, {letter}, letter);
    for (int i = 0; i < kFunctionKeys; ++i)
        add(kFirstFunctionCode + i, 'F' + std::to_string(i + 1), Qt::Key_F1 + i);
    return keys;
}

template <class Predicate>
const NamedKey* FindKey(Predicate matches)
{
    static const std::vector<NamedKey> kShortcutNameTable = MakeShortcutNameTable();
    const auto found = std::ranges::find_if(kShortcutNameTable, matches);
    return found == kShortcutNameTable.end() ? nullptr : &*found;
}

struct NamedModifier {
    Shortcut::Modifier flag;
    std::string_view name;
    Qt::KeyboardModifier qtModifier;
};

constexpr NamedModifier kModifiers[] = {
    {Shortcut::Ctrl, "Ctrl", Qt::ControlModifier},
    {Shortcut::Alt, "Alt", Qt::AltModifier},
    {Shortcut::Shift, "Shift", Qt::ShiftModifier},
};

/// The digit or Latin letter at the key's place on the keyboard, for layouts that type something else there: a sign
/// in the row of digits, or a letter of another script. 0 for all other keys.
std::uint16_t KeyAtPlace(const QKeyEvent& event)
{
    struct Row {
        quint32 firstScanCode;
        std::string_view keys;
    };
    constexpr Row kRows[] = {{10, "1234567890"}, {24, "QWERTYUIOP"}, {38, "ASDFGHJKL"}, {52, "ZXCVBNM"}};

    const bool otherScript = event.key() > Qt::Key_ydiaeresis && event.key() < Qt::Key_Escape;
    for (const auto& [first, keys] : kRows) {
        if (const quint32 place = event.nativeScanCode() - first; place < keys.size())
            return otherScript || keys[place] <= '9' ? keys[place] : 0;
    }
    return 0;
}

} // namespace

std::string_view GetKeyName(std::uint16_t key)
{
    const NamedKey* found = FindKey([&](const NamedKey& named) { return named.code == key; });
    return found ? found->name : std::string_view();
}

std::uint16_t GetKeyCode(std::string_view name)
{
    const NamedKey* found = FindKey([&](const NamedKey& named) { return EqualNoCase(named.name, name); });
    return found ? found->code : 0;
}

Shortcut ParseShortcut(std::string_view text)
{
    Shortcut shortcut;
    while (!text.empty()) {
        const std::string_view word = text.substr(0, text.find_first_of("+-"));
        text.remove_prefix(std::min(word.size() + 1, text.size()));
        const auto modifier =
            std::ranges::find_if(kModifiers, [&](const NamedModifier& named) { return EqualNoCase(named.name, word); });
        if (modifier != std::end(kModifiers))
            shortcut.modifiers |= modifier->flag;
        else if (const std::uint16_t key = GetKeyCode(word))
            shortcut.key = key;
    }
    return shortcut;
}

std::string FormatShortcutModifiers(std::uint8_t modifiers)
{
    std::string text;
    for (const NamedModifier& modifier : kModifiers) {
        if (modifiers & modifier.flag)
            text.append(text.empty() ? "" : "-").append(modifier.name);
    }
    return text;
}

std::string FormatShortcut(Shortcut shortcut)
{
    std::string text = FormatShortcutModifiers(shortcut.modifiers);
    const std::string_view name = GetKeyName(shortcut.key);
    if (name.empty())
        return text;
    if (!text.empty())
        text += '-';
    return text + name.front() + QByteArray(name.data() + 1, std::ssize(name) - 1).toLower().toStdString();
}

Qt::KeyboardModifiers KeyboardModifiersOf(Shortcut shortcut)
{
    Qt::KeyboardModifiers held;
    for (const NamedModifier& modifier : kModifiers)
        held.setFlag(modifier.qtModifier, shortcut.modifiers & modifier.flag);
    return held;
}

Shortcut ShortcutOf(const QKeyEvent& event)
{
    Shortcut shortcut;
    if (event.modifiers() & Qt::MetaModifier)
        return shortcut; // the desktop's
    for (const NamedModifier& modifier : kModifiers) {
        if (event.modifiers() & modifier.qtModifier)
            shortcut.modifiers |= modifier.flag;
    }

    const int qtKey = event.key() == Qt::Key_Enter     ? Qt::Key_Return
                      : event.key() == Qt::Key_Backtab ? Qt::Key_Tab
                                                       : event.key();
    const auto find = [qtKey](bool onKeypad) {
        return FindKey([=](const NamedKey& key) { return key.qtKey == qtKey && key.onKeypad == onKeypad; });
    };
    const NamedKey* key = event.modifiers() & Qt::KeypadModifier ? find(kOnKeypad) : nullptr;
    if (!key)
        key = find(!kOnKeypad);
    shortcut.key = key && qtKey != 0 ? key->code : KeyAtPlace(event);
    return shortcut;
}

} // namespace zelto
