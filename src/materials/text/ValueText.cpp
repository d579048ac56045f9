/*
 * Turns numbers, vectors, comments and file names into text for a scene. The vector and line
 * writers and TextLines format real numbers through NumberText, so they share its rounding and its
 * treatment of values that are not finite. TextLines gathers lines first and puts indents and line
 * breaks in only when it writes them.
 */
#include "materials/text/ValueText.h"

#include "foundation/Maths.h"
#include "foundation/text/Numbers.h"
#include "foundation/text/Text.h"
#include "materials/text/CTextStream.h"

#include <algorithm>
#include <cmath>

namespace zelto {

std::string NumberText(double value)
{
    return FormatNumber(std::isfinite(value) ? value : 0, 6);
}

bool IsWrittenAsZero(double value)
{
    // Compares the text itself, so the answer follows the rounding of NumberText. The absolute
    // value keeps a minus sign out of the comparison.
    return NumberText(std::abs(value)) == "0.0";
}

std::string VectorText(const Vector3& vector)
{
    return fmt::format("<{}, {}, {}>", NumberText(vector.x), NumberText(vector.y), NumberText(vector.z));
}

void WriteVectorText(CTextStream& out, const Vector3& vector)
{
    out.WriteString(VectorText(vector));
}

void WriteValueLine(CTextStream& out, int indent, std::string_view keyword, double value)
{
    out.Printf("{}{} {}\n", Indent(indent), keyword, NumberText(value));
}

void TextLines::Add(std::string_view keyword, double value)
{
    Add(fmt::format("{} {}", keyword, NumberText(value)));
}

void TextLines::Add(std::string_view keyword, int value)
{
    Add(fmt::format("{} {}", keyword, value));
}

void TextLines::Add(std::string_view keyword, const Vector3& value)
{
    Add(fmt::format("{} {}", keyword, VectorText(value)));
}

void TextLines::Write(CTextStream& out, int indent, bool lineStarted) const
{
    // The exchange gives the first line a break only if the caller had started one, and each later
    // line a break in front. None follows the last line, so the caller has to end it.
    for (const std::string& line : m_lines)
        out.Printf("{}{}{}", std::exchange(lineStarted, true) ? "\n" : "", Indent(indent), line);
}

bool IsControlCharacter(char c)
{
    // Where char is signed, the bytes of UTF-8 letters are negative and would count as control
    // characters without the cast.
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
    // Replaces one character by one blank, so no new comment mark can form after the pairs were
    // split.
    std::ranges::replace_if(safe, IsControlCharacter, ' ');
    return safe;
}

std::string PovFileName(std::string_view path)
{
    std::string quoted = "\"";
    for (char c : path) {
        if (c == '"')
            quoted += '\\';
        // Backslashes become slashes, so the only ones in the result are those put before a quote:
        // C:\a"b gives "C:/a\"b".
        quoted += c == '\\' ? '/' : IsControlCharacter(c) ? ' ' : c;
    }
    return quoted + '"';
}

std::string_view ImageKeywordOf(std::string_view path)
{
    static constexpr std::pair<std::string_view, std::string_view> kKeywords[] = {
        {".bmp", "sys"},   {".exr", "exr"},  {".gif", "gif"},  {".hdr", "hdr"},  {".iff", "iff"},
        {".jpeg", "jpeg"}, {".jpg", "jpeg"}, {".pgm", "pgm"},  {".png", "png"},  {".pot", "pot"},
        {".ppm", "ppm"},   {".tga", "tga"},  {".tif", "tiff"}, {".tiff", "tiff"}};
    // Case does not matter: "Wood.JPG" gives "jpeg". The view that is returned points into the
    // static table, not into this local name.
    const std::string name = ToLower(path);
    for (const auto& [extension, keyword] : kKeywords)
        if (name.ends_with(extension))
            return keyword;
    return {};
}

} // namespace zelto
