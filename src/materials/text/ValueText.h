#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace zelto {

class CTextStream;
struct Vector3;

/// The blanks in front of a line at that depth.
inline std::string Indent(int level)
{
    return std::string(size_t(level) * 3, ' ');
}

/// Six decimals, without trailing zeros. POV-Ray has no word for a number that is not finite: that is 0.
std::string NumberText(double value);
/// Whether `NumberText` makes a zero of it.
bool IsWrittenAsZero(double value);
/// "<x, y, z>"
std::string VectorText(const Vector3& vector);
void WriteVectorText(CTextStream& out, const Vector3& vector);
/// A line "keyword value" with its line break.
void WriteValueLine(CTextStream& out, int indent, std::string_view keyword, double value);

/// Lines that stand at one depth, gathered before it is known how many there are.
class TextLines {
public:
    void Add(std::string line) { m_lines.push_back(std::move(line)); }
    /// "keyword value"
    void Add(std::string_view keyword, double value);
    void Add(std::string_view keyword, int value);
    void Add(std::string_view keyword, const Vector3& value);
    /// The same, unless the member is as in the prototype.
    template <class Values, class Value>
    void AddChanged(std::string_view keyword, const Values& values, Value Values::*member)
    {
        static const Values prototype;
        if (values.*member != prototype.*member)
            Add(keyword, values.*member);
    }

    bool IsEmpty() const { return m_lines.empty(); }
    /// With a line break between two lines, and before the first one when a line is started.
    void Write(CTextStream& out, int indent, bool lineStarted = false) const;

private:
    std::vector<std::string> m_lines;
};

bool IsControlCharacter(char c);
/// The text with a blank in every "/*" and "*/", so that it can neither open nor close a comment.
std::string BlockCommentText(std::string_view text);
/// The same, and without control characters, so that it stays on its line. For every raw name in a comment.
std::string CommentText(std::string_view text);
/// The path in double quotes, which nothing in it can close.
std::string PovFileName(std::string_view path);
/// The keyword under which POV-Ray reads a picture with this path's extension; empty for an unknown one.
std::string_view ImageKeywordOf(std::string_view path);

} // namespace zelto
