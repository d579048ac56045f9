#pragma once

#include <cstring>
#include <string_view>

namespace zelto {

/// The text in a field of a record, which need not be terminated.
template <std::size_t Size>
std::string_view ReadField(const char (&field)[Size])
{
    return {field, strnlen(field, Size)};
}

/// Stores as much of the text as fits, terminated.
template <std::size_t Size>
void WriteField(char (&field)[Size], std::string_view text)
{
    field[text.copy(field, Size - 1)] = '\0';
}

} // namespace zelto
