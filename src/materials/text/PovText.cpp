/*
 * Formats numbers with NumberText and writes them, alone or as vectors, to a CTextStream. Results
 * of Printf are dropped, so a caller learns of a failure from the stream.
 */
#include "materials/text/PovText.h"

#include "foundation/Maths.h"
#include "foundation/Numbers.h"
#include "materials/text/CTextStream.h"

namespace zelto {

std::string NumberText(double value)
{
    return FormatNumber(value, 6);
}

void WriteVectorText(CTextStream& out, const Vector3& vector)
{
    out.Printf("<{}, {}, {}>", NumberText(vector.x), NumberText(vector.y), NumberText(vector.z));
}

void WriteValueLine(CTextStream& out, int indent, std::string_view keyword, double value)
{
    out.Printf("{}{} {}\n", Indent(indent), keyword, NumberText(value));
}

} // namespace zelto
