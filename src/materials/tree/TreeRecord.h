#pragma once

#include "materials/tree/CTreeItem.h"

#include <optional>

namespace zelto {

class CTreeFabrik;

/// Stored trees that are deeper than this count as damaged.
inline constexpr int kMaxTreeDepth = 200;

/// Writes the items and all below them: each distinct item once, then the shape as indexes.
void WriteTreeRecord(Stream& stream, const std::vector<TreeItemPtr>& topItems);
/// Reads them back with their sharing. A damaged record gives nothing and a stream error.
std::optional<std::vector<TreeItemPtr>> ReadTreeRecord(Stream& stream, const CTreeFabrik& factory);

/// Counts are stored in 16 bits; one that does not fit, or reads as negative, is a stream error.
void WriteTreeCount(Stream& stream, size_t count);
int ReadTreeCount(Stream& stream);

} // namespace zelto
