#pragma once

#include <QByteArray>

#include <optional>

// What the program puts on the clipboard is a block: its whole length in 4 bytes, then the payload.

namespace zelto {

/// The payload is an object file.
constexpr char kObjectClipboardFormat[] = "application/x-zelto-ZeltoForWin";
/// The payload is a node of a material with all below it.
constexpr char kMaterialClipboardFormat[] = "application/x-zelto-ZeltoTextureEditor";

constexpr int kClipboardLengthBytes = 4;

QByteArray MakeClipboardBlock(const QByteArray& payload);
/// For a large payload, which is not copied: `block` begins with room for its length.
QByteArray FinishClipboardBlock(QByteArray block);

/// Nothing when the block cannot hold the length it states.
std::optional<QByteArray> ReadClipboardBlock(const QByteArray& block);

} // namespace zelto
