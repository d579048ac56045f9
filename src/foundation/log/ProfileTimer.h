/*
 * Measures milliseconds on a running clock until a stop freezes the value.
 */
#pragma once

#include <QElapsedTimer>
#include <optional>

namespace zelto {

/// A stopwatch. A new one is running.
class ProfileTimer {
public:
    ProfileTimer() { Start(); }

    void Start()
    {
        m_stoppedAt.reset();
        m_timer.start();
    }
    // Stopping twice keeps the first time, since the stored value is answered once there is one.
    void Stop() { m_stoppedAt = ElapsedMilliseconds(); }
    double ElapsedMilliseconds() const { return m_stoppedAt.value_or(m_timer.nsecsElapsed() / 1e6); }

private:
    QElapsedTimer m_timer;
    std::optional<double> m_stoppedAt;
};

} // namespace zelto
