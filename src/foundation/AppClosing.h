#pragma once

namespace zelto {

/// Set once the main window has decided to close: layout work, input checks and render messages are skipped then.
void SetAppClosing(bool closing = true);
bool IsAppClosing();

} // namespace zelto
