#pragma once

#include <QSurfaceFormat>

namespace zelto {

/// What the panes ask of the driver: a compatibility context, with the bit depths of the settings store.
QSurfaceFormat GetPaneFormat();
/// The current context draws without a graphics card.
bool IsSoftwareRenderer();
/// Writes the pixel format and the maker of the current context to the error log, once a run.
void LogDriverInformation();

} // namespace zelto
