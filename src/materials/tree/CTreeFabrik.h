#pragma once

#include "materials/tree/CTreeItem.h"

namespace zelto {

/// Turns records into items and back. A damaged record gives null and a stream error.
class CTreeFabrik {
public:
    virtual ~CTreeFabrik() = default;

    virtual std::unique_ptr<CTreeData> ReadData(Stream& stream) const = 0;
    TreeItemPtr ReadItem(Stream& stream) const;
    /// The kind, then the data's fields.
    static void WriteData(Stream& stream, const CTreeData& data);
    static void WriteItem(Stream& stream, const CTreeItem& item) { WriteData(stream, item.GetData()); }

    /// An item with everything below it. What was shared comes back as separate copies.
    TreeItemPtr ReadSubtree(Stream& stream) const { return ReadSubtree(stream, 0); }
    static void WriteSubtree(Stream& stream, const CTreeItem& item);

private:
    TreeItemPtr ReadSubtree(Stream& stream, int depth) const;
};

} // namespace zelto
