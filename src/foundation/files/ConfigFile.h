#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace zelto {

/// One line of a `ConfigFile`. To change it, assign a new one.
class ConfigEntry {
public:
    enum class Kind { Plain = 0, Section = 1, Key = 2 };

    /// A whole line, which is classified.
    explicit ConfigEntry(std::string_view line);
    /// `text` is a section's name, a key with its value, or a plain line.
    ConfigEntry(Kind kind, std::string_view text);
    ConfigEntry(std::string_view key, std::string_view value);

    Kind GetKind() const { return m_kind; }
    /// Of a section or a key.
    const std::string& GetName() const { return m_name; }
    const std::string& GetValue() const { return m_value; }
    /// As it is written, without a line end.
    const std::string& GetLine() const { return m_line; }

private:
    friend class ConfigFile;

    Kind m_kind = Kind::Plain;
    std::string m_name;
    std::string m_value;
    std::string m_line;
    std::optional<std::string> m_storedLine; ///< The bytes that were read, in whatever encoding.
    std::string m_lineEnd;                   ///< As read; empty for a new line.
};

/// A text file of sections and keys that can be changed and written back without losing its other lines.
class ConfigFile {
public:
    explicit ConfigFile(std::string path) : m_path(std::move(path)) {}

    bool Load();
    /// To its own file when no path is given.
    bool Save(std::string_view path = {}) const;

    /// Makes the first section of that name, in whatever case, the current entry.
    bool FindSection(std::string_view name);
    /// Steps to the section's next key line.
    bool NextKeyValue(std::string& key, std::string& value);
    std::size_t GetCurrentIndex() const { return m_current; }

    std::vector<ConfigEntry>& GetEntries() { return m_entries; }
    const std::vector<ConfigEntry>& GetEntries() const { return m_entries; }

private:
    std::string m_path;
    std::vector<ConfigEntry> m_entries;
    std::string m_emptyLastLine; ///< Its line end. It is no entry, but is written back.
    std::size_t m_current = 0;
};

} // namespace zelto
