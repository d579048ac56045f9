#pragma once

#include <QString>

namespace zelto {

class CommandList;
class EditSession;
enum class Gesture;

/// One line that tells what the mouse does in a pane, with the keys that are held and the present selection.
/// `throughCamera` is true for a pane that looks through a camera, `editsPoints` in an edit mode.
QString MouseHint(Gesture gesture, bool throughCamera, bool editsPoints, const EditSession& editor,
                  const CommandList& keys);
/// The same for the object browser, and how the pane below it comes back.
QString BrowserHint(const CommandList& keys);

} // namespace zelto
