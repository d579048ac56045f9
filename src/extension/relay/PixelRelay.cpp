/*
 * Put writes colours straight into the shared line, and the first pixel of another row makes
 * BeginRow announce the collected one. The calling thread then waits until the modeller sets
 * PixelCount to 0, which is why a single buffer is enough. Interrupt and Close end that wait from
 * another thread. Without a modeller, or while a stop is pending or the relay suspended, pixels
 * are dropped.
 */
#include "extension/relay/PixelRelay.h"

#include "extension/relay/SharedSection.h"
#include "extension/relay/TraceFile.h"

#include <algorithm>
#include <thread>

namespace zelto {

PixelRelay::PixelRelay(SharedSection& section) : m_section(section), m_shared(section.Shared()) {}

void PixelRelay::RenderStarted()
{
    m_shared.PixelCount = 0;
    if (const WindowToken window = Target()) {
        ExtTraceLog("POVDLL:>> EventFromPOV: EventStartRendering. Sending to Zelto\n");
        m_sender.Send(window, {WM_POVRAY_EVENT, EventStartRendering, 0});
        ExtTraceLog("POVDLL:<< EventFromPOV: EventStartRendering. Sent to Zelto\n");
    }
}

void PixelRelay::RenderStopped(int exitCode)
{
    const WindowToken window = Target();
    if (!window)
        return;
    const WindowMessage message{WM_POVRAY_EVENT, EventStopRendering, exitCode};
    // While the modeller polls for our variables it handles no messages.
    if (m_shared.GetExternal) {
        ExtTraceLog("POVDLL:>> EventFromPOV: EventStopRendering. Posting to Zelto\n");
        m_sender.Post(window, message);
    } else {
        ExtTraceLog("POVDLL:>> EventFromPOV: EventStopRendering. Sending to Zelto\n");
        m_sender.Send(window, message);
    }
    ExtTraceLog("POVDLL:<< EventFromPOV: EventStopRendering. Sent or posted\n");
}

void PixelRelay::Put(Callback callback, int x, int y, Color color)
{
    const bool inUse = (callback == Callback::AssignPixel) == (m_shared.UseAssignPixel != 0);
    if (!inUse || x < 0 || y < 0 || m_shared.ZeltoCount == 0 || m_shared.StopVar || m_shared.RelaySuspended)
        return;

    if (int& lastRow = m_lastRow[std::size_t(callback)]; y != lastRow) {
        lastRow = y;
        BeginRow(y);
    }
    if (x < ZLT_MAX_LINE_PIXELS)
        std::ranges::copy(color, m_shared.PixelLine + 3 * x);
    // The count is the highest column so far plus one, not the number of pixels: a first pixel at
    // x = 4 gives 5, with columns 0 to 3 black. It is stored after the colour with release order,
    // so a reader that loads it with acquire order also sees the bytes. Columns past the buffer
    // only raise it to ZLT_MAX_LINE_PIXELS.
    if (x >= int(m_shared.PixelCount))
        m_shared.PixelCount.store(std::min(x, ZLT_MAX_LINE_PIXELS - 1) + 1, std::memory_order_release);
}

void PixelRelay::Close()
{
    m_sender.StopWaiting();
    Interrupt();
}

WindowToken PixelRelay::Target() const
{
    return m_shared.ZeltoCount > 0 ? m_shared.ZeltoBlock.Window.load() : 0;
}

void PixelRelay::BeginRow(int y)
{
    const WindowToken window = Target();
    if (window && m_shared.PixelCount > 0) {
        ExtTraceLog("\nPOVDLL:>> PostPixelLine {}: SendMessage to Zelto\n", y);
        // Noted before the message goes out, so an interruption that comes while Send waits for
        // the reply also ends the wait for the line.
        const unsigned interruptions = m_interruptions;
        if (m_sender.Send(window, {WM_POVRAY_EVENT, PostPixelLine, y}))
            WaitUntilLineIsTaken(interruptions);
        else
            m_section.ClearDeadOwners();
    }
    m_shared.PixelCount = 0;
    // Columns that the new row skips must not show the colours of the row before.
    std::ranges::fill(m_shared.PixelLine, 0);
}

// No time limit: a modeller that is merely slow must not lose a line.
void PixelRelay::WaitUntilLineIsTaken(unsigned interruptions)
{
    constexpr std::chrono::milliseconds kWaitStep(5);

    while (m_shared.PixelCount > 0 && Target() && !m_shared.StopVar && m_interruptions == interruptions) {
        std::this_thread::sleep_for(kWaitStep);
        m_section.ClearDeadOwners();
    }
}

} // namespace zelto
