/*
 * Averages the last eight frame times from a ring buffer and words them as frames per second, or
 * as seconds per frame when drawing is slow.
 */
#include "views/overlay/FrameRate.h"

#include "foundation/text/QtText.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <numeric>

namespace zelto {

void FrameRate::AddFrame(double milliseconds)
{
    m_milliseconds[m_frames++ % m_milliseconds.size()] = milliseconds;
}

QString FrameRate::GetLabel() const
{
    // The label starts with the ninth frame, which has overwritten the first.
    if (m_frames <= m_milliseconds.size())
        return {};
    const double average = std::reduce(m_milliseconds.begin(), m_milliseconds.end()) / m_milliseconds.size();
    // The lower bound keeps an average of 0 from dividing by zero.
    const double rate = 1000.0 / std::max(average, 0.01);
    if (rate > 30.0)
        return ToQString(fmt::format("{:04} ({:.0f}fps)", m_frames, std::floor(rate)));
    if (rate > 1.0)
        return ToQString(fmt::format("{:04} ({:.1f}fps)", m_frames, rate));
    // An average of 2000 ms is a rate of 0.5 and reads 2.0 secs/f.
    return ToQString(fmt::format("{:04} ({:.1f} secs/f)", m_frames, average / 1000.0));
}

} // namespace zelto
