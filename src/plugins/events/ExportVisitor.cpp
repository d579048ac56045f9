/*
 * Calls the print function of each visited scene interface for one export phase, and remembers
 * whether any wants the object skipped.
 */
#include "plugins/events/ExportVisitor.h"

namespace zelto {

void ExportVisitor::Visit(PluginInterface& entry)
{
    constexpr int kObjectPhasesVersion = 103;
    auto* scene = entry.As<SceneInterface>();
    if (!scene)
        return;
    const ZeltoSceneTable& table = scene->GetTable();
    const ZeltoPrintFunction print = PluginPrinter::ExportPrintCallback;
    if (m_object && table.version >= kObjectPhasesVersion) {
        // A table of this version without the function is passed over; WritePov is no fallback.
        if (table.WritePovObject)
            m_skipped |= table.WritePovObject(m_file.GetHandle(), m_object, m_phase, print) == ZELTO_SKIP_OBJECT;
    } else if (table.WritePov) {
        table.WritePov(m_file.GetHandle(), m_phase, print);
    }
}

} // namespace zelto
