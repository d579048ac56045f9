#include "controls/ClipboardBlock.h"

#include <QtEndian>

namespace zelto {
namespace {

constexpr qsizetype kLengthBytes = sizeof(quint32);

} // namespace

QByteArray MakeClipboardBlock(const QByteArray& payload)
{
    QByteArray block = QByteArray(kLengthBytes, 0) + payload;
    qToLittleEndian(static_cast<quint32>(block.size()), block.data());
    return block;
}

std::optional<QByteArray> ReadClipboardBlock(const QByteArray& block)
{
    if (block.size() < kLengthBytes)
        return std::nullopt;
    const qsizetype length = qFromLittleEndian<quint32>(block.constData());
    if (length < kLengthBytes || length > block.size())
        return std::nullopt;
    return block.sliced(kLengthBytes, length - kLengthBytes);
}

} // namespace zelto
