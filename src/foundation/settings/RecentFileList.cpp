/*
 * Holds the recent paths in memory and writes the whole list back after each change, as a size and
 * the values `File1`, `File2` and on.
 */
#include "foundation/settings/RecentFileList.h"

#include "foundation/settings/RegistryKey.h"

#include <algorithm>

namespace zelto {

namespace {

constexpr char kSubKey[] = "Recent Files";

std::string ValueName(int index)
{
    return "File" + std::to_string(index + 1);
}

} // namespace

RecentFileList::RecentFileList()
{
    RegistryKey key;
    key.Open(RegistryKeyPath(kSubKey));
    key.ReadDword("NumFiles", m_size);
    m_sizeInForce = m_size = std::clamp(m_size, 1, kMaxSize);
    for (int index = 0; index < m_size; ++index) {
        if (std::string path; key.ReadString(ValueName(index), path) && !path.empty())
            m_paths.push_back(path);
    }
}

void RecentFileList::SetSize(int size)
{
    m_size = std::clamp(size, 1, kMaxSize);
    Store();
}

std::string RecentFileList::GetAt(int index) const
{
    return index >= 0 && index < GetCount() ? m_paths[index] : "";
}

void RecentFileList::Add(std::string path)
{
    // A path already in the list moves to the front instead of appearing twice.
    std::erase(m_paths, path);
    m_paths.insert(m_paths.begin(), std::move(path));
    Store();
}

void RecentFileList::Remove(int index)
{
    if (index < 0 || index >= GetCount())
        return;
    m_paths.erase(m_paths.begin() + index);
    Store();
}

void RecentFileList::Store()
{
    // Cuts to the size read at construction: after `SetSize(4)` on a list of 10, ten paths stay
    // until the list is made anew.
    m_paths.resize(std::min(GetCount(), m_sizeInForce));
    RegistryKey key;
    key.Create(RegistryKeyPath(kSubKey));
    key.WriteDword("NumFiles", m_size);
    // Writes every place, so that the empty texts past the end clear old paths.
    for (int index = 0; index < kMaxSize; ++index)
        key.WriteString(ValueName(index), GetAt(index));
}

} // namespace zelto
