/*
 * Reads and writes a color with its editor ranges and turns it into POV-Ray text.
 */
#include "materials/nodes/surface/CTexColor.h"

#include "materials/nodes/RecordFields.h"
#include "materials/text/ValueText.h"

#include <fmt/core.h>

namespace zelto {

namespace {

constexpr int kRangesVersion = 56;

} // namespace

void CTexColor::Read(Stream& stream)
{
    ReadFields(stream, red, green, blue, filter, transmit);
    // In older streams the ranges are missing, and the members keep their values.
    if (stream.GetVersion() >= kRangesVersion)
        ReadFields(stream, colorMin, colorMax, filterTransmitMin, filterTransmitMax);
}

void CTexColor::Write(Stream& stream) const
{
    WriteFields(stream, red, green, blue, filter, transmit, colorMin, colorMax, filterTransmitMin, filterTransmitMax);
}

std::string CTexColor::ToPOV(std::string_view keyword, const RgbftColor& prototype) const
{
    std::string form = "rgb";
    std::string numbers = fmt::format("{}, {}, {}", NumberText(red), NumberText(green), NumberText(blue));
    // Letters and numbers must grow together and in this order. If only transmit differs from the
    // prototype, the form is `rgbt` with four numbers, the last being transmit.
    if (filter != prototype.filter) {
        form += 'f';
        numbers += ", " + NumberText(filter);
    }
    if (transmit != prototype.transmit) {
        form += 't';
        numbers += ", " + NumberText(transmit);
    }
    return fmt::format("{} {} <{}>", keyword, form, numbers);
}

} // namespace zelto
