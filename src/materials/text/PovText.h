#pragma once

#include <string>

namespace zelto {

class CTextStream;
struct Vector3;

/// The blanks in front of a line at that depth.
inline std::string Indent(int level)
{
    return std::string(size_t(level) * 3, ' ');
}

/// Six decimals, without trailing zeros.
std::string NumberText(double value);
/// "<x, y, z>"
void WriteVectorText(CTextStream& out, const Vector3& vector);
/// A line "keyword value" with its line break.
void WriteValueLine(CTextStream& out, int indent, std::string_view keyword, double value);

} // namespace zelto
