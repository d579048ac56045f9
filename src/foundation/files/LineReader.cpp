/*
 * Cuts a text held in memory into lines, and the current line into a quoted string and words.
 * NextLine must come first, since it fetches the line and has Reduce rebuild both. GetSectionName
 * looks at the raw line instead and uses up no token.
 */
#include "foundation/files/LineReader.h"

#include "foundation/text/Text.h"

#include <algorithm>

namespace zelto {

bool LineReader::NextLine()
{
    m_atEnd = m_position == m_bytes.size();
    std::size_t end = std::min(m_bytes.find_first_of("\r\n", m_position), m_bytes.size());
    // The pair "\r\n" is one line end; taken as two it would add an empty line.
    if (end < m_bytes.size())
        end += m_bytes.compare(end, 2, "\r\n") == 0 ? 2 : 1;

    m_line = FromStoredText(std::string_view(m_bytes).substr(m_position, end - m_position));
    m_position = end;
    if (!m_atEnd)
        ++m_lineNumber;
    Reduce();
    return !m_atEnd;
}

void LineReader::Reduce()
{
    constexpr auto npos = std::string::npos;
    std::string text = m_line;
    // Closed quotes are skipped, so a ";" inside them starts no comment: "a 'x;y' b ; c" has the
    // quoted string "x;y" and the words "a" and "b".
    for (auto at = text.find_first_of(";'"); at != npos; at = text.find_first_of(";'", at + 1)) {
        if (text[at] == ';')
            text.resize(at);
        else if (const auto close = text.find('\'', at + 1); close != npos)
            at = close;
    }

    const auto open = text.find('\'');
    const auto close = open == npos ? npos : text.find('\'', open + 1);
    m_hasQuotes = close != npos;
    m_quoted = m_hasQuotes ? text.substr(open + 1, close - open - 1) : "";
    if (m_hasQuotes)
        std::fill_n(text.begin() + open, close - open + 1, ' ');

    m_tokens = Split(text, " \t\r\n");
    m_nextToken = 0;
}

std::optional<std::string> LineReader::GetSectionName() const
{
    if (!m_line.starts_with('['))
        return std::nullopt;
    return m_line.substr(1, m_line.find_first_of("]\r\n") - 1);
}

std::optional<std::string> LineReader::NextToken()
{
    if (m_nextToken == m_tokens.size())
        return std::nullopt;
    return m_tokens[m_nextToken++];
}

} // namespace zelto
