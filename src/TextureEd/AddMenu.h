#pragma once

#include "materials/NodeKind.h"

#include <QString>

#include <vector>

namespace zelto {

class CTexData;

struct AddMenuEntry {
    NodeKind kind;
    QString text;
    /// Whether the node has room for one.
    bool enabled;
};

/// What the Add menu shows for a node below one of `parentKind`; empty when it has room for nothing.
std::vector<AddMenuEntry> BuildAddMenu(const CTexData& node, NodeKind parentKind);

} // namespace zelto
