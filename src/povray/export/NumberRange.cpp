#include "povray/export/NumberRange.h"

#include <algorithm>
#include <fmt/format.h>

namespace zelto {

namespace {

constexpr std::string_view kDecimalDigits = "0123456789";
// POV-Ray reads 255 characters; the rest is room for the decimals.
constexpr size_t kMostDigits = 245;

bool ContinuesWord(char c)
{
    return c == '_' || (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}

/// What stands from `first` up to `end` is a word of its own, in no string and no line comment.
bool IsToken(std::string_view text, size_t first, size_t end)
{
    if ((first > 0 && ContinuesWord(text[first - 1])) || (end < text.size() && ContinuesWord(text[end])))
        return false;
    bool isInString = false;
    for (size_t at = text.rfind('\n', first) + 1; at < first; ++at) {
        if (text[at] == '"')
            isInString = !isInString;
        else if (isInString && text[at] == '\\')
            ++at;
        else if (!isInString && text.substr(at).starts_with("//"))
            return false;
    }
    return !isInString;
}

bool HoldsToken(std::string_view text, std::string_view word)
{
    for (size_t at = text.find(word); at != std::string_view::npos; at = text.find(word, at + 1)) {
        if (IsToken(text, at, at + word.size()))
            return true;
    }
    return false;
}

} // namespace

bool HoldsOverlongNumber(std::string_view text)
{
    // Meshes make long texts, and a number of that length cannot slip between two samples.
    for (size_t sample = 0; sample < text.size(); sample += kMostDigits) {
        const size_t first = text.find_last_not_of(kDecimalDigits, sample) + 1;
        const size_t end = std::min(text.find_first_not_of(kDecimalDigits, sample), text.size());
        if (end > first + kMostDigits && IsToken(text, first, end))
            return true;
    }
    return false;
}

bool HoldsNumberOutOfRange(std::string_view text)
{
    return HoldsOverlongNumber(text) || HoldsToken(text, "inf") || HoldsToken(text, "nan");
}

bool NumberCheck::Check(std::string_view objectName, std::string_view text)
{
    if (!HoldsNumberOutOfRange(text))
        return true;
    NoteOutOfRange(fmt::format("The object '{}'", objectName));
    return false;
}

void NumberCheck::NoteOutOfRange(const std::string& owner)
{
    if (m_outOfRange.empty())
        m_outOfRange = owner;
}

} // namespace zelto
