/*
 * Carries out a plugin's calls on items of the scene's material tree: staging, deleting, reading
 * and setting them. Node values travel through a PluginParamRecord, which is read from the node,
 * exchanged with the plugin's record by ExchangeNodeFields and handed back to the node only if
 * something differed. After a deletion or a change within the scene the session is told which
 * material is affected, while a commit of staged items refreshes them all.
 */
#include "plugins/callbacks/MaterialItems.h"

#include "TextureEd/MaterialCommands.h"
#include "editing/structure/SceneStructure.h"
#include "materials/CTextureDoc.h"
#include "materials/nodes/CTexData.h"
#include "materials/nodes/PluginParamRecord.h"
#include "model/CZeltoDoc.h"
#include "plugins/HostCall.h"
#include "plugins/PluginHandles.h"
#include "plugins/PluginHost.h"
#include "plugins/callbacks/FieldExchange.h"
#include "plugins/callbacks/NodeFields.h"
#include "plugins/callbacks/SceneCallbacks.h"

namespace zelto {

namespace {

// The version is set before the node is read, so that GetNodeInfo already finds it in the record
// it fills.
PluginParamRecord GetParamsOf(const CTreeItem& item, int version)
{
    PluginParamRecord params;
    params.version = version;
    PluginMaterials::GetNodeInfo(item, params);
    return params;
}

/// Empty for an item that is staged, or lies in no material.
std::string GetMaterialAround(const CTextureDoc& materials, const CTreeItem& item)
{
    const CTreeItem* material = CTextureModel::GetOwningMaterial(item);
    return material && materials.GetModel().FindPositionOf(item) ? GetItemNode(*material).GetName() : std::string();
}

// A material is in use when objects or the atmosphere refer to it by name. Any other item is in
// use when it, or a part beneath it, bears the name of the atmosphere's media, because deleting
// the item would take that part along.
bool IsItemInUse(EditSession& session, const CTreeItem& item)
{
    const CTexData& node = GetItemNode(item);
    if (node.IsMaterial()) {
        const MaterialUse use = SceneStructure(session).CountMaterialUsers(node.GetName());
        return use.objects > 0 || use.atmosphere;
    }
    const std::string& atmosphere = session.GetDocument().GetSettings().globalMedia.name;
    bool holdsAtmosphere = false;
    item.Accept([&](const CTreeItem& part) {
        // Without the test for an empty name, every unnamed part would match a scene that has no
        // atmosphere set.
        holdsAtmosphere |= !atmosphere.empty() && GetItemNode(part).GetName() == atmosphere;
    });
    return holdsAtmosphere;
}

/// `changed` tells whether the record differed from the node.
int SetNodeValues(CTextureDoc& materials, const CTreeItem& item, ZeltoPluginParamRecord& record, bool& changed)
{
    if (const int refusal = CheckRecord(&record, ZELTO_PARAM_VERSION))
        return refusal;
    // Starting from the node's present values keeps those that the exchange does not touch, such
    // as the fields an older record version lacks.
    PluginParamRecord params = GetParamsOf(item, record.version);
    FieldExchange exchange(FieldExchange::Direction::FromRecord, FieldExchange::kInt16); // as its file holds them
    ExchangeNodeFields(exchange, item.GetKind(), record, params);
    // Tested before the node is written, so one value out of range refuses the whole record.
    if (!exchange.IsValid())
        return ZELTO_ERROR_RANGE;
    changed = exchange.HasChanged();
    if (changed) // or the node would lose what the record has no room for
        PluginMaterials::GetNodeParam(materials, item, params);
    // A complaint of the node itself travels in the record, while the call still answers ZELTO_OK;
    // a plugin has to look at both.
    record.error = static_cast<int32_t>(params.error);
    return ZELTO_OK;
}

int CommitMaterialNodes()
{
    return CallHostToRestructure([](PluginHost& host) -> int {
        CTextureDoc* materials = host.GetHandles().GetSceneMaterials();
        if (!materials)
            return ZELTO_ERROR_NOT_NOW;
        host.GetHandles().GetStagedMaterials().PluginCommitNodes(*materials);
        return RefreshMaterials(host);
    });
}

int PickMaterial(char* name)
{
    if (!name)
        return ZELTO_ERROR_NULL;
    *name = '\0';
    return CallHostToRestructure([&](PluginHost& host) {
        MaterialCommands* commands = host.GetWindow().GetMaterialCommands();
        if (!commands)
            return ZELTO_ERROR_NOT_NOW;
        const std::optional<std::string> chosen = commands->PickMaterial();
        // Without a choice the name is empty and the result is ZELTO_ERROR_END.
        CopyText(name, ZELTO_NAME_SIZE, chosen.value_or(""));
        return chosen ? ZELTO_OK : ZELTO_ERROR_END;
    });
}

} // namespace

int StageMaterialItem(PluginHost& host, const ZeltoNodeRequest& request, ZeltoObject& made)
{
    PluginHandles& handles = host.GetHandles();
    const CTreeItem* parent = handles.FindItem(request.parent);
    // A null parent is allowed and is passed on as none; only a handle that names no material item
    // is refused.
    if (request.parent && !parent)
        return ZELTO_ERROR_MATERIAL_PARENT;
    if (const CTextureDoc* materials = handles.GetSceneMaterials()) {
        made = handles.HandleOf(handles.GetStagedMaterials().PluginAddNode(
            *materials, static_cast<NodeKind>(request.kind), PluginText(request.name), parent));
    }
    // `made` is left as it came when the scene has no materials, so the caller must pass it in as
    // null for this test to hold.
    return made ? ZELTO_OK : ZELTO_ERROR_NOT_NOW;
}

int DeleteMaterialItem(PluginHost& host, const CTreeItem& item)
{
    CTextureDoc& materials = *host.GetHandles().GetSceneMaterials();
    if (IsItemInUse(host.GetSession(), item))
        return ZELTO_ERROR_MATERIAL_IN_USE;
    // The name has to be taken before the removal, after which the item can no longer be asked.
    // For a whole material it stays empty, as there is none left to name.
    const std::string material = GetItemNode(item).IsMaterial() ? std::string() : GetMaterialAround(materials, item);
    if (!PluginMaterials::PluginRemoveItem(materials, item))
        return ZELTO_ERROR_NOT_NOW;
    host.GetSession().NotifyMaterialChanged(material);
    return ZELTO_OK;
}

int GetMaterialItemInfo(const CTreeItem& item, ZeltoObjectInfo& info)
{
    // The node record is optional: without it only the type and the names are filled in.
    if (const int refusal = info.node ? CheckRecord(info.node, ZELTO_PARAM_VERSION) : ZELTO_OK)
        return refusal;
    info.type = ZELTO_TYPE_MATERIAL;
    CopyText(info.name, GetItemNode(item).GetName());
    CopyText(info.material, GetItemNode(item).GetName());
    if (ZeltoPluginParamRecord* record = info.node) {
        PluginParamRecord params = GetParamsOf(item, record->version);
        FieldExchange exchange(FieldExchange::Direction::ToRecord);
        ExchangeNodeFields(exchange, item.GetKind(), *record, params);
        // These three are set here because ExchangeNodeFields deals only with the fields of one
        // kind. An item whose kind has no fields of its own thus still reports its kind and child
        // count.
        record->error = ZELTO_OK;
        record->kind = params.kind;
        record->childCount = params.childCount;
    }
    return ZELTO_OK;
}

int SetMaterialItemInfo(PluginHost& host, const CTreeItem& item, ZeltoObjectInfo& info, int flags)
{
    if (info.type != ZELTO_TYPE_MATERIAL)
        return ZELTO_ERROR_MATERIAL_TYPE;
    if (!info.node)
        return ZELTO_ERROR_NULL;

    CTextureDoc& materials = *host.GetHandles().GetSceneMaterials();
    bool changed = false;
    // A refused record returns before the selection is touched.
    if (const int refusal = flags & ZELTO_SET_NODE ? SetNodeValues(materials, item, *info.node, changed) : ZELTO_OK)
        return refusal;
    // ZELTO_SET_RESELECT overrides ZELTO_SET_SELECT: with it the item is selected only if it is
    // the current one already, so the plugin cannot draw the selection away from another item.
    const bool selects =
        flags & ZELTO_SET_RESELECT ? materials.GetModel().GetCurrentItem() == &item : (flags & ZELTO_SET_SELECT) != 0;
    if (selects)
        materials.SelectItem(item, flags & ZELTO_SET_EXPAND);
    // A staged item has no position in the scene's materials, so changing it notifies nobody.
    if (changed && materials.GetModel().FindPositionOf(item))
        host.GetSession().NotifyMaterialChanged(GetMaterialAround(materials, item));
    return ZELTO_OK;
}

int RefreshMaterials(PluginHost& host)
{
    // With the materials editor at hand its tree is rebuilt; otherwise the session gives notice
    // with an empty name, which singles out no material.
    if (MaterialCommands* commands = host.GetWindow().GetMaterialCommands())
        commands->RefreshTree();
    else
        host.GetSession().NotifyMaterialChanged({});
    return ZELTO_OK;
}

void FillMaterialCallbacks(ZeltoSceneTable& table)
{
    table.CommitMaterialNodes = CommitMaterialNodes;
    table.PickMaterial = PickMaterial;
}

} // namespace zelto
