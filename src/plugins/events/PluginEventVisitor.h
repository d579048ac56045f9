#pragma once

#include "plugins/PluginVisitor.h"

namespace zelto {

/// Brings one event to the scene interfaces, to each in the way that its version knows.
class PluginEventVisitor : public PluginVisitor {
public:
    /// `first` and `second` are the old and the new name of a renamed object; for a new path, `first` is the path.
    PluginEventVisitor(ZeltoObject object, int event, const char* first = nullptr, const char* second = nullptr)
        : m_object(object), m_event(event), m_first(first), m_second(second)
    {
    }

    void Visit(PluginInterface& entry) override;
    /// The bits of all answers.
    int GetResult() const { return m_result; }

private:
    ZeltoObject m_object;
    int m_event;
    const char* m_first;
    const char* m_second;
    int m_result = 0;
};

} // namespace zelto
