#include "renderer/scene/NameValueTable.h"

#include "renderer/support/DebugOutput.h"

namespace vextral {

bool NameValueTable::Set(std::string_view name, int value)
{
    const auto [entry, added] = m_values.emplace(name, std::vector{value});
    if (!added && entry->second.back() != 0 && DebugOutputIsActive())
        DebugOutput("Warning, using SetNameValue on an existing name: " + entry->first + "\n");
    return added;
}

void NameValueTable::Push(std::string_view name, int value)
{
    const auto [entry, added] = m_values.emplace(name, std::vector{value});
    if (!added)
        entry->second.push_back(value);
}

int NameValueTable::Pop(std::string_view name)
{
    const auto entry = m_values.find(name);
    if (entry == m_values.end())
        return 0;
    const int value = entry->second.back();
    entry->second.pop_back();
    if (entry->second.empty())
        m_values.erase(entry);
    return value;
}

int NameValueTable::Get(std::string_view name) const
{
    const auto entry = m_values.find(name);
    return entry == m_values.end() ? 0 : entry->second.back();
}

bool NameValueTable::Delete(std::string_view name)
{
    const auto entry = m_values.find(name);
    if (entry == m_values.end())
        return false;
    m_values.erase(entry);
    return true;
}

} // namespace vextral
