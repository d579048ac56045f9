#pragma once

#include <QString>

#include <array>

namespace zelto {

/// Counts a pane's frames and tells how fast the last ones were.
class FrameRate {
public:
    void AddFrame(double milliseconds);
    unsigned GetFrameCount() const { return m_frames; }
    /// Empty until there are enough frames to tell.
    QString GetLabel() const;

private:
    std::array<double, 8> m_milliseconds{};
    unsigned m_frames = 0;
};

} // namespace zelto
