#pragma once

#include <string>
#include <vector>

namespace zelto {

/// The paths of the scenes used last, newest first. Read from the settings when made, written at every change.
class RecentFileList {
public:
    static constexpr int kMaxSize = 15;

    RecentFileList();

    /// The number of places.
    int GetSize() const { return m_size; }
    /// The list takes its new length when it is next read.
    void SetSize(int size);
    /// The number of places that are filled.
    int GetCount() const { return static_cast<int>(m_paths.size()); }
    /// Empty past the end.
    std::string GetAt(int index) const;
    void Add(std::string path);
    void Remove(int index);

private:
    void Store();

    int m_size = 10;
    int m_sizeInForce;
    std::vector<std::string> m_paths;
};

} // namespace zelto
