#pragma once

#include "controls/commands/CommandId.h"

#include <QString>

#include <span>
#include <vector>

class QMenu;

namespace zelto {

struct PopupItem {
    static constexpr CommandId kSeparator{5019};

    CommandId command = kSeparator;
    QString text; ///< the shortcut stands behind a tab
    bool checked = false;
};

/// A pane's menu while several contributors put it together.
class CPopupItemList {
public:
    void AddItem(CommandId command, const QString& text, bool checked = false);
    /// The first item with that command, or null.
    PopupItem* Find(CommandId command);
    void Remove(CommandId command);

    /// Puts the items in the order of these commands, the rest behind a separator; no two separators meet and
    /// none stands at an end.
    void OrderViewPopup(std::span<const CommandId> order);
    /// Appends one action per item, with the command as its data, and answers their number.
    int AppendToMenu(QMenu& menu) const;

    const std::vector<PopupItem>& GetItems() const { return m_items; }
    std::vector<PopupItem>& GetItems() { return m_items; }

private:
    std::vector<PopupItem> m_items;
};

} // namespace zelto
