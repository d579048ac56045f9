#pragma once

#include "materials/CTextureModel.h"

namespace zelto {

class CTextureDoc;

/// What plugins do with materials: they build them node by node in a staging model, and then commit them to a scene's.
/// None of it can be undone, and all that changes the scene's materials marks them as modified.
class PluginMaterials {
public:
    /// The item that a plugin's handle stands for, staged or in the scene; null for any other pointer, which is never
    /// followed.
    CTreeItem* FindTreeItem(const CTextureDoc& scene, const void* handle) const;

    /// A node without children, at the top level or below a staged `parent`; a name that is taken gets a number.
    /// Null for an unknown kind, a material without a name or with a parent, and a child that the parent refuses.
    CTreeItem* PluginAddNode(const CTextureDoc& scene, NodeKind kind, std::string_view name, const CTreeItem* parent);
    /// Moves all that is staged behind the scene's materials.
    void PluginCommitNodes(CTextureDoc& scene);
    /// Only an item that stands at exactly one place of the scene's materials. Their history is emptied.
    static bool PluginRemoveItem(CTextureDoc& scene, const CTreeItem& item);

    /// Fills the record from the node.
    static void GetNodeInfo(const CTreeItem& item, PluginParamRecord& record);
    /// The other way round: the node, staged or in the scene, takes its values from the record.
    static void GetNodeParam(CTextureDoc& scene, const CTreeItem& item, PluginParamRecord& record);

private:
    std::optional<CTreePosition> FindPlace(const CTexData& node, const CTreeItem* parent) const;

    CTextureModel m_staged;
};

} // namespace zelto
