#pragma once

#include "foundation/text/Text.h"
#include "materials/nodes/CTexData.h"
#include "materials/tree/CTreeModel.h"

#include <unordered_map>

namespace zelto {

/// An item that was taken out of its model, and where it stood.
struct CDeletedTreeItem {
    TreeItemPtr item;
    CTreeItem* parent;
    int index;
};

/// A tree of materials and folders. Names compare exactly, and searches go parents before children.
class CTextureModel final : public CTreeModel {
public:
    /// Object files keep materials under the version of scene files: up to 77, those have the values of 67. So whoever
    /// adds a value raises both, to the same number.
    static constexpr int kLibraryVersion = 67;
    /// What files keep of a name.
    static constexpr size_t kMaxNameBytes = 254;

    CTextureModel();

    int GetVersion() const override { return kLibraryVersion; }
    /// The bare textures of early versions become materials.
    bool Load(Stream& stream, const CTreeFabrik& factory) override;
    /// As `Save`, with only these materials. Unknown names are passed over.
    bool SaveNamedMaterials(Stream& stream, const std::vector<std::string>& names) const;

    /// Whether a node of this kind may be pasted.
    static bool AcceptsKind(const CTexData& node);

    CTreeItem* FindMaterial(std::string_view name) const;
    /// For whoever looks up many: a search by name walks the tree. Good until the tree changes.
    std::unordered_map<std::string, const CTreeItem*> IndexMaterials() const;
    /// Any node; the name is trimmed first, and an empty one finds nothing.
    CTreeItem* FindItemByName(std::string_view name) const;
    std::optional<CTreePosition> FindPositionByName(std::string_view name) const;
    /// The material that is, or holds, the item at the position; null when there is none.
    CTreeItem* GetMaterialAt(CTreePosition position) const;
    /// The same for an item, by way of first parents.
    static const CTreeItem* GetOwningMaterial(const CTreeItem& item);
    /// Several for an item that they share.
    static std::vector<const CTreeItem*> GetOwningMaterials(const CTreeItem& item);

    /// Any node counts, at any depth.
    bool IsNameUsed(std::string_view name) const { return FindPositionByName(name).has_value(); }
    /// The stem with the first of 1, 2, 3 ... that gives a name unused here and, when one is given, in `incoming`.
    std::string MakeUniqueName(std::string_view stem, const CTreeItem* incoming = nullptr) const;
    /// What a material gets that comes back while another has its name.
    std::string MakeNameBesideNamesake(const std::string& name) const { return MakeUniqueName(name + "_"); }
    /// Gives "_1", "_2" ... to the nodes of an item from elsewhere whose names are used here. A new name is free
    /// here and in the item. Answers the materials among them.
    RenameList RenameClashingNames(const CTreeItem& item) const;

    /// Takes out the materials that are not named, and drops the current position; no viewer is told.
    /// Putting them back from the last to the first restores the tree.
    std::vector<CDeletedTreeItem> RemoveUnusedMaterials(const std::vector<std::string>& namesInUse);

    /// Wraps a bare texture in a material that takes its name, and the refraction of its finish as an interior.
    static TreeItemPtr ConvertToMaterial(TreeItemPtr texture);

    // ---- Called by no program so far.

    CTreeItem* FindTopLevelItem(std::string_view name) const;
};

} // namespace zelto
