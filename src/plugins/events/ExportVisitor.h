#pragma once

#include "plugins/PluginStream.h"
#include "plugins/PluginVisitor.h"

namespace zelto {

/// Brings one phase of an export to the scene interfaces, which may print into the file.
class ExportVisitor : public PluginVisitor {
public:
    ExportVisitor(int phase, PovText& out, ZeltoObject object) : m_phase(phase), m_file(out), m_object(object) {}

    void Visit(PluginInterface& entry) override;
    /// Whether any of them wants the object left out.
    bool IsSkipped() const { return m_skipped; }

private:
    int m_phase;
    PluginPrinter m_file;
    ZeltoObject m_object;
    bool m_skipped = false;
};

} // namespace zelto
