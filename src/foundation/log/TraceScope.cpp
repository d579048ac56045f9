/*
 * Times nested scopes, with a silence flag for each thread that inner scopes inherit and the
 * destructor restores.
 */
#include "foundation/log/TraceScope.h"

namespace zelto {

namespace {
thread_local bool silenced = false;
}

TraceScope::TraceScope(int flags) : m_wasSilenced(silenced)
{
    silenced = silenced || flags == 0;
    m_tracing = !silenced && TraceLogEnabled;
}

TraceScope::~TraceScope()
{
    Stop();
    silenced = m_wasSilenced;
}

void TraceScope::Stop()
{
    // A name is set only while a measurement runs, so a second call writes nothing.
    if (m_name)
        TraceLog("{}: {:.3f} ms", *m_name, m_timer.ElapsedMilliseconds());
    m_name.reset();
}

} // namespace zelto
