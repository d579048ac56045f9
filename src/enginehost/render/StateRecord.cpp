#include "enginehost/render/StateRecord.h"

#include <QFile>
#include <QtEndian>

#include <algorithm>

namespace zelto {
namespace {

constexpr std::string_view kRecordMark = "POVRAYMS";
constexpr std::size_t kRecordLengthAt = 12;
constexpr std::size_t kBodyHeaderSize = 2 * kWord;
constexpr std::size_t kAttributeHeaderSize = 3 * kWord;

} // namespace

std::uint32_t WordAt(const char* bytes)
{
    return qFromBigEndian<quint32>(bytes);
}

std::optional<std::size_t> FindBodySize(std::string_view header)
{
    if (header.size() < kRecordHeaderSize || !header.starts_with(kRecordMark))
        return std::nullopt;
    return WordAt(&header[kRecordLengthAt]);
}

qint64 WalkRecords(QFile& state, const std::function<void(qint64 at, qint64 size)>& take)
{
    const qint64 size = state.size();
    qint64 end = kStateHeaderSize;
    while (state.seek(end)) {
        const QByteArray header = state.read(kRecordHeaderSize);
        const std::optional<std::size_t> body = FindBodySize({header.constData(), std::size_t(header.size())});
        const qint64 at = end + header.size();
        if (!body || qint64(*body) > size - at)
            break;
        take(at, qint64(*body));
        end = at + qint64(*body);
    }
    return end;
}

void CutTornRecords(QFile& state)
{
    const qint64 end = WalkRecords(state, [](qint64, qint64) {});
    if (state.size() > end)
        state.resize(end);
}

StateAttributes SplitAttributes(std::string_view body)
{
    StateAttributes attributes;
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

} // namespace zelto
