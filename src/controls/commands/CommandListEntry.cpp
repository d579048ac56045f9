/*
 * Reads one line of the command list and answers questions about its keys. A line that is too
 * short or names an unknown command still gives an entry, but one with the id `None`, so `IsValid`
 * has to be asked before the entry is used.
 */
#include "controls/commands/CommandListEntry.h"

#include "controls/commands/CAcceleratorManager.h"
#include "foundation/text/Text.h"

namespace zelto {
namespace {

int ParseFlags(std::string_view digits)
{
    constexpr int kFlagOfDigit[] = {CommandListEntry::EntryAlwaysEnabled, CommandListEntry::EntryReserved,
                                    CommandListEntry::EntryControllerCommand};
    // Each place has its own flag and any digit but 0 sets it: "101" gives 0x4 | 0x2 = 6. Text of
    // another length sets none.
    if (digits.size() != std::size(kFlagOfDigit))
        return 0;
    int flags = 0;
    for (std::size_t i = 0; i < digits.size(); ++i) {
        if (digits[i] >= '1' && digits[i] <= '9')
            flags |= kFlagOfDigit[i];
    }
    return flags;
}

} // namespace

CommandListEntry CommandListEntry::Parse(int context, std::string_view line, const CommandNameMap& names)
{
    const auto token = [&](int n) { return GetToken(n, line, " \t\r\n"); };
    CommandListEntry entry;
    entry.context = context;
    if (!token(3))
        return entry;

    if (const auto found = names.find(*token(1)); found != names.end())
        entry.id = found->second;
    entry.name = *token(2);
    // With three tokens the line has no keys, and the third holds the flags.
    if (!token(4)) {
        entry.flags = ParseFlags(*token(3));
        return entry;
    }

    entry.flags = ParseFlags(*token(4));
    const std::string keys(*token(3));
    const std::size_t comma = keys.find(',');
    entry.first = ParseShortcut(keys.substr(0, comma));
    if (comma != std::string::npos)
        entry.second = ParseShortcut(keys.substr(comma + 1));
    return entry;
}

bool CommandListEntry::IsValid() const
{
    return id != CommandId::None && !name.empty();
}

std::string CommandListEntry::FormatShortcut() const
{
    return zelto::FormatShortcut(first);
}

bool CommandListEntry::SharesShortcut(const CommandListEntry& other) const
{
    // Key 0 is left out, or two commands without a second key would seem to share one.
    const auto isOthers = [&](Shortcut own) { return own.key != 0 && (own == other.first || own == other.second); };
    return first.key != 0 && other.first.key != 0 && (isOthers(first) || isOthers(second));
}

void CommandListEntry::AddAccelerators(CAcceleratorManager& accelerators) const
{
    // Handed over even without a key, since this also claims the name for the id.
    accelerators.SetAccel(first, id, name);
    if (second.key != 0)
        accelerators.SetAccel(second, id, name);
}

} // namespace zelto
