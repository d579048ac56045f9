#include "povray/export/PovText.h"

#include "foundation/text/Numbers.h"

namespace zelto {

namespace {

constexpr int kDecimals = 6;

} // namespace

std::string PovNumber(double value)
{
    return FormatNumber(value, kDecimals);
}

std::string PovVector(const Vector3& vector, std::string_view separator)
{
    return fmt::format("<{1}{0}{2}{0}{3}>", separator, PovNumber(vector.x), PovNumber(vector.y), PovNumber(vector.z));
}

} // namespace zelto
