#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace zelto {

/// Walks a text line by line. The tokens of a line are its words without the comment (from ";") and without its
/// quoted string (the first text in single quotes). A line that begins with "[" names a section.
class LineReader {
public:
    LineReader() = default;
    explicit LineReader(std::string bytes) : m_bytes(std::move(bytes)) {}

    /// False past the last line.
    bool NextLine();
    bool AtEnd() const { return m_atEnd; }
    int GetLineNumber() const { return m_lineNumber; }

    /// As read, with its line end.
    const std::string& GetLine() const { return m_line; }
    /// Nothing but blanks and a comment.
    bool IsEmptyLine() const { return m_tokens.empty() && !m_hasQuotes; }
    const std::string& GetQuotedString() const { return m_quoted; }
    std::optional<std::string> GetSectionName() const;
    std::optional<std::string> NextToken();

private:
    void Reduce();

    std::string m_bytes;
    std::size_t m_position = 0;
    int m_lineNumber = 0;
    bool m_atEnd = false;
    std::string m_line;
    std::string m_quoted;
    bool m_hasQuotes = false;
    std::vector<std::string> m_tokens;
    std::size_t m_nextToken = 0;
};

} // namespace zelto
