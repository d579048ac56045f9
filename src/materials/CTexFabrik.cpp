/*
 * Turns kinds into material nodes and tree items with the help of the table of kinds, whose rows
 * give both the function that makes a node and the children it starts with. `CreateItem` calls
 * itself for those children, so one call can build a whole branch. `ReadData` makes its node the
 * same way and then lets it read its own values.
 */
#include "materials/CTexFabrik.h"

#include "foundation/files/Stream.h"
#include "foundation/text/Text.h"
#include "materials/KindTable.h"
#include "materials/nodes/patterns/tdMapEntry.h"

namespace zelto {

std::unique_ptr<CTexData> CTexFabrik::CreateNode(NodeKind kind)
{
    const KindRow* row = FindKindRow(kind);
    return row ? row->make(kind) : nullptr;
}

TreeItemPtr CTexFabrik::CreateItem(NodeKind kind, std::string_view name)
{
    std::unique_ptr<CTexData> node = CreateNode(kind);
    if (!node || kind == NodeKind::Thumbnail || kind == NodeKind::VextralDef)
        return nullptr;
    node->SetName(Trim(name));

    const auto item = std::make_shared<CTreeItem>(std::move(node));
    // The row exists, since `CreateNode` has just used it. A map entry takes the number of entries
    // already there as its value, so the first gets 0 and the second 1.
    for (const NodeKind child : FindKindRow(kind)->firstChildren)
        item->AddChild(child == NodeKind::MapEntry ? CreateMapEntry(item->CountChildrenOfKind(child))
                                                   : CreateItem(child));
    return item;
}

TreeItemPtr CTexFabrik::CreateMapEntry(double value)
{
    auto entry = std::make_unique<tdMapEntry>();
    entry->values.value = value;
    return std::make_shared<CTreeItem>(std::move(entry));
}

TreeItemPtr CTexFabrik::MakeSampleTree()
{
    TreeItemPtr root = CreateItem(NodeKind::SolidColor, "Root");
    for (const char* name : {"0", "1", "2"})
        root->AddChild(CreateItem(NodeKind::SolidColor, name));
    return root;
}

std::unique_ptr<CTreeData> CTexFabrik::ReadData(Stream& stream) const
{
    int kind = 0;
    if (!stream.ReadInt16(kind))
        return nullptr;
    std::unique_ptr<CTexData> node = CreateNode(NodeKind(kind));
    // A record does not tell its length, so nothing behind an unknown one can be read.
    if (node)
        node->Read(stream);
    else
        stream.SetError(StreamError::InvalidData);
    // A node whose values could not be read completely is dropped, not returned half filled.
    return stream.IsOK() ? std::move(node) : nullptr;
}

} // namespace zelto
