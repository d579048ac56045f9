/*
 * Finds, converts, renames and prunes materials in a tree where one item may have several parents.
 * Names sit in the nodes, and the lookups answer the first item that matches. Loading leaves the
 * reading to the base class and afterwards wraps the bare textures of old files in materials. For
 * an item from elsewhere, RenameClashingNames alters the names in that item, not those in this
 * tree. Pruning hands back each removed item with its parent and index, which is what an undo
 * needs.
 */
#include "materials/CTextureModel.h"

#include "foundation/files/Stream.h"
#include "foundation/text/Text.h"
#include "materials/CTexFabrik.h"
#include "materials/nodes/interior/tdInterior.h"
#include "materials/nodes/surface/tdFinish.h"
#include "materials/tree/TreeRecord.h"

#include <algorithm>
#include <limits>
#include <set>
#include <unordered_set>

namespace zelto {

namespace {

// Inclusive: a file of version 50 is still converted, one of version 51 is not.
constexpr int kLastVersionWithoutMaterials = 50;

const std::string& NameOf(const CTreeItem& item)
{
    return GetItemNode(item).GetName();
}

// The set holds copies of the names, because RenameClashingNames renames nodes while it still
// consults it.
std::unordered_set<std::string> CollectNames(const CTreeItem& top)
{
    std::unordered_set<std::string> names;
    top.Accept([&](const CTreeItem& item) {
        if (!NameOf(item).empty())
            names.insert(NameOf(item));
    });
    return names;
}

/// Materials hold no others, so their parts, which are most of the tree, are passed over.
TreeItemPtr FindMaterialBelow(const CTreeItem& parent, std::string_view name)
{
    for (const TreeItemPtr& child : parent.GetChildren()) {
        if (child->GetKind() == NodeKind::Material) {
            if (NameOf(*child) == name)
                return child;
        } else if (TreeItemPtr found = FindMaterialBelow(*child, name)) {
            return found;
        }
    }
    return nullptr;
}

// Each child is searched before it is removed itself. After a removal the index stays, as the next
// sibling has moved into the gap. The recorded index is the one at the moment of removal: with A,
// B, C and only C in use, A and B are both noted at 0, so putting back B and then A restores the
// order.
void RemoveUnusedBelow(CTreeItem& parent, const std::set<std::string>& inUse, std::vector<CDeletedTreeItem>& removed)
{
    for (int index = 0; index < parent.GetChildCount();) {
        CTreeItem& child = parent.GetChild(index);
        RemoveUnusedBelow(child, inUse, removed);
        if (child.GetKind() == NodeKind::Material && !inUse.contains(NameOf(child)))
            removed.push_back({parent.RemoveChildAt(index), &parent, index});
        else
            ++index;
    }
}

/// Of layers, the uppermost counts.
const tdFinish* FindFinish(const CTreeItem& texture)
{
    if (texture.GetKind() == NodeKind::LayeredTexture && texture.GetChildCount() > 0)
        return FindFinish(*texture.GetChildren().back());
    return texture.GetKind() == NodeKind::StandardTexture
               ? static_cast<const tdFinish*>(texture.FindChildDataOfKind(NodeKind::Finish))
               : nullptr;
}

} // namespace

CTextureModel::CTextureModel() : CTreeModel(CTexFabrik::CreateItem(NodeKind::Root)) {}

bool CTextureModel::Load(Stream& stream, const CTreeFabrik& factory)
{
    CTreeItem& root = GetRoot();
    // Children that are under the root before the load are not converted again.
    const int firstNew = root.GetChildCount();
    if (!CTreeModel::Load(stream, factory))
        return false;
    if (stream.GetVersion() <= kLastVersionWithoutMaterials)
        for (int index = firstNew; index < root.GetChildCount(); ++index)
            root.InsertChild(index, ConvertToMaterial(root.RemoveChildAt(index)));
    return true;
}

// The name moves: the texture's own is cleared, so that it does not occur twice in the tree. An
// interior is added only when the finish holds values that differ from the defaults.
TreeItemPtr CTextureModel::ConvertToMaterial(TreeItemPtr texture)
{
    TreeItemPtr material = CTexFabrik::CreateItem(NodeKind::Material, NameOf(*texture));
    GetItemNode(*texture).SetName({});
    material->AddChild(texture);

    const tdFinish* finish = FindFinish(*texture);
    if (finish && !AreEqual(finish->values.legacyInterior, {})) {
        auto interior = std::make_unique<tdInterior>();
        interior->values = finish->values.legacyInterior;
        material->AddChild(std::make_shared<CTreeItem>(std::move(interior)));
    }
    return material;
}

// Materials are written in the order of the names, and a name given twice yields one copy. The
// version goes ahead of the tree record.
bool CTextureModel::SaveNamedMaterials(Stream& stream, const std::vector<std::string>& names) const
{
    std::vector<TreeItemPtr> materials;
    for (const std::string& name : names) {
        TreeItemPtr material = FindMaterialBelow(GetRoot(), name);
        if (material && std::ranges::count(materials, material) == 0)
            materials.push_back(std::move(material));
    }
    stream.WriteInt16(stream.GetVersion());
    WriteTreeRecord(stream, materials);
    return stream.IsOK();
}

// Relies on the order of NodeKind: a kind numbered from FadeColor on is refused without being
// named here.
bool CTextureModel::AcceptsKind(const CTexData& node)
{
    const NodeKind kind = node.GetKind();
    return kind > NodeKind::Root && kind < NodeKind::FadeColor && kind != NodeKind::Thumbnail &&
           kind != NodeKind::VextralDef;
}

CTreeItem* CTextureModel::FindMaterial(std::string_view name) const
{
    return FindMaterialBelow(GetRoot(), name).get();
}

std::unordered_map<std::string, const CTreeItem*> CTextureModel::IndexMaterials() const
{
    // try_emplace keeps the first material of a name and ignores later ones, so the index agrees
    // with FindMaterial.
    std::unordered_map<std::string, const CTreeItem*> index;
    for (const CTreeItem* material : CollectItemsOfKind(NodeKind::Material))
        index.try_emplace(NameOf(*material), material);
    return index;
}

CTreeItem* CTextureModel::FindTopLevelItem(std::string_view name) const
{
    for (const TreeItemPtr& item : GetRoot().GetChildren())
        if (NameOf(*item) == name)
            return item.get();
    return nullptr;
}

CTreeItem* CTextureModel::FindItemByName(std::string_view name) const
{
    const std::string trimmed(Trim(name));
    const auto position = trimmed.empty() ? std::nullopt : FindPositionByName(trimmed);
    return position ? &GetItemAt(*position) : nullptr;
}

std::optional<CTreePosition> CTextureModel::FindPositionByName(std::string_view name) const
{
    return FindPosition([name](const CTreeItem& item) { return NameOf(item) == name; });
}

// Climbs the path of the position, so for a shared item it gives the material through which the
// position leads, not just that of the first parent.
CTreeItem* CTextureModel::GetMaterialAt(CTreePosition position) const
{
    for (; !position.IsRoot(); position.GoUp())
        if (CTreeItem& item = GetItemAt(position); item.GetKind() == NodeKind::Material)
            return &item;
    return nullptr;
}

const CTreeItem* CTextureModel::GetOwningMaterial(const CTreeItem& item)
{
    if (item.GetKind() == NodeKind::Material)
        return &item;
    return item.GetParentCount() > 0 ? GetOwningMaterial(item.GetParent(0)) : nullptr;
}

std::vector<const CTreeItem*> CTextureModel::GetOwningMaterials(const CTreeItem& item)
{
    // The list grows while it is walked, hence the index instead of iterators. A parent already
    // listed is skipped, so shared ancestors are visited once. The item itself is in the list and
    // counts when it is a material.
    std::vector<const CTreeItem*> line{&item};
    for (size_t next = 0; next < line.size(); ++next) {
        const CTreeItem& below = *line[next];
        for (int index = 0; index < below.GetParentCount(); ++index)
            if (const CTreeItem* parent = &below.GetParent(index); std::ranges::count(line, parent) == 0)
                line.push_back(parent);
    }
    std::erase_if(line, [](const CTreeItem* one) { return one->GetKind() != NodeKind::Material; });
    return line;
}

std::string CTextureModel::MakeUniqueName(std::string_view stem, const CTreeItem* incoming) const
{
    // Leaves nine bytes for the number where int has 32 bits, so a long stem is cut to 245 bytes.
    const std::string kept = CutToBytes(stem, kMaxNameBytes - std::numeric_limits<int>::digits10);
    // These are views into the nodes, valid because no node is renamed during the search.
    std::set<std::string_view> used;
    const auto note = [&](const CTreeItem& item) {
        if (NameOf(item).starts_with(kept))
            used.insert(NameOf(item));
    };
    GetRoot().Accept(note);
    if (incoming)
        incoming->Accept(note);

    // Gaps are filled: with Gold1 and Gold3 in use, the stem Gold gives Gold2.
    for (int number = 1;; ++number)
        if (std::string name = kept + std::to_string(number); !used.contains(name))
            return name;
}

RenameList CTextureModel::RenameClashingNames(const CTreeItem& item) const
{
    const std::unordered_set<std::string> present = CollectNames(GetRoot());
    std::unordered_set<std::string> arriving = CollectNames(item);
    std::unordered_map<std::string, int> lastNumbers;
    RenameList renames;
    item.Accept([&](const CTreeItem& part) {
        const std::string& name = NameOf(part);
        if (name.empty() || !present.contains(Trim(name)))
            return;
        // Counting goes on per old name, so several nodes called Gold do not start again from 1.
        int& number = lastNumbers[name];
        std::string newName;
        do {
            const std::string ending = "_" + std::to_string(++number);
            newName = CutToBytes(name, kMaxNameBytes - ending.size()) + ending;
        } while (present.contains(newName) || !arriving.insert(newName).second);
        if (part.GetKind() == NodeKind::Material)
            renames.emplace_back(name, newName);
        // Comes last, because `name` refers to the string inside the node that is replaced here.
        GetItemNode(part).SetName(std::move(newName));
    });
    return renames;
}

std::vector<CDeletedTreeItem> CTextureModel::RemoveUnusedMaterials(const std::vector<std::string>& namesInUse)
{
    // Done before the removal, since the current position could lead to an item that goes.
    ForgetCurrentPosition();
    std::vector<CDeletedTreeItem> removed;
    RemoveUnusedBelow(GetRoot(), {namesInUse.begin(), namesInUse.end()}, removed);
    return removed;
}

} // namespace zelto
