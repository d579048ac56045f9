#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace vextral {

/// Values that the caller attaches to a scene by name. Each name holds a stack; an absent name reads as 0.
class NameValueTable {
public:
    /// False, and no change, when the name exists.
    bool Set(std::string_view name, int value);
    void Push(std::string_view name, int value);
    /// The name goes with its last value.
    int Pop(std::string_view name);
    int Get(std::string_view name) const;
    /// Whether the name was there.
    bool Delete(std::string_view name);
    void Clear() { m_values.clear(); }

private:
    std::map<std::string, std::vector<int>, std::less<>> m_values;
};

} // namespace vextral
