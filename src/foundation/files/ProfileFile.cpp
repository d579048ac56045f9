/*
 * Keeps an ini file as a list of lines and edits single ones in place, so the others keep their
 * text and order. The constructor loads the lines; Get, Set and Remove locate a key through Find.
 * Changes stay in memory until Save.
 */
#include "foundation/files/ProfileFile.h"

#include "foundation/files/ReplacingFile.h"
#include "foundation/text/QtText.h"
#include "foundation/text/Text.h"

#include <QFile>
#include <fmt/format.h>

namespace zelto {

ProfileFile::ProfileFile(std::string path) : m_path(std::move(path))
{
    QFile file(ToQString(m_path));
    if (!file.open(QIODevice::ReadOnly | QIODevice::Text)) {
        // A file that exists but doesn't open is remembered, so that Save can't replace it with
        // the few lines known here.
        m_unreadable = file.exists();
        return;
    }
    for (const QByteArray& line : file.readAll().split('\n'))
        m_lines.push_back(line.toStdString());
    // split gives at least one piece, so back() is valid even for an empty file. An empty piece
    // behind the last line end is no line.
    if (m_lines.back().empty())
        m_lines.pop_back();
}

std::string ProfileFile::Get(std::string_view section, std::string_view key, std::string_view fallback) const
{
    const Place place = Find(section, key);
    if (!place.line)
        return std::string(fallback);
    const std::string& line = m_lines[*place.line];
    // Only the first "=" separates, so a value may hold more of them.
    return Trim(line.substr(line.find('=') + 1));
}

void ProfileFile::Set(std::string_view section, std::string_view key, std::string_view value)
{
    const std::string line = fmt::format("{}={}", key, value);
    const Place place = Find(section, key);
    if (place.line)
        m_lines[*place.line] = line;
    else if (place.sectionEnd)
        m_lines.insert(m_lines.begin() + std::ptrdiff_t(*place.sectionEnd), line);
    else
        m_lines.insert(m_lines.end(), {fmt::format("[{}]", section), line});
    m_changed = true;
}

void ProfileFile::Remove(std::string_view section, std::string_view key)
{
    if (const Place place = Find(section, key); place.line) {
        m_lines.erase(m_lines.begin() + std::ptrdiff_t(*place.line));
        m_changed = true;
    }
}

bool ProfileFile::Save()
{
    if (!m_changed)
        return true;
    std::string text;
    for (const std::string& line : m_lines)
        text += line + '\n';
    // The flag stays set after a failure, so a later Save tries again.
    m_changed = m_unreadable || !ReplaceFile(m_path, text, ReplacingFile::Links::Follow);
    return !m_changed;
}

ProfileFile::Place ProfileFile::Find(std::string_view section, std::string_view key) const
{
    Place place;
    for (std::size_t i = 0; i < m_lines.size() && !place.line; ++i) {
        const std::string line = Trim(m_lines[i]);
        const std::size_t equals = line.find('=');
        if (line.starts_with('[')) {
            if (place.sectionEnd)
                break;
            if (EqualNoCase(Trim(line.substr(1, line.find(']') - 1)), section))
                place.sectionEnd = i + 1;
        } else if (place.sectionEnd && equals != std::string::npos && !line.starts_with(';')) {
            // Blank lines and comments don't move the end, so a new key lands before those that
            // close a section: for "[View]", "a=1", "", "[Other]" it is 2, and Set inserts there.
            place.sectionEnd = i + 1;
            if (EqualNoCase(Trim(line.substr(0, equals)), key))
                place.line = i;
        }
    }
    return place;
}

} // namespace zelto
