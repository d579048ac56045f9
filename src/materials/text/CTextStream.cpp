/*
 * Writes and reads line-based text through a back end that each opening replaces. Writing turns
 * line feeds into CR LF. Reading loads the whole back end at the first line, then cuts it into
 * lines; ReadNextLine strips the comment and sets the quoted string aside, and the token readers
 * work through what remains. Success is kept in m_ok, which a failed step clears and only another
 * opening sets again.
 */
#include "materials/text/CTextStream.h"

#include "foundation/text/Numbers.h"
#include "foundation/text/Text.h"
#include "materials/spare/CIOFileImpl.h"
#include "materials/text/CIOKeyFilter.h"
#include "materials/text/CIOMemoryImpl.h"

#include <algorithm>
#include <charconv>

namespace zelto {

namespace {

constexpr auto npos = std::string::npos;

std::string ToUpperAscii(std::string text)
{
    for (char& c : text)
        if (c >= 'a' && c <= 'z')
            c += 'A' - 'a';
    return text;
}

// Semicolons inside quotes do not count: "a 'b;c' ; d" is cut to "a 'b;c' ". After a quote that is
// never closed, the rest of the line stays.
std::string_view CutComment(std::string_view line)
{
    bool inQuotes = false;
    for (size_t i = 0; i < line.size(); ++i) {
        inQuotes ^= line[i] == '\'';
        if (line[i] == ';' && !inQuotes)
            return line.substr(0, i);
    }
    return line;
}

/// Takes the number that the text starts with off it; 0 when there is none.
template <typename Number>
Number TakeNumber(std::string_view& text)
{
    // from_chars does not accept a leading plus sign.
    if (text.starts_with('+'))
        text.remove_prefix(1);
    Number value = 0;
    // Without a number the pointer stays at the start and nothing is removed. A number out of
    // range is removed, but the value stays 0.
    text.remove_prefix(std::from_chars(text.data(), text.data() + text.size(), value).ptr - text.data());
    return value;
}

} // namespace

// The back end must not be null. It is used as it is, without the key filter.
CTextStream::CTextStream(std::unique_ptr<CIOImpl> backEnd) : m_backEnd(std::move(backEnd)), m_ok(m_backEnd->IsOk()) {}

CIOImpl& CTextStream::Adopt(std::unique_ptr<CIOImpl> backEnd)
{
    // Closing first flushes the old back end and drops its read state, so no line of the old text
    // is left. It also clears m_ok, which is why the openings set that afterwards.
    Close();
    // Each opening gets a new filter, whose key position and feedback start afresh.
    m_backEnd = m_filterKey ? std::make_unique<CIOKeyFilter>(std::move(backEnd), *m_filterKey) : std::move(backEnd);
    return *m_backEnd;
}

bool CTextStream::OpenFileRead(const std::string& path)
{
    return m_ok = Adopt(std::make_unique<CIOFileImpl>(path, false)).OpenRead();
}

bool CTextStream::OpenFileWrite(const std::string& path, bool append)
{
    return m_ok = Adopt(std::make_unique<CIOFileImpl>(path, append)).OpenWrite();
}

bool CTextStream::OpenMemoryRead(std::string_view bytes)
{
    return m_ok = Adopt(std::make_unique<CIOMemoryImpl>(bytes)).OpenRead();
}

bool CTextStream::OpenMemoryWrite()
{
    return m_ok = Adopt(std::make_unique<CIOMemoryImpl>()).OpenWrite();
}

bool CTextStream::Close()
{
    // False as well when nothing was open.
    const bool complete = m_backEnd && m_backEnd->Flush();
    m_backEnd.reset();
    m_ok = false;
    m_read = {};
    return complete;
}

bool CTextStream::WriteString(std::string_view text)
{
    // "a\nb" goes out as "a", CR LF and "b". A carriage return in the text passes unchanged, so
    // callers end their lines with a bare line feed.
    for (size_t end = text.find('\n'); m_ok && end != npos; end = text.find('\n')) {
        m_ok = m_backEnd->Write(text.substr(0, end)) && m_backEnd->Write("\r\n");
        text.remove_prefix(end + 1);
    }
    return m_ok = m_ok && (text.empty() || m_backEnd->Write(text));
}

bool CTextStream::WriteDouble(double value, std::string_view format)
{
    const auto translated = TranslatePrintf(format, NumberKind::Real);
    // A stream that had already failed stays so, because Printf ends in WriteString, which tests
    // m_ok.
    return m_ok = translated && Printf(fmt::runtime(*translated), value);
}

bool CTextStream::WriteLong(int value, std::string_view format)
{
    const auto translated = TranslatePrintf(format, NumberKind::Integer);
    return m_ok = translated && Printf(fmt::runtime(*translated), value);
}

bool CTextStream::ReadLine()
{
    // An optional tells text that was not loaded yet from text that is empty. A failed load leaves
    // it empty, which then reads as the end.
    if (!m_read.text) {
        m_read.text.emplace(m_backEnd->GetSize(), '\0');
        if (!m_backEnd->Read(*m_read.text))
            m_read.text->clear();
    }
    const std::string& text = *m_read.text;
    if (m_read.nextLine >= text.size())
        return false;
    const size_t end = std::min(text.find('\r', m_read.nextLine), text.size());
    m_read.rawLine = text.substr(m_read.nextLine, end - m_read.nextLine);
    // Skips two characters for CR LF, one for a lone CR. In "ab\r\ncd" the second line starts at
    // 4; it has no line end, so the next start is 7, past the size of 6, and reading stops.
    m_read.nextLine = end + (text.compare(end, 2, "\r\n") == 0 ? 2 : 1);
    return true;
}

bool CTextStream::ReadNextLine(bool skipEmpty)
{
    if (!m_ok)
        return false;
    do {
        m_read.eof = !ReadLine();
        if (m_read.eof)
            return m_ok = false;
        // The test for an empty line comes before the quoted string is taken out, so a line that
        // holds only such a string is not skipped.
        m_read.casedLine = Trim(CutComment(m_read.rawLine));
    } while (skipEmpty && m_read.casedLine.empty());
    m_read.nextToken = 0;
    TakeQuotedString();
    return true;
}

// Moves the first quoted string out of the line, so that blanks in it do not split tokens: "name
// 'a b' 3" leaves "name  3" and the string "a b". Without a closing quote the string runs to the
// end of the line. Two adjacent quotes anywhere in the line make it empty.
void CTextStream::TakeQuotedString()
{
    std::string& line = m_read.casedLine;
    m_read.quoted.clear();
    const size_t open = line.find('\'');
    if (open == npos)
        return;
    const size_t close = std::min(line.find('\'', open + 1), line.size());
    if (line.find("''") == npos)
        m_read.quoted = line.substr(open + 1, close - open - 1);
    line.erase(open, close + 1 - open);
}

bool CTextStream::ReadTokenCased(std::string& token)
{
    token.clear();
    const size_t start = m_read.casedLine.find_first_not_of(' ', m_read.nextToken);
    if (!m_ok || start == npos)
        return m_ok = false;
    // After the last token this is npos, from which the next search finds nothing, so the stream
    // fails there. Only blanks separate tokens, not tabs.
    m_read.nextToken = m_read.casedLine.find(' ', start);
    token = m_read.casedLine.substr(start, m_read.nextToken - start);
    return true;
}

bool CTextStream::ReadToken(std::string& upperCased)
{
    // The result can be ignored: m_ok holds it, and on failure the token is empty.
    ReadTokenCased(upperCased);
    upperCased = ToUpperAscii(upperCased);
    return m_ok;
}

// Only a missing token fails. One without a number gives 0, and whatever follows the number is
// ignored.
bool CTextStream::ReadDouble(double& value)
{
    std::string token;
    ReadTokenCased(token);
    std::string_view rest = token;
    value = TakeNumber<double>(rest);
    return m_ok;
}

bool CTextStream::ReadLong(int& value)
{
    std::string token;
    ReadTokenCased(token);
    std::string_view rest = token;
    value = TakeNumber<int>(rest);
    return m_ok;
}

bool CTextStream::ReadPercent(double& fraction)
{
    ReadDouble(fraction);
    // Both "50" and "50%" give 0.5, since ReadDouble ignores the sign after the number.
    fraction /= 100;
    return m_ok;
}

// "3.1.5" gives 3, 1 and 5. "3.1" fails for want of the second dot and "3.1.5b" for what is left
// over, but by then the numbers have been overwritten. A part without digits counts as 0.
bool CTextStream::ReadVersion(int& major, int& minor, int& patch)
{
    std::string token;
    if (!ReadTokenCased(token))
        return false;
    std::string_view rest = token;
    for (int* part : {&major, &minor}) {
        *part = TakeNumber<int>(rest);
        if (!rest.starts_with('.'))
            return m_ok = false;
        rest.remove_prefix(1);
    }
    patch = TakeNumber<int>(rest);
    return m_ok = rest.empty();
}

// Does not use the string up, so it can be asked for again until the next line is read. A line
// without one gives an empty text and still succeeds.
bool CTextStream::ReadQuoted(std::string& text) const
{
    text = m_ok ? m_read.quoted : std::string();
    return m_ok;
}

// Does not move past the head line it finds, so a caller has to read on before asking for the next
// section.
bool CTextStream::ReadSection(std::string& name, bool keepCase)
{
    while (!AtSectionOrEof())
        if (!ReadNextLine(true))
            return false;
    if (m_read.eof)
        return false;
    // "[Scene] ; x" has its bracket at 6, so five characters from 1 give "Scene". Without a
    // closing bracket the rest of the line is the name.
    name = m_read.rawLine.substr(1, m_read.rawLine.find(']') - 1);
    if (!keepCase)
        name = ToUpperAscii(name);
    return true;
}

bool CTextStream::FindSection(std::string_view name)
{
    // The closing bracket is part of the comparison, so "[Scene]" does not match "[Scene2]".
    const std::string head = ToUpperAscii(fmt::format("[{}]", name));
    // The search runs forward from the current line, and when it finds nothing the stream has
    // failed at its end. The end is tested first because the last line is still held there.
    while (m_read.eof || !ToUpperAscii(m_read.casedLine).starts_with(head))
        if (!ReadNextLine(true))
            return false;
    return true;
}

} // namespace zelto
