#pragma once

#include "editing/undo/UndoRecord.h"
#include "plugins/zelto_plugin.h"

namespace zelto {

class PluginManager;

/// A step that a plugin takes back itself. The plugin keeps its record until this one is destroyed.
class UndoPlugin : public UndoRecord {
public:
    UndoPlugin(PluginManager& manager, ZeltoPluginUndoRecord& record);
    ~UndoPlugin() override;

    UndoType GetType() const override { return UndoType::Plugin; }
    std::string GetMenuText() const override;
    bool IsValid() const override { return true; }
    void Undo(UndoContext& scene) override;

private:
    /// To the scene interface that the record names; answers its bits.
    int Send(int code) const;

    PluginManager& m_manager;
    ZeltoPluginUndoRecord& m_record;
};

} // namespace zelto
