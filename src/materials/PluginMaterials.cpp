/*
 * Lets plugins build materials in a staging model that is separate from the scene, and move them
 * over in one step. PluginAddNode makes a node and asks FindPlace where it may stand;
 * PluginCommitNodes then hands all top items to the scene. The remaining methods find, remove,
 * read and change single items, and those that change the scene also tell its foreman and its
 * pictures.
 */
#include "materials/PluginMaterials.h"

#include "materials/CTexFabrik.h"
#include "materials/CTextureDoc.h"
#include "materials/nodes/PluginParamRecord.h"

namespace zelto {

CTreeItem* PluginMaterials::FindTreeItem(const CTextureDoc& scene, const void* handle) const
{
    if (CTreeItem& root = scene.GetModel().GetRoot(); handle == &root)
        return &root;
    // Addresses are compared while walking the two models, so a stale or foreign handle simply
    // matches nothing.
    for (const CTextureModel* model : {&m_staged, &scene.GetModel()})
        if (const auto position = model->FindPosition([handle](const CTreeItem& item) { return &item == handle; }))
            return &model->GetItemAt(*position);
    return nullptr;
}

CTreeItem* PluginMaterials::PluginAddNode(const CTextureDoc& scene, NodeKind kind, std::string_view name,
                                          const CTreeItem* parent)
{
    const TreeItemPtr item = CTexFabrik::CreateItem(kind, name);
    if (!item)
        return nullptr;
    // The plugin adds the children itself, so whatever the factory puts below a new item has to
    // go.
    item->ReleaseAll();
    CTexData& node = GetItemNode(*item);
    if (node.IsMaterial() && (parent || node.GetName().empty()))
        return nullptr;
    // The place is settled before any renaming or insertion, so a refused node leaves the staging
    // model as it was.
    std::optional<CTreePosition> place = FindPlace(node, parent);
    if (!place)
        return nullptr;

    // The name must be free in both models, since the two are joined later. The staged root is
    // passed along so that the numbered name avoids staged names too.
    if (scene.ItemExists(node.GetName()) || m_staged.FindItemByName(node.GetName()))
        node.SetName(scene.GetModel().MakeUniqueName(node.GetName() + "_", &m_staged.GetRoot()));
    m_staged.InsertItem(*place, item);
    return item.get();
}

std::optional<CTreePosition> PluginMaterials::FindPlace(const CTexData& node, const CTreeItem* parent) const
{
    if (!parent)
        return CTreePosition();
    const std::vector<CTreePosition> positions = m_staged.GetAllPositionsOf(*parent);
    // Zero places means that the parent isn't staged, for instance because it was committed
    // already. With several places it would be unclear which one is meant.
    if (positions.size() != 1)
        return std::nullopt;
    const CTexData& parentNode = GetItemNode(*parent);
    // What a parent accepts, and where, can depend on the kind of the item above it, so both calls
    // below get it.
    const NodeKind above = parent->GetParent(0).GetKind();
    if (!parentNode.AcceptsChild(node, above))
        return std::nullopt;
    return positions.front().Child(parentNode.ChildInsertIndex(node, above));
}

void PluginMaterials::PluginCommitNodes(CTextureDoc& scene)
{
    if (m_staged.IsEmpty())
        return;
    // The scene may have taken a name since the node was staged.
    scene.GetModel().RenameClashingNames(m_staged.GetRoot());
    // Copied before the move, which empties the staged root. The names read from it below are
    // those after renaming.
    const std::vector<TreeItemPtr> joined = m_staged.GetRoot().GetChildren();
    m_staged.GetRoot().MoveChildrenTo(scene.GetModel().GetRoot());
    for (const TreeItemPtr& item : joined)
        scene.GetPictures().MakeWayAt(GetItemNode(*item).GetName());
    scene.GetForeman().SetModified();
    scene.GetModel().Refresh();
}

bool PluginMaterials::PluginRemoveItem(CTextureDoc& scene, const CTreeItem& item)
{
    const std::vector<CTreePosition> positions = scene.GetModel().GetAllPositionsOf(item);
    // An item that is shared by several places, or isn't in the scene, is left alone.
    if (positions.size() != 1)
        return false;
    // The tasks hold positions, which would now address other items.
    scene.GetForeman().Reset();
    scene.GetForeman().SetModified();
    scene.GetModel().RemoveItem(positions.front());
    scene.GetPictures().FollowLooks();
    return true;
}

void PluginMaterials::GetNodeInfo(const CTreeItem& item, PluginParamRecord& record)
{
    record.childCount = item.GetChildCount();
    GetItemNode(item).GetParams(record);
}

void PluginMaterials::GetNodeParam(CTextureDoc& scene, const CTreeItem& item, PluginParamRecord& record)
{
    const auto position = scene.GetModel().FindPositionOf(item);
    // A node outside the scene is changed directly. The scene is untouched by that, so it is
    // neither marked as modified nor refreshed.
    if (!position)
        return GetItemNode(item).SetParams(record);
    scene.GetModel().ChangeData(*position, [&](CTreeData& node) { static_cast<CTexData&>(node).SetParams(record); });
    scene.GetPictures().FollowLooks();
    scene.GetForeman().SetModified();
    scene.GetModel().Refresh();
}

} // namespace zelto
