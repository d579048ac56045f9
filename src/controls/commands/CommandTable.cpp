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
