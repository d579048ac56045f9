#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace zelto {

/// A file of "[section]" and "key=value" lines whose order and comments survive a change.
/// Sections and keys compare without regard to case. A missing file reads as empty.
class ProfileFile {
public:
    explicit ProfileFile(std::string path);

    std::string Get(std::string_view section, std::string_view key, std::string_view fallback = {}) const;
    void Set(std::string_view section, std::string_view key, std::string_view value);
    void Remove(std::string_view section, std::string_view key);

    /// Writes the file when something changed. Refuses when it is there but could not be read.
    bool Save();

private:
    struct Place {
        std::optional<std::size_t> line;       ///< Of the key.
        std::optional<std::size_t> sectionEnd; ///< Behind the section's last key.
    };
    Place Find(std::string_view section, std::string_view key) const;

    std::string m_path;
    std::vector<std::string> m_lines;
    bool m_unreadable = false;
    bool m_changed = false;
};

} // namespace zelto
