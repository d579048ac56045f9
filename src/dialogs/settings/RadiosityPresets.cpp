/*
 * Keeps radiosity presets as sections of a configuration file, each named by a prefix and the name
 * of the preset. The file is read afresh for each call, so the class holds no more than its path.
 * Loading and saving both go through the table of RadiosityValues: its keys name the lines, and
 * its accessors move the numbers to and from the settings. Saving rewrites the file with the old
 * section of that name taken out and the new one put in.
 */
#include "dialogs/settings/RadiosityPresets.h"

#include "dialogs/settings/RadiosityValues.h"
#include "foundation/UserInterface.h"
#include "foundation/files/ConfigFile.h"
#include "foundation/files/Paths.h"
#include "foundation/text/Numbers.h"
#include "foundation/text/Text.h"

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <fmt/format.h>

namespace zelto {
namespace {

constexpr char kPrefix[] = "RadPreset:";

using Entries = std::vector<ConfigEntry>;
using Kind = RadiosityValue::Kind;

bool IsSection(const ConfigEntry& entry)
{
    return entry.GetKind() == ConfigEntry::Kind::Section;
}

/// Without what would break the line of a section.
std::string WithoutMarks(std::string name)
{
    // The character must be unsigned: where char is signed, the bytes of an umlaut in UTF-8 are
    // negative and would be erased as control characters.
    std::erase_if(name, [](unsigned char c) { return c < ' ' || c == 0x7f || c == '[' || c == ']'; });
    return name;
}

std::optional<double> Parse(Kind kind, const std::string& text)
{
    // A flag takes any text: all but "0" and "off" means on. Numbers that cannot be read give no
    // value instead.
    if (kind == Kind::Flag)
        return text != "0" && !EqualNoCase(text, "off");
    if (int whole = 0; kind == Kind::Whole && ParseInt(text, whole))
        return whole;
    if (double real = 0; kind == Kind::Real && ParseDouble(text, real))
        return real;
    return std::nullopt;
}

std::string Format(Kind kind, double number)
{
    if (kind == Kind::Flag)
        return number != 0 ? "on" : "off";
    // Real numbers get four decimals and whole ones none: 0.5 is written as 0.5000, 35 as 35.
    return fmt::format("{:.{}f}", number, kind == Kind::Real ? 4 : 0);
}

Entries MakeSection(const std::string& name, const SceneSettings& settings)
{
    Entries lines{{ConfigEntry::Kind::Section, name}};
    for (const auto& group : RadiosityValues()) {
        for (const RadiosityValue& value : group)
            lines.emplace_back(value.key, Format(value.access.kind, value.access.get(settings)));
        // Parts the groups, and after the last one closes the section.
        lines.emplace_back("");
    }
    return lines;
}

/// Up to its last key and the empty line behind that: comments further on are about what follows.
void RemoveCurrentSection(ConfigFile& file)
{
    Entries& entries = file.GetEntries();
    // The caller must just have found a section, as the current index is taken for its first line.
    const auto first = entries.begin() + file.GetCurrentIndex();
    auto end = std::find_if(first + 1, entries.end(), IsSection);
    // Walks back from the next section over comments and empty lines, and stops at the last key,
    // or at the section's own line if it has none. With a key, an empty line and a comment before
    // the next section, the key goes, the step below adds the empty line, and the comment stays.
    while (end[-1].GetKind() == ConfigEntry::Kind::Plain)
        --end;
    if (end != entries.end() && end->GetLine().empty())
        ++end;
    entries.erase(first, end);
}

} // namespace

std::vector<std::string> RadiosityPresets::GetNames() const
{
    ConfigFile file(m_path);
    file.Load();
    std::vector<std::string> names;
    for (const ConfigEntry& entry : file.GetEntries()) {
        const std::string& section = entry.GetName();
        // The prefix is found in any case, and the name is what follows the first colon:
        // "radpreset:Indoor" is listed as "Indoor".
        if (IsSection(entry) && ToUpper(section).find(ToUpper(kPrefix)) != std::string::npos)
            names.push_back(section.substr(section.find(':') + 1));
    }
    return names;
}

void RadiosityPresets::Load(std::string_view name, SceneSettings& settings) const
{
    ConfigFile file(m_path);
    // Without the file or the section the settings stay as they are.
    if (!file.Load() || !file.FindSection(kPrefix + std::string(name)))
        return;
    std::vector<RadiosityValue> values;
    for (const auto& group : RadiosityValues())
        values.insert(values.end(), group.begin(), group.end());
    for (std::string key, text; file.NextKeyValue(key, text);) {
        const auto value = std::ranges::find_if(values, [&](const auto& each) { return EqualNoCase(key, each.key); });
        // Unknown keys and unreadable numbers are passed over, so a value that the preset lacks
        // keeps its present setting.
        if (const auto number = value != values.end() ? Parse(value->access.kind, Trim(text)) : std::nullopt)
            value->access.set(settings, *number);
    }
}

bool RadiosityPresets::Save(std::string_view name, const SceneSettings& settings, UserInterface& user) const
{
    const auto fail = [&](std::string_view action) {
        // An errno of 0 means that the system reported no error, so strerror would have nothing
        // useful to say.
        const char* cause = errno ? std::strerror(errno) : "It is no ordinary file";
        user.Tell(fmt::format("The preset is not saved. Cannot {} {}:\n{}.", action, m_path, cause),
                  MessageIcon::Error);
        return false;
    };

    const std::string plainName = WithoutMarks(std::string(name));
    if (Trim(plainName).empty()) {
        user.Tell("A preset needs a name.", MessageIcon::Warning);
        return false;
    }
    ConfigFile file(m_path);
    const bool exists = FileExists(m_path);
    // Library calls set errno on failure but do not reset it on success, so an older error could
    // be told as the cause.
    errno = 0;
    // A missing file is no failure: the first preset creates it.
    if (exists && !file.Load())
        return fail("read");

    const std::string section = kPrefix + plainName;
    if (file.FindSection(section) && user.ShowMessage(MessageIcon::Question, MessageButtons::YesNo,
                                                      "Radiosity preset exists! Overwrite?") != MessageAnswer::Yes)
        return false;
    // A loop, since a file edited by hand may hold the section more than once.
    while (file.FindSection(section))
        RemoveCurrentSection(file);

    Entries& entries = file.GetEntries();
    // Looked up after the removals, which move the entries and make earlier iterators invalid. The
    // new section goes before the one named END if there is one, otherwise to the end of the file.
    const auto place = file.FindSection("END") ? entries.begin() + file.GetCurrentIndex() : entries.end();
    const Entries lines = MakeSection(section, settings);
    entries.insert(place, lines.begin(), lines.end());
    errno = 0;
    return file.Save() || fail("write");
}

} // namespace zelto
