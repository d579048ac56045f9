/*
 * Joins two files of the home folder into one table: the first gives command names their numbers,
 * the second gives commands their keys and flags. Commands of the files go into the entries and
 * into the accelerators, those of plugins into the entries alone, so a key stroke is looked up in
 * both places. Menu texts and mouse modifiers come from the first entry of a command.
 */
#include "controls/commands/CommandList.h"

#include "foundation/UserInterface.h"
#include "foundation/files/HomeFolder.h"
#include "foundation/files/Stream.h"
#include "foundation/text/QtText.h"

#include <fmt/format.h>

#include <algorithm>

namespace zelto {
namespace {

/// The lists of early versions say this of their flags, and so they are still to be read where a user has changed one.
constexpr char kFlagsWithoutEffect[] = "Changing them has no effect";

CommandNameMap ReadNames(Stream& file, UserInterface& user)
{
    CommandNameMap names;
    while (file.ReadLine(true)) {
        std::string name;
        std::int32_t number = 0;
        file.SkipToken();
        if (file.ReadStr(name) && file.ReadLong(number)) {
            const auto id = static_cast<CommandId>(number);
            // A number seen before is reported but still entered, so both names lead to the same
            // command.
            if (std::ranges::any_of(names, [id](const auto& known) { return known.second == id; }))
                user.Tell(fmt::format("Multiple entries for ID {} found!", static_cast<unsigned>(id)));
            names[name] = id;
        }
        if (file.AtSection())
            break;
    }
    return names;
}

} // namespace

bool CommandList::LoadCommandList(const std::string& homeFolder, UserInterface& user)
{
    Stream namesFile;
    Stream listFile;
    // Both files are opened before anything is read, so a failure leaves the list as it was.
    if (!namesFile.Open(homeFolder + home::kCommandIds, StreamMode::Read) ||
        !listFile.Open(homeFolder + home::kCommandList, StreamMode::Read))
        return false;

    const CommandNameMap names = ReadNames(namesFile, user);
    int context = 0;
    bool flagsCount = true;
    while (listFile.ReadLine()) {
        // Lines before the first section are only searched for the remark about flags; the first
        // section gets context 1.
        if (listFile.AtSection())
            ++context;
        else if (context == 0)
            flagsCount &= listFile.GetLine().find(kFlagsWithoutEffect) == std::string::npos;
        else
            AddCommand(CommandListEntry::Parse(context, listFile.GetLine(), names));
    }
    for (CommandListEntry& entry : m_entries) {
        // The assignment also drops the other flags, so a command marked for the controller is no
        // longer held back.
        if (!flagsCount)
            entry.flags = CommandListEntry::EntryAlwaysEnabled;
    }

    // Worked out once, so this has to follow the filling of the entries; a command added later
    // does not change it.
    m_mouseModes = {.pan = ModifierMaskOf(CommandId::PanePan),
                    .zoom = ModifierMaskOf(CommandId::PaneZoom),
                    .track = ModifierMaskOf(CommandId::PaneTrack),
                    .dolly = ModifierMaskOf(CommandId::PaneDolly),
                    .select = ModifierMaskOf(CommandId::PaneSelect),
                    .region = ModifierMaskOf(CommandId::PaneRegion)};
    return true;
}

void CommandList::AddCommand(CommandListEntry entry)
{
    if (!entry.IsValid())
        return;
    entry.AddAccelerators(m_accelerators);
    m_entries.push_back(std::move(entry));
}

void CommandList::AddPluginCommand(CommandId id, std::string name, Shortcut key)
{
    // Not among the accelerators: there a name like one of ours would cost our command its key.
    m_entries.push_back({.id = id,
                         .flags = CommandListEntry::EntryAlwaysEnabled,
                         .name = std::move(name),
                         .first = key,
                         .second = {},
                         .context = CommandListEntry::kPluginContext});
}

const CommandListEntry* CommandList::FindCommand(CommandId id) const
{
    const auto found = std::ranges::find(m_entries, id, &CommandListEntry::id);
    return found == m_entries.end() ? nullptr : &*found;
}

std::vector<CommandId> CommandList::CommandsOfKey(Shortcut shortcut) const
{
    std::vector<CommandId> commands;
    for (const CommandListEntry& entry : m_entries) {
        // Plugin keys are compared here because the accelerators do not know them; without the
        // test for 0, a stroke without a key would match every plugin command that has none.
        if (entry.context == CommandListEntry::kPluginContext && shortcut.key != 0 && entry.first == shortcut)
            commands.push_back(entry.id);
    }
    std::ranges::copy(OwnCommandsOfKey(shortcut), std::back_inserter(commands));
    return commands;
}

std::vector<CommandId> CommandList::OwnCommandsOfKey(Shortcut shortcut) const
{
    // For an unknown key `Find` gives `None`, an id that `AddCommand` does not let into the
    // entries.
    const CommandListEntry* found = FindCommand(m_accelerators.Find(shortcut));
    if (!found)
        return {};
    std::vector<CommandId> commands;
    for (const CommandListEntry& entry : m_entries) {
        // Both keys of each entry count: if the found command has F2 and F3 and another has F3,
        // pressing F2 offers both, in the order of the entries.
        if (entry.context != CommandListEntry::kPluginContext && (&entry == found || entry.SharesShortcut(*found)))
            commands.push_back(entry.id);
    }
    return commands;
}

QString CommandList::KeyText(CommandId id) const
{
    const CommandListEntry* entry = FindCommand(id);
    // In a menu, the files' names for these two keys would not be taken for keys.
    return entry ? ToQString(entry->FormatShortcut()).replace("Add", "Num +").replace("Subtract", "Num -") : QString();
}

QString CommandList::DecorateMenuText(CommandId id, const QString& text) const
{
    // A command without an entry keeps its text whole. Otherwise "Open\tF3" loses its "\tF3" and
    // gets the key from the list, if there is one.
    if (!FindCommand(id))
        return text;
    const QString caption = text.section('\t', 0, 0);
    const QString key = KeyText(id);
    return key.isEmpty() ? caption : caption + '\t' + key;
}

Qt::KeyboardModifiers CommandList::ModifierMaskOf(CommandId id) const
{
    const CommandListEntry* entry = FindCommand(id);
    return entry ? KeyboardModifiersOf(entry->first) : Qt::NoModifier;
}

} // namespace zelto
