#pragma once

class QFile;

namespace zelto {

// With radiosity, and for a mosaic, povray begins by painting coarse squares. When it goes on from a state, those of
// the missing blocks reach into others that were finished, and stay there.

/// Leaves of every square in a state file the one pixel that povray has traced, so that the finished picture comes of
/// it. True if a square may have been painted over something finished.
bool ShrinkSquares(QFile& state);

} // namespace zelto
