/*
 * Stores a tree as nested records: an item's kind and fields, the number of its children, then
 * each child in the same way. Reading follows that order exactly, with a derived class making the
 * data in ReadData, so a change to one side needs the same change to the other.
 */
#include "materials/tree/CTreeFabrik.h"

#include "foundation/files/Stream.h"
#include "materials/tree/TreeRecord.h"

namespace zelto {

TreeItemPtr CTreeFabrik::ReadItem(Stream& stream) const
{
    std::unique_ptr<CTreeData> data = ReadData(stream);
    return data ? std::make_shared<CTreeItem>(std::move(data)) : nullptr;
}

void CTreeFabrik::WriteData(Stream& stream, const CTreeData& data)
{
    stream.WriteInt16(int(data.GetKind()));
    data.Write(stream);
}

TreeItemPtr CTreeFabrik::ReadSubtree(Stream& stream, int depth) const
{
    // The error stops the loop below, which bounds the recursion for damaged input.
    if (depth > kMaxTreeDepth)
        stream.SetError(StreamError::InvalidData);
    const TreeItemPtr item = ReadItem(stream);
    // The stream test also guards the item, which is null when ReadData gave nothing; ReadData
    // must therefore set a stream error whenever it returns null.
    for (int count = ReadTreeCount(stream); count > 0 && stream.IsOK(); --count)
        if (TreeItemPtr child = ReadSubtree(stream, depth + 1))
            item->AddChild(std::move(child));
    return stream.IsOK() ? item : nullptr;
}

void CTreeFabrik::WriteSubtree(Stream& stream, const CTreeItem& item)
{
    WriteItem(stream, item);
    WriteTreeCount(stream, item.GetChildren().size());
    for (const TreeItemPtr& child : item.GetChildren())
        WriteSubtree(stream, *child);
}

} // namespace zelto
