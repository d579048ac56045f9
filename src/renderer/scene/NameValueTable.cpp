/*
 * Keeps a stack of integers per name in a search tree whose nodes own the entries. Reads and
 * pushes go through Find, and an entry leaves the tree when its last value is popped or the name
 * is deleted. A stored 0 and an absent name read alike.
 */
#include "renderer/scene/NameValueTable.h"

#include "renderer/support/DebugOutput.h"
#include "renderer/support/TwoThreeNode.h"

#include <string>

namespace vextral {

struct NameValueEntry {
    std::string name;        ///< the keys of the tree point into it
    std::vector<int> values; ///< never empty; the last is the current one
};

NameValueEntry* NameValueTable::Find(std::string_view name) const
{
    const NameValueNode* leaf = NameValueNode::Find(m_root, name);
    return leaf ? leaf->value.get() : nullptr;
}

bool NameValueTable::Set(std::string_view name, int value)
{
    const NameValueEntry* entry = Find(name);
    if (!entry)
        Push(name, value);
    else if (entry->values.back() != 0)
        DebugPrint("Warning, using SetNameValue on an existing name: %s\n", entry->name.substr(0, 200).c_str());
    return !entry;
}

void NameValueTable::Push(std::string_view name, int value)
{
    if (NameValueEntry* entry = Find(name))
        return entry->values.push_back(value);
    auto entry = std::make_unique<NameValueEntry>(NameValueEntry{std::string(name), {value}});
    // The key must view the entry's own string, as the caller's may not last. The entry lives on
    // the heap, so moving its pointer leaves the string in place.
    const std::string_view key = entry->name;
    NameValueNode::Insert(m_root, key, std::move(entry));
}

int NameValueTable::Pop(std::string_view name)
{
    // Read before the entry can go. After pushes of 3 and 7, Pop gives 7, then 3, then 0.
    const int value = Get(name);
    if (NameValueEntry* entry = Find(name); entry && entry->values.size() > 1)
        entry->values.pop_back();
    else
        Delete(name);
    return value;
}

int NameValueTable::Get(std::string_view name) const
{
    const NameValueEntry* entry = Find(name);
    return entry ? entry->values.back() : 0;
}

bool NameValueTable::Delete(std::string_view name)
{
    return NameValueNode::Remove(m_root, name) != nullptr;
}

void NameValueTable::Clear()
{
    NameValueNode::Clear(m_root);
}

} // namespace vextral
