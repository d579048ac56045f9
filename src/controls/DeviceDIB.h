#pragma once

#include <QImage>

#include <string>

class QPainter;

// What a `CDIB` and a `CDIBPalette` need a screen for.

namespace zelto {

class CDIB;
class CDIBPalette;
class UserInterface;

QImage ToDeviceBitmap(const CDIB& bitmap);
/// At its own size, in the painter's composition mode. Returns the number of rows.
int Draw(const CDIB& bitmap, QPainter& painter, QPoint place);

// ---- Called by no program so far.

/// Sixteen rows of sixteen swatches from the origin on, outlined with the painter's pen.
void Draw(const CDIBPalette& palette, QPainter& painter, QSize size);

// These ask for the file. False when the user cancels, too.
bool AskAndLoadFile(CDIB& bitmap, QWidget* parent);
bool AskAndSaveFile(const CDIB& bitmap, UserInterface& user, QWidget* parent);
bool AskAndLoadFile(CDIBPalette& palette, UserInterface& user, QWidget* parent);

} // namespace zelto
