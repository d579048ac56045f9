#pragma once

#include <memory>
#include <string_view>

namespace vextral {

struct NameValueEntry;
template <class Key, class Value>
class TwoThreeNode;

/// Values that the caller attaches to a scene by name. Each name holds a stack; an absent name reads as 0.
class NameValueTable {
public:
    NameValueTable() = default;
    NameValueTable(const NameValueTable&) = delete;
    ~NameValueTable() { Clear(); }

    /// False, and no change, when the name exists.
    bool Set(std::string_view name, int value);
    void Push(std::string_view name, int value);
    /// The name goes with its last value.
    int Pop(std::string_view name);
    int Get(std::string_view name) const;
    /// Whether the name was there.
    bool Delete(std::string_view name);
    void Clear();

private:
    using NameValueNode = TwoThreeNode<std::string_view, std::unique_ptr<NameValueEntry>>;

    NameValueEntry* Find(std::string_view name) const;

    NameValueNode* m_root = nullptr;
};

} // namespace vextral
