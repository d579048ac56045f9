#include "enginehost/render/StateFileDecoder.h"

#include "enginehost/render/DisplayCurve.h"
#include "enginehost/render/RowAssembler.h"

#include <QtEndian>

#include <bit>
#include <map>

namespace zelto {
namespace {

constexpr std::size_t kWord = 4;
constexpr std::size_t kFileHeaderSize = 512;
constexpr std::string_view kRecordMark = "POVRAYMS";
constexpr std::size_t kRecordLengthAt = 12;
constexpr std::size_t kRecordHeaderSize = 20;
constexpr std::size_t kBodyHeaderSize = 2 * kWord;
constexpr std::size_t kAttributeHeaderSize = 3 * kWord;
constexpr std::size_t kPixelSize = 5 * kWord; // red, green, blue, filter, transmit
constexpr std::size_t kPositionSize = 2 * kWord;

std::uint32_t WordAt(const char* bytes)
{
    return qFromBigEndian<quint32>(bytes);
}

using Attributes = std::map<std::string_view, std::string_view>;

Attributes SplitAttributes(std::string_view body)
{
    Attributes attributes;
    body.remove_prefix(std::min(kBodyHeaderSize, body.size()));
    while (body.size() >= kAttributeHeaderSize) {
        const std::string_view key = body.substr(0, kWord);
        const std::string_view type = body.substr(kWord, kWord);
        const std::size_t size = WordAt(&body[2 * kWord]) * (type == "VFL4" || type == "VIN4" ? kWord : 1);
        body.remove_prefix(kAttributeHeaderSize);
        if (size > body.size())
            break;
        attributes[key] = body.substr(0, size);
        body.remove_prefix(size);
    }
    return attributes;
}

/// -1 when the attribute is missing or absurd.
int Coordinate(std::string_view data)
{
    constexpr std::uint32_t kLargest = 1 << 24;
    return data.size() >= kWord && WordAt(data.data()) <= kLargest ? int(WordAt(data.data())) : -1;
}

} // namespace

StateFileDecoder::StateFileDecoder(const DisplayCurve& curve, RowAssembler& rows)
    : m_curve(curve), m_rows(rows), m_toSkip(kFileHeaderSize)
{
}

void StateFileDecoder::Feed(std::string_view bytes)
{
    const std::size_t skipped = std::min(m_toSkip, bytes.size());
    m_toSkip -= skipped;
    m_pending.append(bytes.substr(skipped));

    std::string_view rest = m_pending;
    while (rest.size() >= kRecordHeaderSize) {
        if (!rest.starts_with(kRecordMark)) {
            rest.remove_prefix(1);
            continue;
        }
        const std::size_t length = WordAt(&rest[kRecordLengthAt]);
        if (rest.size() - kRecordHeaderSize < length)
            break;
        DecodeBody(rest.substr(kRecordHeaderSize, length));
        rest.remove_prefix(kRecordHeaderSize + length);
    }
    m_pending.erase(0, m_pending.size() - rest.size());
}

void StateFileDecoder::DecodeBody(std::string_view body)
{
    Attributes attributes = SplitAttributes(body);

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
