/*
 * Frames a payload for the clipboard with a little-endian length in front, and takes it out again
 * after checking that length.
 */
#include "controls/ClipboardBlock.h"

#include <QtEndian>

namespace zelto {

QByteArray MakeClipboardBlock(const QByteArray& payload)
{
    return FinishClipboardBlock(QByteArray(kClipboardLengthBytes, 0) + payload);
}

QByteArray FinishClipboardBlock(QByteArray block)
{
    // The length counts its own 4 bytes: a payload of 10 states 14.
    qToLittleEndian(static_cast<quint32>(block.size()), block.data());
    return block;
}

std::optional<QByteArray> ReadClipboardBlock(const QByteArray& block)
{
    if (block.size() < kClipboardLengthBytes)
        return std::nullopt;
    const qsizetype length = qFromLittleEndian<quint32>(block.constData());
    // Bytes beyond the stated length are allowed and dropped.
    if (length < kClipboardLengthBytes || length > block.size())
        return std::nullopt;
    return block.sliced(kClipboardLengthBytes, length - kClipboardLengthBytes);
}

} // namespace zelto
