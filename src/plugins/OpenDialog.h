#pragma once

class QWidget;

namespace zelto {

/// Whether a modal dialog of the program waits for the user.
/// A plugin's own dialog does not count: its thread may well be at work behind it.
bool IsOurDialogOpen();
/// For a dialog that comes unasked and holds nothing of the scene.
void LetThreadsWorkBehind(QWidget& dialog);

} // namespace zelto
