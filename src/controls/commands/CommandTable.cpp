#include "controls/commands/CommandTable.h"

#include <QCoreApplication>

#include <algorithm>

namespace zelto {
namespace {

constexpr bool kCheckable = true;

constexpr CommandInfo kCommands[] = {
#define COMMAND(id, number, ...) {CommandId::id, __VA_ARGS__},
#include "controls/commands/Commands.inc"
};

/// A row's number, name and keys; all empty where a section begins.
struct Row {
    int number = 0;
    std::string_view name, keys;
};

constexpr Row kRows[] = {
#define COMMAND_SECTION(section) {},
#define COMMAND(id, number, name, keys, ...) {number, name, keys},
#include "controls/commands/Commands.inc"
};

constexpr std::string_view TakeFirst(std::string_view& keys)
{
    const std::string_view first = keys.substr(0, keys.find(','));
    keys.remove_prefix(first.size() < keys.size() ? first.size() + 1 : first.size());
    return first;
}

constexpr bool ShareKey(std::string_view some, std::string_view others)
{
    while (!some.empty()) {
        const std::string_view key = TakeFirst(some);
        for (std::string_view rest = others; !rest.empty();)
            if (TakeFirst(rest) == key)
                return true;
    }
    return false;
}

consteval bool HasNumberOrNameTwice()
{
    for (size_t i = 0; i < std::size(kRows); ++i)
        for (size_t j = 0; j < i && kRows[i].number; ++j)
            if (kRows[i].number == kRows[j].number || kRows[i].name == kRows[j].name)
                return true;
    return false;
}

/// Commands of one section that share a key on purpose stand next to each other.
consteval bool HasKeyTwice()
{
    for (size_t i = 2; i < std::size(kRows); ++i)
        for (size_t j = i - 1; kRows[j].number; --j)
            if (j + 1 < i && ShareKey(kRows[i].keys, kRows[j].keys))
                return true;
    return false;
}

static_assert(!HasNumberOrNameTwice(), "Two commands have the same number or name.");
static_assert(!HasKeyTwice(), "Two commands of a section have the same key.");

} // namespace

QString CommandInfo::MenuText() const
{
    return QCoreApplication::translate("Commands", text);
}

QString CommandInfo::StatusTip() const
{
    return QCoreApplication::translate("Commands", tip).section('\n', 0, 0);
}

QString CommandInfo::ToolTip() const
{
    return QCoreApplication::translate("Commands", tip).section('\n', 1);
}

std::span<const CommandInfo> AllCommands()
{
    return kCommands;
}

const CommandInfo* FindCommandInfo(CommandId id)
{
    const auto found = std::ranges::find(kCommands, id, &CommandInfo::id);
    return found == std::end(kCommands) ? nullptr : found;
}

} // namespace zelto
