#pragma once

#include "renderer/support/TwoThreeNode.h"

#include <functional>

namespace vextral {

using TableNode = TwoThreeNode<int, void*>;

/// A 2-3 search tree from integer keys to values that it does not own. An empty one is null.
using Table = TableNode*;
using TableFunction = std::function<void(int key, void* value)>;

void TableInit(Table* table);

/// Returns the new root. A key that is present keeps its value; without memory nothing changes.
Table TableInsert(Table* table, int key, void* value);

/// Null when the key is absent.
void* TableLookup(Table table, int key);

/// Hands the entry to `release`, which may be empty. True when the tree lost a level, or its last entry.
bool TableDelete(Table* table, int key, const TableFunction& release);

/// In ascending order of the keys.
void TableForEach(const Table* table, const TableFunction& visit);

/// Hands every entry to `release`, which may be empty, and leaves the table empty.
void TableDestroy(Table* table, const TableFunction& release);

} // namespace vextral
