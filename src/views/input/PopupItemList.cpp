/*
 * Collects menu items in the order they are added, rearranges them by a list of commands and turns
 * them into actions. Contributors add, find and remove first; `OrderViewPopup` then sorts before
 * `AppendToMenu` reads the list.
 */
#include "views/input/PopupItemList.h"

#include <QMenu>

#include <algorithm>

namespace zelto {

void CPopupItemList::AddItem(CommandId command, const QString& text, bool checked)
{
    m_items.push_back({command, text, checked});
}

// The pointer leads into the vector, so adding or removing items makes it invalid.
PopupItem* CPopupItemList::Find(CommandId command)
{
    const auto found = std::ranges::find(m_items, command, &PopupItem::command);
    return found == m_items.end() ? nullptr : &*found;
}

void CPopupItemList::Remove(CommandId command)
{
    const auto found = std::ranges::find(m_items, command, &PopupItem::command);
    if (found != m_items.end())
        m_items.erase(found);
}

// Moves items over one by one; what no command names follows at the end. With the order A, gap, B,
// gap, C and the items C, X, A, the result is A, gap, C, gap, X.
void CPopupItemList::OrderViewPopup(std::span<const CommandId> order)
{
    const PopupItem separator{PopupItem::kSeparator, {}, false};
    std::vector<PopupItem> arranged;
    const auto append = [&](const PopupItem& item) {
        if (item.command != separator.command || (!arranged.empty() && arranged.back().command != separator.command))
            arranged.push_back(item);
    };
    for (const CommandId command : order) {
        if (command == separator.command) {
            append(separator);
        } else if (const PopupItem* item = Find(command)) {
            // Copied before the removal, which invalidates `item`.
            append(*item);
            Remove(command);
        }
    }
    append(separator);
    std::ranges::for_each(m_items, append);
    if (!arranged.empty() && arranged.back().command == separator.command)
        arranged.pop_back();
    m_items = std::move(arranged);
}

int CPopupItemList::AppendToMenu(QMenu& menu) const
{
    for (const PopupItem& item : m_items) {
        QAction* action = item.command == PopupItem::kSeparator ? menu.addSeparator() : menu.addAction(item.text);
        action->setData(int(item.command));
        action->setCheckable(item.checked);
        action->setChecked(item.checked);
    }
    return int(m_items.size());
}

} // namespace zelto
