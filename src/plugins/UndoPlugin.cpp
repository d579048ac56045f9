/*
 * Passes a plugin's undo record back to the plugin that made it: to apply it on undo, and a last
 * time on destruction to release it. Each message is a broadcast in which only the scene interface
 * with the record's id reacts.
 */
#include "plugins/UndoPlugin.h"

#include "editing/undo/UndoContext.h"
#include "plugins/HostCall.h"
#include "plugins/PluginManager.h"
#include "plugins/PluginVisitor.h"

namespace zelto {

namespace {

/// Brings a record back to the scene interface whose id it has.
class PluginUndoVisitor : public PluginVisitor {
public:
    // The id is copied because the broadcast goes on to further interfaces after the release, when
    // the record can no longer be read.
    PluginUndoVisitor(int code, ZeltoPluginUndoRecord& record)
        : m_code(code), m_record(&record), m_id(ToPluginId(record.id))
    {
    }

    void Visit(PluginInterface& entry) override
    {
        if (auto* scene = entry.As<SceneInterface>(); scene && scene->GetId() == m_id && scene->GetTable().Undo)
            refresh = scene->GetTable().Undo(m_code, m_record);
    }

    int refresh = 0;

private:
    int m_code;
    ZeltoPluginUndoRecord* m_record; // gone once it is released
    PluginId m_id;
};

} // namespace

UndoPlugin::UndoPlugin(PluginManager& manager, ZeltoPluginUndoRecord& record) : m_manager(manager), m_record(record) {}

UndoPlugin::~UndoPlugin()
{
    const SceneWalk walk; // the stack is being changed
    Send(ZELTO_UNDO_RELEASE);
}

std::string UndoPlugin::GetMenuText() const
{
    return MenuText(QT_TRANSLATE_NOOP("Undo", "Undo %1"), PluginText(m_record.text));
}

void UndoPlugin::Undo(UndoContext& scene)
{
    // A negative answer is an error, not a set of bits: -1 would have every bit set and report
    // both refreshes.
    const int refresh = std::max(Send(ZELTO_UNDO_APPLY), 0);
    Changes changes = Change::Value;
    changes.setFlag(Change::Transform, refresh & ZELTO_REFRESH_MATRICES);
    changes.setFlag(Change::Tree, refresh & ZELTO_REFRESH_TREES);
    scene.NoteChange(nullptr, changes);
}

int UndoPlugin::Send(int code) const
{
    PluginUndoVisitor visitor(code, m_record);
    m_manager.Broadcast(visitor);
    return visitor.refresh;
}

} // namespace zelto
