/*
 * Cuts, compares and converts UTF-8 text. Counting and cutting work on the bytes and find the
 * characters by their first bytes, while case and Latin-1 go through Qt's wide strings.
 * `ToStoredText` and `FromStoredText` belong together: the writer uses Latin-1 only where the
 * reader's test for valid UTF-8 will not mistake it. `MakePOVIdentifier` replaces characters by a
 * table and writes the remaining unsuitable ones as hexadecimal numbers.
 */
#include "foundation/text/Text.h"

#include "foundation/text/QtText.h"

#include <QList>

#include <algorithm>
#include <fmt/format.h>

namespace zelto {

namespace {

bool IsAscii(std::string_view text)
{
    return std::ranges::all_of(text, [](unsigned char byte) { return byte < 0x80; });
}

bool StartsCharacter(char byte)
{
    // Bytes of the form 10xxxxxx continue a character; all others begin one.
    return (byte & 0xc0) != 0x80;
}

bool IsUtf8(std::string_view bytes)
{
    return QByteArrayView(bytes.data(), std::ssize(bytes)).isValidUtf8();
}

/// Where the character of that number begins; the size when there are fewer.
std::size_t OffsetOfCharacter(std::string_view text, std::size_t number)
{
    for (std::size_t offset = 0; offset < text.size(); ++offset) {
        // The number is counted down only at first bytes, because `&&` stops before it elsewhere.
        // In "äb" character 1 begins at offset 2.
        if (StartsCharacter(text[offset]) && number-- == 0)
            return offset;
    }
    return text.size();
}

int CompareNoCase(std::string_view a, std::string_view b)
{
    return QAnyStringView::compare(QUtf8StringView(a.data(), std::ssize(a)), QUtf8StringView(b.data(), std::ssize(b)),
                                   Qt::CaseInsensitive);
}

// The left side is a set of characters, not a sequence: "+" and "%" both give "P". The first entry
// that holds the character wins.
const struct {
    std::u32string_view characters;
    std::string_view replacement;
} kIdentifierReplacements[] = {
    {U" ", "_"},  {U"+%", "P"}, {U"-", "M"},     {U"\\", "b"}, {U"/", "f"},  {U"#", "H"},    {U"!", "X"},
    {U"&", "A"},  {U"?'", "Q"}, {U"$)]>}", "D"}, {U".", "d"},  {U",", "c"},  {U"=;", "e"},   {U"\"`", "q"},
    {U"|", "I"},  {U":", "o"},  {U"*", "s"},     {U"~", "T"},  {U"@", "at"}, {U"ß", "ss"},   {U"ä", "ae"},
    {U"ö", "oe"}, {U"ü", "ue"}, {U"Ä", "Ae"},    {U"Ö", "Oe"}, {U"Ü", "Ue"}, {U"([<{", "C"},
};

} // namespace

std::string Trim(std::string_view text)
{
    constexpr std::string_view kBlanks = " \t\r\n";
    text.remove_prefix(std::min(text.find_first_not_of(kBlanks), text.size()));
    return std::string(text.substr(0, text.find_last_not_of(kBlanks) + 1));
}

std::vector<std::string> Split(std::string_view text, std::string_view separators)
{
    std::vector<std::string> parts;
    for (auto start = text.find_first_not_of(separators); start != std::string_view::npos;) {
        const auto end = text.find_first_of(separators, start);
        // With no separator left, `end` is npos; `substr` then takes the rest, and the next search
        // ends the loop.
        parts.emplace_back(text.substr(start, end - start));
        start = text.find_first_not_of(separators, end);
    }
    return parts;
}

std::optional<std::string> GetToken(int n, std::string_view text, std::string_view separators)
{
    // The shortened text is a temporary, which is fine as `Split` returns copies.
    const auto parts = Split(FirstCharacters(text, 511), separators);
    if (n < 1 || n > std::ssize(parts))
        return std::nullopt;
    return parts[n - 1];
}

std::string ToLower(std::string_view text)
{
    return ToQString(text).toLower().toStdString();
}

std::string ToUpper(std::string_view text)
{
    return ToQString(text).toUpper().toStdString();
}

bool EqualNoCase(std::string_view a, std::string_view b)
{
    return CompareNoCase(a, b) == 0;
}

bool LessNoCase::operator()(std::string_view a, std::string_view b) const
{
    return CompareNoCase(a, b) < 0;
}

std::size_t CountCharacters(std::string_view text)
{
    return std::ranges::count_if(text, StartsCharacter);
}

std::string FirstCharacters(std::string_view text, std::size_t count)
{
    return std::string(text.substr(0, OffsetOfCharacter(text, count)));
}

std::string LastCharacters(std::string_view text, std::size_t count)
{
    const std::size_t all = CountCharacters(text);
    // Without the minimum, a count above the number of characters would wrap around.
    return std::string(text.substr(OffsetOfCharacter(text, all - std::min(count, all))));
}

std::string CutToBytes(std::string_view text, std::size_t bytes)
{
    // Steps back to a first byte: "aä" has three bytes, and cut to two it gives "a".
    while (bytes > 0 && bytes < text.size() && !StartsCharacter(text[bytes]))
        --bytes;
    return std::string(text.substr(0, bytes));
}

std::string ToStoredText(std::string_view text, std::size_t maxBytes)
{
    if (!IsAscii(text)) {
        const QString wide = ToQString(text);
        if (std::ranges::all_of(wide, [](QChar c) { return c.unicode() < 0x100; })) {
            const std::string latin = wide.toLatin1().toStdString().substr(0, maxBytes);
            // The test is on the cut text, as that is what will be read back. "Ã¤" in Latin-1 is
            // the bytes C3 A4, which would come back as "ä", so it is stored as UTF-8.
            if (IsAscii(latin) || !IsUtf8(latin))
                return latin;
        }
    }
    return CutToBytes(text, maxBytes);
}

std::string FromStoredText(std::string_view bytes)
{
    if (IsUtf8(bytes))
        return std::string(bytes);
    return QString::fromLatin1(bytes.data(), std::ssize(bytes)).toStdString();
}

std::string MakePOVIdentifier(std::string_view name)
{
    std::string identifier;
    // An identifier cannot begin with a digit, so a letter goes in front: 17 takes '0' to 'A' and
    // '9' to 'J'. The digit itself follows in the loop.
    if (!name.empty() && name[0] >= '0' && name[0] <= '9')
        identifier += static_cast<char>(name[0] + 17);

    for (const char32_t c : ToQString(name).toUcs4()) {
        const auto entry = std::ranges::find_if(kIdentifierReplacements, [c](const auto& candidate) {
            return candidate.characters.find(c) != std::u32string_view::npos;
        });
        if (entry != std::end(kIdentifierReplacements))
            identifier += entry->replacement;
        else if (c < 32 || c >= 127 || c == '^')
            identifier += fmt::format("x{:02X}", static_cast<uint32_t>(c));
        else
            identifier += static_cast<char>(c);
    }
    return identifier;
}

} // namespace zelto
