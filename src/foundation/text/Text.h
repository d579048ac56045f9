#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// All text is UTF-8.

namespace zelto {

/// Pairs of old name and new name.
using RenameList = std::vector<std::pair<std::string, std::string>>;

/// Without blanks, tabs and line ends at both ends.
std::string Trim(std::string_view text);

/// The parts between any of the separator characters; empty parts are left out.
std::vector<std::string> Split(std::string_view text, std::string_view separators);
/// The n-th part, from 1, of the first 511 characters.
std::optional<std::string> GetToken(int n, std::string_view text, std::string_view separators);

// These know umlauts too.
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
bool EqualNoCase(std::string_view a, std::string_view b);

struct LessNoCase {
    using is_transparent = void;
    bool operator()(std::string_view a, std::string_view b) const;
};

std::size_t CountCharacters(std::string_view text);
std::string FirstCharacters(std::string_view text, std::size_t count);
std::string LastCharacters(std::string_view text, std::size_t count);
/// At most that many bytes, cut between characters.
std::string CutToBytes(std::string_view text, std::size_t bytes);

/// Text as files hold it: Latin-1 where that comes back exactly, else UTF-8. Cut between characters.
std::string ToStoredText(std::string_view text, std::size_t maxBytes = std::string::npos);
/// Valid UTF-8 is taken as it is, all else as Latin-1.
std::string FromStoredText(std::string_view bytes);

/// The name as a POV-Ray identifier: "1st Box" gives "B1st_Box".
std::string MakePOVIdentifier(std::string_view name);

} // namespace zelto
