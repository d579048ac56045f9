#include "foundation/files/ConfigFile.h"

#include "foundation/files/PlainFile.h"
#include "foundation/files/Stream.h"
#include "foundation/text/Text.h"

#include <algorithm>

namespace zelto {

ConfigEntry::ConfigEntry(std::string_view line) : m_line(line)
{
    const char first = line.empty() ? '\0' : line[0];
    if (first == '[') {
        m_kind = Kind::Section;
        m_name = line.substr(1, line.find(']') - 1);
    } else if ((first | 0x20) >= 'a' && (first | 0x20) <= 'z') {
        m_kind = Kind::Key;
        m_name = line.substr(0, line.find(' '));
        m_value = line.substr(std::min(line.find_first_not_of(' ', m_name.size()), line.size()));
    }
}

ConfigEntry::ConfigEntry(Kind kind, std::string_view text) : m_line(text)
{
    if (kind != Kind::Plain)
        *this = ConfigEntry(kind == Kind::Section ? "[" + m_line + "]" : m_line);
}

ConfigEntry::ConfigEntry(std::string_view key, std::string_view value)
    : m_kind(Kind::Key), m_name(key), m_value(value), m_line(m_name + " " + m_value)
{
}

bool ConfigFile::Load()
{
    m_entries.clear();
    m_current = 0;
    m_emptyLastLine.clear();
    const QByteArray bytes = ReadWholeFile(m_path);
    if (bytes.isNull())
        return false;
    for (std::string_view rest(bytes.data(), bytes.size()); !rest.empty();) {
        const std::string_view line = rest.substr(0, rest.find_first_of("\r\n"));
        rest.remove_prefix(line.size());
        ConfigEntry& entry = m_entries.emplace_back(FromStoredText(line));
        entry.m_storedLine = line;
        entry.m_lineEnd = rest.substr(0, rest.starts_with("\r\n") ? 2 : 1);
        rest.remove_prefix(entry.m_lineEnd.size());
    }
    if (!m_entries.empty() && m_entries.back().GetLine().empty()) {
        m_emptyLastLine = m_entries.back().m_lineEnd;
        m_entries.pop_back();
    }
    return true;
}

bool ConfigFile::Save(std::string_view path) const
{
    Stream stream;
    if (!stream.Open(path.empty() ? m_path : path, StreamMode::WriteBinary))
        return false;
    std::string lineEnd = "\n";
    for (const ConfigEntry& entry : m_entries) {
        if (!entry.m_lineEnd.empty())
            lineEnd = entry.m_lineEnd;
        const bool staysOpen = entry.m_storedLine && entry.m_lineEnd.empty() && &entry == &m_entries.back();
        const std::string bytes =
            entry.m_storedLine.value_or(ToStoredText(entry.GetLine())) + (staysOpen ? "" : lineEnd);
        stream.Write(bytes.data(), std::ssize(bytes));
    }
    stream.Write(m_emptyLastLine.data(), std::ssize(m_emptyLastLine));
    return stream.Close();
}

bool ConfigFile::FindSection(std::string_view name)
{
    const auto section = std::ranges::find_if(m_entries, [name](const ConfigEntry& entry) {
        return entry.GetKind() == ConfigEntry::Kind::Section && EqualNoCase(entry.GetName(), name);
    });
    m_current = section - m_entries.begin();
    return section != m_entries.end();
}

bool ConfigFile::NextKeyValue(std::string& key, std::string& value)
{
    while (m_current + 1 < m_entries.size() && m_entries[m_current + 1].GetKind() != ConfigEntry::Kind::Section) {
        if (const ConfigEntry& entry = m_entries[++m_current]; entry.GetKind() == ConfigEntry::Kind::Key) {
            key = entry.GetName();
            value = entry.GetValue();
            return true;
        }
    }
    return false;
}

} // namespace zelto
