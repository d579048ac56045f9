/*
 * Collects what plugins store with a scene, hands it back on loading, and lets plugins take part
 * in an export. MakeSections gathers data blocks through a visitor and lists the plugins that the
 * scene uses; ReadData later gives each block to the scene interface with the same id. OnPhase
 * passes an export phase on and answers false when the visitor reports a skip.
 */
#include "plugins/events/PluginFiles.h"

#include "foundation/files/FileKind.h"
#include "model/CZeltoDoc.h"
#include "plugins/HostCall.h"
#include "plugins/PluginHandles.h"
#include "plugins/PluginHost.h"
#include "plugins/PluginLookup.h"
#include "plugins/events/ExportVisitor.h"

namespace zelto {

namespace {

/// Collects what the scene interfaces keep with the scene or with one object.
class PluginDataVisitor : public PluginVisitor {
public:
    PluginDataVisitor(ZeltoObject object, PluginPrompts& prompts) : m_object(object), m_prompts(prompts) {}

    void Visit(PluginInterface& entry) override
    {
        auto* scene = entry.As<SceneInterface>();
        if (!scene || !scene->GetTable().DataSize || !scene->GetTable().SaveData)
            return;
        const ZeltoSceneTable& table = scene->GetTable();
        const int length = table.DataSize(m_object);
        if (length <= 0)
            return;

        PluginWriter stream;
        table.SaveData(m_object, PluginWriter::Write, stream.GetHandle());
        // Only a block of exactly the announced length is kept. If 12 bytes were announced and 10
        // written, the prompt is given and nothing is stored.
        if (std::ssize(stream.GetBytes()) != length)
            return m_prompts.TellWrongAmountWritten(entry.GetDll().GetTexts());
        blocks.push_back({entry.GetId(), stream.GetBytes()});
        // The block is stored either way, but without LoadData it does not by itself put the
        // plugin on the list of those used.
        if (table.LoadData)
            readers.insert(entry.GetId());
    }

    std::vector<PluginDataBlock> blocks;
    /// Those that will want their block back.
    std::set<PluginId> readers;

private:
    ZeltoObject m_object;
    PluginPrompts& m_prompts;
};

} // namespace

// A null object stands for the whole scene: the resources then come from the document.
PluginSections PluginFiles::MakeSections(const Object* object)
{
    const PluginManager& manager = m_host.GetManager();
    if (manager.GetDllCount() == 0)
        return {};
    const SceneWalk walk;
    PluginDataVisitor data(m_host.GetHandles().HandleOf(const_cast<Object*>(object)), m_host.GetPrompts());
    manager.Broadcast(data);

    ResourceTable resources;
    if (object)
        object->CollectResources(resources);
    else
        m_host.GetSession().GetDocument().CollectResources(resources);
    // Being a set, it lists a plugin once even if it both reads data back and provides interfaces
    // that the scene names.
    std::set<PluginId> used = std::move(data.readers);
    for (const auto& [name, kind] : resources) {
        if (const auto* entry = kind == FileKind::PluginInterface ? FindPluginInterface(manager, name) : nullptr)
            used.insert(entry->GetId());
    }

    PluginSections sections{.blocks = std::move(data.blocks)};
    for (const PluginId& id : used) {
        if (const PluginDll* dll = manager.FindDllById(id))
            sections.uses.push_back({id, dll->GetTexts()});
    }
    return sections;
}

bool PluginFiles::IsLoaded(const PluginId& id) const
{
    return m_host.GetManager().FindInterface(id) != nullptr;
}

void PluginFiles::TellMissing(const PluginTexts& plugin)
{
    m_host.GetPrompts().TellMissing(plugin);
}

bool PluginFiles::ReadData(const std::vector<PluginDataBlock>& blocks)
{
    for (const auto& [id, bytes] : blocks) {
        SceneInterface* scene = m_host.GetManager().Find<SceneInterface>(id);
        // A block whose plugin is absent or cannot load is passed over and does not make the
        // reading fail.
        if (!scene || !scene->GetTable().LoadData)
            continue;
        const int length = static_cast<int>(bytes.size());
        PluginReader stream(bytes);
        scene->GetTable().LoadData(length, PluginReader::Read, stream.GetHandle());
        // Of a block of 20 bytes, a plugin that asked for 12 brings up the prompt, and a refusal
        // ends the reading with false. One that asked for 24 brings it up too, but the reading
        // goes on whatever the answer.
        if (stream.GetAmountAsked() == length)
            continue;
        // One that asked for more was stopped at its end, where the reading goes on anyway.
        if (!m_host.GetPrompts().AskToCorrectPosition(scene->GetDll().GetTexts()) && stream.GetAmountAsked() < length)
            return false;
    }
    return true;
}

bool PluginFiles::OnPhase(ExportPhase phase, PovText& out, ExportSubject subject)
{
    if (m_host.GetManager().GetDllCount() == 0)
        return true;
    ZeltoObject handle = nullptr;
    // A subject that is neither an object nor a material leaves the handle null.
    if (Object** object = std::get_if<Object*>(&subject))
        handle = m_host.GetHandles().HandleOf(*object);
    else if (const CTreeItem** material = std::get_if<const CTreeItem*>(&subject))
        handle = m_host.GetHandles().HandleOf(*material);

    const SceneWalk walk;
    ExportVisitor visitor(static_cast<int>(phase), out, handle);
    m_host.GetManager().Broadcast(visitor);
    return !visitor.IsSkipped();
}

} // namespace zelto
