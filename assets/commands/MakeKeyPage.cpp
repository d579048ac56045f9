// Writes the manual's list of keys: make_key_page <CommandList.txt> <page with "@KEYS@"> <file>

#include "controls/commands/CommandListEntry.h"
#include "controls/commands/CommandTable.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <stdexcept>
#include <vector>

namespace zelto {
namespace {

struct KeySection {
    // Compared with a whole line, so a header with anything after its bracket doesn't match.
    std::string_view line; ///< As in the command list.
    std::string_view title;
    // Filled by MakeKeyTables while it reads the list; a section whose rows stay empty is left off
    // the page.
    std::string rows = {};
};

/// In the order of the page.
std::vector<KeySection> MakeKeySections()
{
    return {{"[CONTEXT:FILE]", "Files"},
            {"[CONTEXT:SCENE]", "The scene and its objects"},
            {"[CONTEXT:CREATE]", "New objects"},
            {"[CONTEXT:DRAGGING]", "What a drag does"},
            {"[CONTEXT:PANES]", "The pane under the mouse"},
            {"[CONTEXT:BROWSER]", "The browser"},
            {"[CONTEXT:VISIBILITY]", "Visibility levels and layers"},
            {"[CONTEXT:RENDER]", "Rendering"},
            {"[CONTEXT:WINDOW]", "The window"},
            {"[CONTEXT:SWEEP]", "Editing a sweep"},
            {"[CONTEXT:PATCH]", "Editing a patch"},
            {"[CONTEXT:MESH]", "Editing a mesh"},
            {"[CONTEXT:MATERIALS]", "The materials editor"}};
}

/// As menus show it, with a word for the names that no keyboard bears.
std::string DescribeKey(Shortcut key)
{
    static const std::map<std::string, std::string> kOnKeyboard = {
        {"Prior", "Page Up"}, {"Next", "Page Down"}, {"Add", "+ on the number pad"}, {"Subtract", "- on the number pad"}};
    const std::string text = FormatShortcut(key);
    const auto found = kOnKeyboard.find(text);
    // The four names are exchanged only if they are the whole text. A key of 0 means that there is
    // nothing to press, only something to hold.
    return found != kOnKeyboard.end() ? found->second : key.key == 0 ? text + " held" : text;
}

std::string MakeKeyRow(const CommandListEntry& entry)
{
    // The result is dereferenced at once, so the entry must name a known command. MakeKeyTables
    // passes on valid entries only.
    const CommandInfo& command = *FindCommandInfo(entry.id);
    QString tip = command.StatusTip();
    if (tip.endsWith('.'))
        tip.chop(1);
    // A second shortcut with key 0 counts as absent and adds no comma, whereas the first is
    // described in any case.
    return fmt::format("<tr><td width=\"230\"><b>{}{}</b></td><td>{}</td></tr>\n", DescribeKey(entry.first),
                       entry.second.key != 0 ? ", " + DescribeKey(entry.second) : "",
                       tip.toHtmlEscaped().toStdString());
}

std::string MakeKeyTables(std::istream& list)
{
    // The parser gets its names from the program's own table, so the ids it finds are those that
    // FindCommandInfo is asked for later.
    CommandNameMap names;
    for (const CommandInfo& command : AllCommands())
        names[command.name] = command.id;

    std::vector<KeySection> sections = MakeKeySections();
    // end() stands both for "no header yet" and for a header without a title. Neither is an error
    // until a command with keys turns up under it.
    auto section = sections.end();
    for (std::string line; std::getline(list, line);) {
        // Rows are collected by the latest header, so the order of sections in the list may differ
        // from that of the page. The header itself goes on to the parser like any other line.
        if (line.starts_with('['))
            section = std::ranges::find(sections, line, &KeySection::line);
        const CommandListEntry entry = CommandListEntry::Parse(1, line, names);
        if (!entry.IsValid() || entry.KeyText().empty())
            continue;
        if (section == sections.end())
            throw std::runtime_error("The section of this line has no title: " + line);
        section->rows += MakeKeyRow(entry);
    }

    std::string tables;
    for (const KeySection& filled : sections) {
        if (!filled.rows.empty())
            tables += fmt::format("\n<h2>{}</h2>\n<table>\n{}</table>\n", filled.title, filled.rows);
    }
    return tables;
}

} // namespace
} // namespace zelto

int main(int argc, char** argv)
try {
    if (argc != 4)
        throw std::runtime_error("Usage: make_key_page <command list> <page> <file>");
    std::ifstream list(argv[1]);
    std::ifstream page(argv[2]);
    if (!list || !page)
        throw std::runtime_error("Cannot read the command list or the page");
    // The tables are made before the output is opened, since opening empties it. If a section has
    // no title, the exception leaves an earlier page untouched.
    const std::string tables = zelto::MakeKeyTables(list);
    std::ofstream file(argv[3]);
    // The marker must fill its line. The tables end in a line break of their own; the other lines
    // get back the one that getline took.
    for (std::string line; std::getline(page, line);)
        file << (line == "@KEYS@" ? tables : line + '\n');
    // Closed before the state is read, so that a failure of the last flush counts.
    file.close();
    return file ? EXIT_SUCCESS : EXIT_FAILURE;
} catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return EXIT_FAILURE;
}
