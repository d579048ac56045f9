#pragma once

#include "materials/NodeKind.h"

#include <memory>
#include <span>

namespace zelto {

class CTexData;

/// What all nodes of one kind have in common.
struct KindRow {
    /// For debugging output.
    std::string_view name;
    /// For the editor; a pattern adds its name to it.
    std::string_view description;
    std::unique_ptr<CTexData> (*make)(NodeKind kind);
    /// Whether POV-Ray lets it stand in a #declare when several parents share it.
    bool declarable = false;
    /// What a new item comes with.
    std::span<const NodeKind> firstChildren{};
    /// The `FileKind` of the file that it may name, or 0.
    int fileKind = 0;
};

/// Null for a number that is no kind.
const KindRow* FindKindRow(NodeKind kind);

} // namespace zelto
