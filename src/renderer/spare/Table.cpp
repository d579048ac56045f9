/*
 * Wraps the TwoThreeNode tree in plain functions on a root pointer. An insertion that runs out of
 * memory is swallowed here, so the caller just sees an unchanged table.
 */
#include "renderer/spare/Table.h"

#include <new>

namespace vextral {

void TableInit(Table* table)
{
    *table = nullptr;
}

Table TableInsert(Table* table, int key, void* value)
{
    try {
        TableNode::Insert(*table, key, value);
    } catch (const std::bad_alloc&) {
    }
    return *table;
}

void* TableLookup(Table table, int key)
{
    const TableNode* leaf = TableNode::Find(table, key);
    return leaf ? leaf->value : nullptr;
}

bool TableDelete(Table* table, int key, const TableFunction& release)
{
    const int levels = TableNode::CountLevels(*table);
    if (const auto leaf = TableNode::Remove(*table, key); leaf && release)
        release(leaf->key, leaf->value);
    // Leaves count as a level: deleting one of two entries goes from 2 levels to 1, one of three
    // stays at 2.
    return TableNode::CountLevels(*table) < levels;
}

void TableForEach(const Table* table, const TableFunction& visit)
{
    TableNode::ForEach(*table, visit);
}

void TableDestroy(Table* table, const TableFunction& release)
{
    if (release)
        TableForEach(table, release);
    TableNode::Clear(*table);
}

} // namespace vextral
