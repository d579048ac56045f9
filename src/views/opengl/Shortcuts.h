#pragma once

namespace zelto {

/// Whether a pane saves itself work that changes no pixel: what is outside, covered, or as it was in the last frame.
enum class Shortcuts {
    Never, ///< draws everything, to compare with
    WherePaying,
    Always,
};

} // namespace zelto
