#pragma once

#include "model/Object.h"
#include "model/Visitor.h"

namespace zelto {

class ExportRun;

/// Writes lights. One that lies in a group or is referenced is declared here, and placed by name later.
class LightWriter : private Visitor {
public:
    explicit LightWriter(ExportRun& run) : m_run(run) {}

    /// The light, or the exported lights inside a group; nothing for other objects.
    void WritePovLight(Object& object);

private:
    void VisitGroup(Group& group) override;
    void VisitLight(Light& light) override;
    void VisitSpotLight(SpotLight& light) override;
    void VisitAreaLight(AreaLight& light) override;

    void Open(const Light& light, const char* kind);
    void WriteBody(const Light& light);
    void WriteTail(const Light& light);
    void Close(const Light& light);

    ExportRun& m_run;
};

} // namespace zelto
