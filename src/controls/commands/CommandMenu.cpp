/*
 * Puts a router's actions into menus and toolbars, and builds context menus that run commands on a
 * target directly. A context menu asks for the states once, as it is built, and stays open after
 * the call, so the target must outlive it.
 */
#include "controls/commands/CommandMenu.h"

#include "controls/commands/CommandRouter.h"
#include "foundation/text/QtText.h"

#include <QMenu>

namespace zelto {

void AddCommands(QWidget& holder, CommandRouter& commands, std::initializer_list<CommandId> ids)
{
    for (const CommandId id : ids) {
        // Separators belong to the holder, the other actions to the router, which gives the same
        // one to every holder.
        QAction* action = id == CommandId::None ? new QAction(&holder) : commands.GetAction(id);
        action->setSeparator(id == CommandId::None);
        holder.addAction(action);
    }
}

QString MenuTextOfName(std::string_view name)
{
    constexpr int kMostCharacters = 40;
    // Whole code points, so that the cut cannot split a surrogate pair.
    QList<uint> characters = ToQString(name).toUcs4();
    // Of 50 characters, the one at index 20 becomes the ellipsis and the next 10 go, which leaves
    // 20 + 1 + 19 = 40.
    if (const qsizetype excess = characters.size() - kMostCharacters; excess > 0) {
        characters[kMostCharacters / 2] = U'\u2026';
        characters.remove(kMostCharacters / 2 + 1, excess);
    }
    const auto* first = reinterpret_cast<const char32_t*>(characters.constData());
    return QString::fromUcs4(first, characters.size()).replace('&', "&&").replace('\t', ' ');
}

void ShowCommandMenu(QWidget& owner, CommandTarget& commands, const std::vector<CommandMenuItem>& items,
                     const QPoint& globalPoint)
{
    auto* menu = new QMenu(&owner);
    menu->setAttribute(Qt::WA_DeleteOnClose);
    for (const CommandMenuItem& item : items) {
        const auto run = [&commands, id = item.command] { commands.Execute(id); };
        if (item.command == CommandId::None)
            menu->addSeparator();
        else if (const auto state = commands.Query(item.command))
            menu->addAction(item.text, &owner, run)->setEnabled(state->enabled);
    }
    menu->popup(globalPoint);
}

} // namespace zelto
