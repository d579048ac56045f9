/*
 * Turns the user's edits of the material tree into tasks and hands them to m_edits. Appending and
 * pasting both end in Insert, which puts the insertion in one group with the change it calls for
 * in the parent, so that a single Undo takes back both. Moving and changing properties work on a
 * clone of the node's data, and the model gets that data only through a task. The calls that work
 * at the current item read its position without a test, so there must be one.
 */
#include "TextureEd/NodeEdits.h"

#include "TextureEd/CTaskRenameMaterial.h"
#include "TextureEd/MaterialEdits.h"
#include "editing/EditSession.h"
#include "editing/structure/SceneStructure.h"
#include "foundation/text/QtText.h"
#include "foundation/text/Text.h"
#include "materials/CTextureDoc.h"
#include "materials/library/Thumbnails.h"
#include "materials/nodes/interior/tdInterior.h"
#include "materials/nodes/interior/tdMedia.h"
#include "materials/nodes/patterns/tdMapEntry.h"
#include "materials/nodes/structure/tdMaterial.h"
#include "materials/undo/CTaskGroup.h"
#include "materials/undo/ModelTasks.h"

namespace zelto {

namespace {

// The parent's data picks the index, from the child's data and from the kind of item that the
// parent itself hangs below.
CTreePosition PlaceBelow(const CTextureModel& model, const CTreePosition& parent, const CTreeItem& child)
{
    return parent.Child(
        model.GetItemAt(parent).GetData().ChildInsertIndex(child.GetData(), GetParentKind(model, parent)));
}

/// A copy of the parent's node that makes use of a child of that kind; null where it takes no switch for that.
std::unique_ptr<CTreeData> SwitchedOnFor(const CTreeItem& parent, NodeKind child)
{
    // The model's own node stays as it is. The changed clone reaches it as a task, which Undo can
    // reverse.
    std::unique_ptr<CTreeData> node = parent.GetData().Clone();
    // Parent and child must match: a FadeColor below an interior gives a clone with fadeOn set,
    // while a FadeColor below a media ends in null.
    if (auto* interior = dynamic_cast<tdInterior*>(node.get()); interior && child == NodeKind::FadeColor)
        interior->values.fadeOn = true;
    else if (auto* media = dynamic_cast<tdMedia*>(node.get()); media && child == NodeKind::ScatteringColor)
        media->values.scatteringOn = true;
    else
        return nullptr;
    return node;
}

QString Describe(const CTreeItem& item)
{
    const std::string description = GetItemNode(item).GetDescription();
    return description.empty() && item.GetKind() == NodeKind::Material ? NodeEdits::tr("material")
                                                                       : ToQString(description);
}

} // namespace

NodeKind GetParentKind(const CTextureModel& model, const CTreePosition& position)
{
    // The root is tested first, as there is no item above it to ask for.
    return position.IsRoot() ? NodeKind::None : model.GetParentItemAt(position).GetKind();
}

CTextureModel& NodeEdits::GetModel() const
{
    return m_edits.GetDoc().GetModel();
}

void NodeEdits::AppendNewItem(TreeItemPtr item, bool select) const
{
    // Worked out before the item is moved away in the next call, since PlaceBelow reads it.
    const CTreePosition place = PlaceBelow(GetModel(), *GetModel().GetCurrentPosition(), *item);
    Insert(std::move(item), place, "append item", select);
}

void NodeEdits::Insert(TreeItemPtr item, const CTreePosition& place, const char* title, bool select) const
{
    CTextureModel& model = GetModel();
    auto group = std::make_unique<CTaskGroup>(title);
    // The switch goes into the group ahead of the insertion, so the parent already makes use of
    // the child when that arrives.
    if (auto node = SwitchedOnFor(model.GetParentItemAt(place), item->GetKind())) {
        // The place is that of the new child, so one step up leads to the parent whose data
        // changes.
        CTreePosition parent = place;
        parent.GoUp();
        group->AddTask(std::make_unique<CTaskChangeData>(model, parent, std::move(node), "Data changed"));
    }
    // Has to come before the item is moved into its task. The flags are taken over whole, which is
    // why select is set on them only afterwards.
    InsertFlags flags = item->GetKind() == NodeKind::Material
                            ? m_edits.GetDoc().GetPictures().BringPasted(*item, m_edits.GetUser())
                            : InsertFlags();
    flags.select = select;
    group->AddTask(std::make_unique<CTaskInsertItem>(model, place, std::move(item), title, std::move(flags)));
    m_edits.AddTask(std::move(group));
}

void NodeEdits::Paste(TreeItemPtr item, const CTreePosition& position) const
{
    CTextureModel& model = GetModel();
    if (CTexData& node = GetItemNode(*item); node.IsMaterial()) {
        // A name of " Oak " becomes "Oak", and one of blanks only is replaced by a unique name
        // made from "Material".
        const std::string name = Trim(node.GetName());
        node.SetName(name.empty() ? model.MakeUniqueName("Material", item.get()) : name);
    }
    // Comes after the material has got its name, so that this name is compared too, and before the
    // item enters the model.
    model.RenameClashingNames(*item);
    Insert(std::move(item), position, "paste item", true);
}

void NodeEdits::PasteBelowSelection(TreeItemPtr item) const
{
    const CTextureModel& model = GetModel();
    const CTreePosition selected = *model.GetCurrentPosition();
    CTreePosition above = selected;
    above.GoUp();
    // The selected item is asked first, so what both would accept lands below the selection. The
    // item is passed on as a copy of the pointer, not moved, because PlaceBelow reads it within
    // the same call.
    for (const CTreePosition& parent : {selected, above}) {
        if (GetItemNode(model.GetItemAt(parent)).AcceptsChild(GetItemNode(*item), GetParentKind(model, parent)))
            return Paste(item, PlaceBelow(model, parent, *item));
    }
    // Reached when both have refused. AcceptsChild gives no reason, so the text lists all the
    // possible ones, and the one arg() fills each %1.
    m_edits.Tell(tr("Paste unsuccessful for one of these reasons:\n"
                    "1) A %1 cannot be attached to the selected item\n"
                    "2) A %1 cannot be attached to the parent of the selected item\n"
                    "3) A %1 is already present in the selected item\n"
                    "4) A %1 is already present in the parent of the selected item\n")
                     .arg(Describe(*item)),
                 MessageIcon::Warning);
}

void NodeEdits::PasteAsTopLevel(TreeItemPtr item) const
{
    // Relies on the order of the enumerators: a kind added between these two would be wrapped as a
    // texture as well.
    if (item->GetKind() >= NodeKind::StandardTexture && item->GetKind() <= NodeKind::BlockPatternTexture)
        item = CTextureModel::ConvertToMaterial(std::move(item));
    // Tested after the conversion, so a wrapped texture passes just like an item that came as a
    // material.
    if (item->GetKind() == NodeKind::Material)
        Paste(std::move(item), CTreePosition());
    else
        m_edits.Tell(tr("A %1 may not be a pasted as a top level material.").arg(Describe(*item)),
                     MessageIcon::Warning);
}

void NodeEdits::MoveMapEntry(double value) const
{
    CTextureModel& model = GetModel();
    const CTreePosition entry = *model.GetCurrentPosition();
    CTreePosition map = entry;
    map.GoUp();
    std::unique_ptr<CTreeData> node = model.GetItemAt(entry).GetData().Clone();
    // The cast is unchecked, so the current item must be a map entry.
    static_cast<tdMapEntry&>(*node).values.value = value;
    // The task takes the map as the target and the clone with the new value, so value and place
    // change in one step.
    m_edits.AddTask(std::make_unique<CTaskMoveItem>(model, entry, map, std::move(node), "Item moved"));
    // The position is read anew, because after the move the entry may no longer be where it was.
    model.Expand(*model.GetCurrentPosition());
}

void NodeEdits::ChangeProperties(const std::string& name, bool mesh2) const
{
    CTextureModel& model = GetModel();
    const CTreePosition position = *model.GetCurrentPosition();
    std::unique_ptr<CTreeData> node = model.GetItemAt(position).GetData().Clone();
    static_cast<CTexData&>(*node).SetName(name);
    // For other kinds of node mesh2 is ignored.
    if (auto* material = dynamic_cast<tdMaterial*>(node.get()))
        material->mesh2 = mesh2;

    auto group = std::make_unique<CTaskGroup>("Texture properties");
    // A material or media goes this way even when its name stayed the same and only mesh2 changed.
    if (node->GetKind() == NodeKind::Material || node->GetKind() == NodeKind::Media)
        group->AddTask(MakeRenameTask(position, std::move(node)));
    else
        group->AddTask(std::make_unique<CTaskChangeData>(model, position, std::move(node), "Data changed"));
    m_edits.AddTask(std::move(group));
}

std::unique_ptr<CTask> NodeEdits::MakeRenameTask(const CTreePosition& position, std::unique_ptr<CTreeData> node) const
{
    // Captures the session and the document rather than this object, since the task is kept for
    // later and may outlive it. Both of them must outlive the task.
    const auto follow = [&session = m_edits.GetSession(), &doc = m_edits.GetDoc()](const std::string& from,
                                                                                   const std::string& to) {
        if (!doc.IsLibrary())
            SceneStructure(session).RenameMaterial(from, to);
        // Deals with the pictures at the new name before the thumbnail is renamed to it.
        doc.GetPictures().MakeWayAt(to);
        ThumbnailFolder::Of(doc).Rename(from, to, session.GetContext().user);
    };
    return std::make_unique<CTaskRenameMaterial>(GetModel(), position, std::move(node), follow);
}

} // namespace zelto
