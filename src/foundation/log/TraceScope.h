#pragma once

#include "foundation/log/Log.h"
#include "foundation/log/ProfileTimer.h"

namespace zelto {

/// Writes its name and the time it lived to the trace log. Flags of 0 silence it and the scopes inside it.
class TraceScope {
public:
    template <typename... Args>
    TraceScope(int flags, fmt::format_string<Args...> format, Args&&... args) : TraceScope(flags)
    {
        Start(format, std::forward<Args>(args)...);
    }
    ~TraceScope();
    TraceScope(const TraceScope&) = delete;
    TraceScope& operator=(const TraceScope&) = delete;

    /// Ends the measurement and starts one under a new name.
    template <typename... Args>
    void Start(fmt::format_string<Args...> format, Args&&... args)
    {
        Stop();
        if (m_tracing) {
            m_name = fmt::format(format, std::forward<Args>(args)...);
            m_timer.Start();
        }
    }
    void Stop();

private:
    explicit TraceScope(int flags);

    bool m_wasSilenced;
    bool m_tracing;
    std::optional<std::string> m_name; ///< Of the running measurement.
    ProfileTimer m_timer;
};

} // namespace zelto
