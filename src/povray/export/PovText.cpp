#include "povray/export/PovText.h"

#include "foundation/Numbers.h"

#include <algorithm>

namespace zelto {

namespace {

constexpr int kDecimals = 6;

} // namespace

std::string PovNumber(double value)
{
    return FormatNumber(value, kDecimals);
}

std::string PovVector(const Vector3& vector, std::string_view separator)
{
    return fmt::format("<{1}{0}{2}{0}{3}>", separator, PovNumber(vector.x), PovNumber(vector.y), PovNumber(vector.z));
}

bool IsControlCharacter(char c)
{
    return static_cast<unsigned char>(c) < ' ' || c == '\x7f';
}

std::string BlockCommentText(std::string_view text)
{
    std::string safe;
    for (char c : text) {
        if ((c == '/' && safe.ends_with('*')) || (c == '*' && safe.ends_with('/')))
            safe += ' ';
        safe += c;
    }
    return safe;
}

std::string CommentText(std::string_view text)
{
    std::string safe = BlockCommentText(text);
    std::ranges::replace_if(safe, IsControlCharacter, ' ');
    return safe;
}

std::string PovFileName(std::string_view path)
{
    std::string quoted = "\"";
    for (char c : path) {
        if (c == '"')
            quoted += '\\';
        quoted += c == '\\' ? '/' : IsControlCharacter(c) ? ' ' : c;
    }
    return quoted + '"';
}

} // namespace zelto
