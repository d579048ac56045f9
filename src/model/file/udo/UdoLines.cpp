/*
 * Reads a text file line by line into one fixed buffer and hands out the content from the front.
 * `Next` fills the buffer, `m_rest` views what is left of the line, and the Take methods shorten
 * that view. What they leave is gone with the next line.
 */
#include "model/file/udo/UdoLines.h"

#include "foundation/text/Text.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace zelto {

namespace {

constexpr qint64 kMaxFileBytes = qint64{1} << 28;
constexpr std::string_view kBlanks = " \t\r\n";
constexpr std::string_view kByteOrderMark = "\xef\xbb\xbf";

} // namespace

UdoLines::UdoLines(const std::string& path) : m_file(path)
{
    m_file.OpenToRead(kMaxFileBytes);
}

bool UdoLines::Next()
{
    do {
        m_rest = {};
        const int64_t offset = m_file.pos();
        const qint64 length = m_file.readLine(m_line, sizeof m_line);
        if (length <= 0)
            return false;
        m_place = {offset, m_place.number + 1};
        m_rest = {m_line, static_cast<size_t>(length)};
        // Text beyond 511 bytes is dropped up to the line break; otherwise it would come back as a
        // line of its own and upset the numbering.
        for (char beyond = m_rest.back(); beyond != '\n' && m_file.getChar(&beyond);) {
        }
        if (m_rest.starts_with(kByteOrderMark))
            m_rest.remove_prefix(kByteOrderMark.size());
        Skip(kBlanks);
    } while (m_rest.empty() || m_rest.starts_with(';'));
    return true;
}

std::optional<UdoLines::Section> UdoLines::FindSection()
{
    while (!AtSection()) {
        if (!Next())
            return std::nullopt;
    }
    // "[cube:Vertices]" gives the name "cube" and the kind "VERTICES]", so a caller has to test
    // how the kind begins.
    const size_t colon = m_rest.find(':');
    if (colon == std::string_view::npos)
        return Section{};
    return Section{Trim(FromStoredText(m_rest.substr(1, colon - 1))),
                   ToUpper(Trim(FromStoredText(m_rest.substr(colon + 1))))};
}

void UdoLines::MoveTo(const Place& place)
{
    m_file.seek(place.offset);
    // `Next` adds the one again, so the line gets its stored number.
    m_place.number = place.number - 1;
    Next();
}

void UdoLines::Skip(std::string_view characters)
{
    m_rest.remove_prefix(std::min(m_rest.find_first_not_of(characters), m_rest.size()));
}

size_t UdoLines::TakeNumbers(std::span<double> numbers)
{
    size_t count = 0;
    // A slot that finds no number keeps what the caller put there. Commas and plus signs are
    // skipped first because `from_chars` accepts neither: "1, +2" gives 1 and 2.
    for (double number = 0; count < numbers.size(); numbers[count++] = number) {
        Skip(" \t,+");
        const auto [end, error] = std::from_chars(m_rest.data(), m_rest.data() + m_rest.size(), number);
        if (error != std::errc() || !std::isfinite(number))
            break;
        m_rest.remove_prefix(end - m_rest.data());
    }
    return count;
}

std::string UdoLines::TakeWord()
{
    Skip(kBlanks);
    std::string ends = " \t\r\n;";
    if (m_rest.starts_with('"') || m_rest.starts_with('\'')) {
        ends = {m_rest.front(), '\r', '\n'};
        m_rest.remove_prefix(1);
    }
    const std::string_view word = m_rest.substr(0, m_rest.find_first_of(ends));
    // One character more than the word, to take the closing quote or separator along.
    m_rest.remove_prefix(std::min(word.size() + 1, m_rest.size()));
    return FromStoredText(word);
}

bool UdoLines::TakeKeyword(std::string_view keyword)
{
    Skip(kBlanks);
    if (!EqualNoCase(m_rest.substr(0, keyword.size()), keyword))
        return false;
    m_rest.remove_prefix(keyword.size());
    return true;
}

} // namespace zelto
