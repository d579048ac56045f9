#pragma once

#include "extension/relay/MessageSender.h"

#include <array>

namespace zelto {

class SharedSection;
struct ZeltoCtrlShared;

/// Collects POV-Ray's pixels into lines, and tells the modeller of each line and of the start and
/// the end of a render. A line is announced when the first pixel of another row arrives.
class PixelRelay {
public:
    /// The callback through which a pixel came; only the one agreed on with the host counts.
    enum class Callback { DisplayPlot, AssignPixel };
    using Color = std::array<std::uint8_t, 3>;

    explicit PixelRelay(SharedSection& section);

    void RenderStarted();
    void RenderStopped(int exitCode);
    void Put(Callback callback, int x, int y, Color color);

    /// Stops waiting for the modeller to take the present line.
    void Interrupt() { ++m_interruptions; }
    /// Never waits for the modeller again.
    void Close();

private:
    WindowToken Target() const;
    void BeginRow(int y);
    void WaitUntilLineIsTaken(unsigned interruptions);

    SharedSection& m_section;
    ZeltoCtrlShared& m_shared;
    MessageSender m_sender;
    std::array<int, 2> m_lastRow{-1, -1}; // of each callback
    std::atomic<unsigned> m_interruptions = 0;
};

} // namespace zelto
