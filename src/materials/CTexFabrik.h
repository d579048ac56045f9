#pragma once

#include "materials/nodes/CTexData.h"
#include "materials/tree/CTreeFabrik.h"

namespace zelto {

/// Makes material nodes by their kind.
class CTexFabrik final : public CTreeFabrik {
public:
    /// A node with its prototype's values; null for a number that is no kind.
    static std::unique_ptr<CTexData> CreateNode(NodeKind kind);
    /// An item over such a node, with the first children of its kind; a map has entries at 0 and 1. The name is
    /// trimmed. Null also for the two kinds that only come from files.
    static TreeItemPtr CreateItem(NodeKind kind, std::string_view name = {});
    static TreeItemPtr CreateMapEntry(double value);

    std::unique_ptr<CTreeData> ReadData(Stream& stream) const override;

    // ---- Called by no program so far.

    /// A color "Root" above the colors "0", "1" and "2", to try a viewer with.
    static TreeItemPtr MakeSampleTree();
};

} // namespace zelto
