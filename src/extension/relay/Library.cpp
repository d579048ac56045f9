#include "extension/relay/Library.h"

#include "extension/relay/TraceFile.h"

namespace zelto {
namespace {

using Role = SharedSection::Role;

SharedSection* g_section = nullptr;

void OnOpened(SharedSection& section, bool first)
{
    g_section = &section;
    if (first)
        StartTracing();
    for (const char* event : {"Get", "Set", "Stop", "Start"})
        ExtTraceLog("- {} {} Event\n", first ? "Creating new" : "Using existing", event);
    if (section.Shared().InitialInstance != 0)
        ExtTraceLog("ZltDLLInitialInstance is not NULL in DllMain!\n");
}

/// Attaches at loading and detaches at unloading. The loader cannot be told of a refusal; a
/// refused process gets no table instead.
class DllMain {
public:
    DllMain() : m_section(SharedSection::Open(OnOpened)) {}

    ~DllMain()
    {
        if (!m_section)
            return;
        if (m_section->Has(Role::Pov)) {
            // The host exits without POVDestroyInstance: our threads still use the memory.
            static_cast<void>(m_section.release());
            return;
        }
        m_section->ClearDeadOwners();
        if (m_section->Has(Role::Attached) && Shared().AttachCount == 1)
            ExtTraceLog("ZltDLL DLL unloaded. All Events closed.\n");
        g_section = nullptr;
    }

private:
    std::unique_ptr<SharedSection> m_section;
};

const DllMain g_dllMain;

} // namespace

SharedSection* FindSection()
{
    return g_section;
}

std::uint32_t TakeInitialInstance()
{
    if (!g_section || !g_section->Has(Role::Unbound))
        return 0;
    const std::uint32_t module = Shared().InitialInstance;
    g_section->Leave(Role::Unbound);
    return module;
}

} // namespace zelto
