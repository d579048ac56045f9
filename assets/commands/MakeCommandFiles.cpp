// Writes what the home folder tells of the commands: their numbers to "Commandlist.h", their keys to "CommandList.txt"
// and the manual's "keys.html". The last two come from templates: make_command_files <CommandList.txt.in> <keys.html.in>

#include "controls/commands/CommandTable.h"
#include "controls/commands/Shortcut.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <iterator>
#include <map>
#include <stdexcept>
#include <vector>

namespace zelto {
namespace {

/// A section of the command list.
struct Section {
    // This is the text of the macro argument in Commands.inc. It is both the word after CONTEXT:
    // in the list and the key by which MakeKeyTables finds the section, so renaming a section
    // there means renaming it in kTitles too.
    std::string_view name;
    // The pointers come from FindCommandInfo; nothing here owns what they point to.
    std::vector<std::pair<std::string_view, const CommandInfo*>> commands; ///< With their names in the code.
};

std::vector<Section> MakeSections()
{
    // Commands.inc is expanded inside this function: a COMMAND_SECTION opens a section, and each
    // COMMAND after it goes into the one opened last. A COMMAND ahead of the first COMMAND_SECTION
    // would call back() on an empty vector.
    std::vector<Section> sections;
#define COMMAND_SECTION(name) sections.push_back({#name, {}});
#define COMMAND(id, ...) sections.back().commands.emplace_back(#id, FindCommandInfo(CommandId::id));
#include "controls/commands/Commands.inc"
    return sections;
}

std::string MakeNumbers()
{
    std::string text = "; The numbers of the commands that CommandList.txt names. The program reads this file at "
                       "start-up.\n\n";
    // Names are padded to 36 characters so that the numbers line up. A longer name is not cut; it
    // only pushes its number to the right.
    for (const CommandInfo& command : AllCommands())
        text += fmt::format("#define {:<36} {}\n", command.name, static_cast<int>(command.id));
    return text;
}

// Commands without keys are listed too, with a blank column of 26 characters. That differs from
// MakeKeyTables, which passes over them.
std::string MakeCommandList(const std::vector<Section>& sections)
{
    std::string list;
    for (const Section& section : sections) {
        list += fmt::format("\n[CONTEXT:{}]\n", section.name);
        for (const auto& [displayName, command] : section.commands)
            list += fmt::format("{:<34} {:<28} {:<26} 100\n", command->name, displayName, command->keys);
    }
    return list;
}

/// As menus show it, with a word for the names that no keyboard bears.
std::string DescribeKey(std::string_view text)
{
    static const std::map<std::string, std::string> kOnKeyboard = {
        {"Prior", "Page Up"}, {"Next", "Page Down"}, {"Add", "+ on the number pad"}, {"Subtract", "- on the number pad"}};
    // Parsing and formatting again gives the spelling of the menus, and the map below is looked up
    // by that spelling, not by the one in the table.
    const Shortcut key = ParseShortcut(text);
    const std::string shown = FormatShortcut(key);
    const auto found = kOnKeyboard.find(shown);
    // The map is asked first and compares the whole text, so a longer text that merely contains
    // "Next" stays as it is. A shortcut whose key is 0 has nothing to press and is described as
    // held.
    return found != kOnKeyboard.end() ? found->second : key.key == 0 ? shown + " held" : shown;
}

// `keys` holds one shortcut, or two with a comma between them. Without a comma `comma` is npos,
// and substr(0, npos) takes the whole text. Empty keys must not get here; MakeKeyTables sees to
// that.
std::string MakeKeyRow(const CommandInfo& command)
{
    const std::string_view keys = command.keys;
    const std::size_t comma = keys.find(',');
    std::string described = DescribeKey(keys.substr(0, comma));
    if (comma != std::string_view::npos)
        described += ", " + DescribeKey(keys.substr(comma + 1));
    QString tip = command.StatusTip();
    // Only one stop at the very end goes; those between sentences stay.
    if (tip.endsWith('.'))
        tip.chop(1);
    return fmt::format("<tr><td width=\"230\"><b>{}</b></td><td>{}</td></tr>\n", described,
                       tip.toHtmlEscaped().toStdString());
}

std::string MakeKeyTables(const std::vector<Section>& sections)
{
    // In the order of the page.
    constexpr std::pair<std::string_view, std::string_view> kTitles[] = {
        {"FILE", "Files"},
        {"SCENE", "The scene and its objects"},
        {"CREATE", "New objects"},
        {"DRAGGING", "What a drag does"},
        {"PANES", "The pane under the mouse"},
        {"BROWSER", "The browser"},
        {"VISIBILITY", "Visibility levels and layers"},
        {"RENDER", "Rendering"},
        {"WINDOW", "The window"},
        {"SWEEP", "Editing a sweep"},
        {"PATCH", "Editing a patch"},
        {"MESH", "Editing a mesh"},
        {"MATERIALS", "The materials editor"},
    };
    // The titles are all different and each must be found below, so an equal count proves that no
    // section is left without a title. The count alone would miss a renamed section, the lookup
    // alone an added one.
    if (std::size(kTitles) != sections.size())
        throw std::runtime_error("The titles of the manual's keys don't fit the sections of Commands.inc");

    std::string tables;
    for (const auto& [name, title] : kTitles) {
        const auto section = std::ranges::find(sections, name, &Section::name);
        if (section == sections.end())
            throw std::runtime_error(fmt::format("No section is called {}", name));
        std::string rows;
        for (const auto& [displayName, command] : section->commands) {
            // Empty keys start with the terminating zero.
            if (*command->keys)
                rows += MakeKeyRow(*command);
        }
        // A section in which no command has keys gets neither heading nor table.
        if (!rows.empty())
            tables += fmt::format("\n<h2>{}</h2>\n<table>\n{}</table>\n", title, rows);
    }
    return tables;
}

/// The text of a template with `rows` in their place.
std::string FillTemplate(const char* path, std::string_view rows)
{
    // The line break belongs to the place, as the rows bring their own. A marker at the very end
    // of a template, with no line break after it, is not found.
    constexpr std::string_view kPlace = "@COMMANDS@\n";
    std::ifstream file(path);
    // A template that cannot be opened reads as empty text, so it ends in the exception below as
    // well.
    std::string text{std::istreambuf_iterator<char>(file), {}};
    const std::size_t place = text.find(kPlace);
    if (place == std::string::npos)
        throw std::runtime_error(fmt::format("{} has no line @COMMANDS@", path));
    return text.replace(place, kPlace.size(), rows);
}

void WriteFile(const char* name, std::string_view text)
{
    std::ofstream file(name);
    file << text;
    // Closing flushes what is still buffered. The check has to come after it, or a disk that fills
    // up at the last moment would go unnoticed; a failed opening shows here too.
    file.close();
    if (!file)
        throw std::runtime_error(fmt::format("Cannot write {}", name));
}

} // namespace
} // namespace zelto

int main(int argc, char** argv)
try {
    if (argc != 3)
        throw std::runtime_error("Usage: make_command_files <CommandList.txt.in> <keys.html.in>");
    // The files go to the current directory one after the other. If a template turns out to be
    // wrong, those written before it stay.
    const std::vector<zelto::Section> sections = zelto::MakeSections();
    zelto::WriteFile("Commandlist.h", zelto::MakeNumbers());
    zelto::WriteFile("CommandList.txt", zelto::FillTemplate(argv[1], zelto::MakeCommandList(sections)));
    zelto::WriteFile("keys.html", zelto::FillTemplate(argv[2], zelto::MakeKeyTables(sections)));
    return EXIT_SUCCESS;
} catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return EXIT_FAILURE;
}
