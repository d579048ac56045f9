#pragma once

#include <QString>

namespace zelto {

/// A text from a scene, a path or anything else that this program did not write, as a tool tip. Qt takes what looks
/// like HTML for that, and would load the files it names.
QString ToolTipOf(const QString& text);

} // namespace zelto
