#pragma once

#include "editing/SceneGuests.h"
#include "povray/export/ExportListener.h"

namespace zelto {

class PluginHost;

/// The plugins' part in the files of a scene: their data in the scene file, and their text in an export.
class PluginFiles final : public SceneGuests, public ExportListener {
public:
    explicit PluginFiles(PluginHost& host) : m_host(host) {}

    PluginSections MakeSections(const Object* object) override;
    bool IsLoaded(const PluginId& id) const override;
    void TellMissing(const PluginTexts& plugin) override;
    bool ReadData(const std::vector<PluginDataBlock>& blocks) override;

    bool OnPhase(ExportPhase phase, PovText& out, ExportSubject subject) override;

private:
    PluginHost& m_host;
};

} // namespace zelto
