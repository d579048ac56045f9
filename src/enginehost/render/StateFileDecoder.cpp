#include "enginehost/render/StateFileDecoder.h"

#include "enginehost/render/DisplayCurve.h"
#include "enginehost/render/RowAssembler.h"
#include "enginehost/render/StateRecord.h"

#include <bit>

namespace zelto {
namespace {

constexpr std::size_t kPixelSize = 5 * kWord; // red, green, blue, filter, transmit
constexpr std::size_t kPositionSize = 2 * kWord;

/// -1 when the attribute is missing or absurd.
int Coordinate(std::string_view data)
{
    constexpr std::uint32_t kLargest = 1 << 24;
    return data.size() >= kWord && WordAt(data.data()) <= kLargest ? int(WordAt(data.data())) : -1;
}

} // namespace

StateFileDecoder::StateFileDecoder(const DisplayCurve& curve, RowAssembler& rows)
    : m_curve(curve), m_rows(rows), m_toSkip(kStateHeaderSize)
{
}

void StateFileDecoder::Feed(std::string_view bytes)
{
    const std::size_t skipped = std::min(m_toSkip, bytes.size());
    m_toSkip -= skipped;
    m_pending.append(bytes.substr(skipped));

    std::string_view rest = m_pending;
    while (rest.size() >= kRecordHeaderSize) {
        const std::optional<std::size_t> size = FindBodySize(rest);
        if (!size) {
            rest.remove_prefix(1);
            continue;
        }
        if (rest.size() - kRecordHeaderSize < *size)
            break;
        DecodeBody(rest.substr(kRecordHeaderSize, *size));
        rest.remove_prefix(kRecordHeaderSize + *size);
    }
    m_pending.erase(0, m_pending.size() - rest.size());
}

void StateFileDecoder::DecodeBody(std::string_view body)
{
    StateAttributes attributes = SplitAttributes(body);

    // A full block, row by row.
    const std::string_view block = attributes["PBlo"];
    const int left = Coordinate(attributes["Left"]);
    const int top = Coordinate(attributes["Top "]);
    const int width = Coordinate(attributes["Righ"]) - left + 1;
    if (left >= 0 && top >= 0 && width > 0) {
        for (int i = 0, count = int(block.size() / kPixelSize); i < count; ++i)
            PutPixel(left + i % width, top + i / width, &block[i * kPixelSize]);
    }

    // Scattered pixels of a mosaic pass; later passes do not repeat them.
    const std::string_view positions = attributes["PPos"];
    const std::string_view colors = attributes["PCol"];
    for (std::size_t i = 0; i < std::min(positions.size() / kPositionSize, colors.size() / kPixelSize); ++i) {
        const std::string_view position = positions.substr(i * kPositionSize);
        PutPixel(Coordinate(position), Coordinate(position.substr(kWord)), &colors[i * kPixelSize]);
    }
}

void StateFileDecoder::PutPixel(int x, int y, const char* floats)
{
    const auto channel = [&](std::size_t index) {
        return m_curve.ToByte(std::bit_cast<float>(WordAt(floats + index * kWord)));
    };
    m_rows.Put(x, y, {channel(0), channel(1), channel(2)});
}

} // namespace zelto
