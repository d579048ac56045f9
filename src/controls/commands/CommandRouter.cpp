/*
 * Carries commands from menus, keys and direct calls to the targets of a window, and keeps the
 * matching actions up to date. Both `Query` and `Execute` go through `Ask`, where the flags of the
 * command list can overrule a target, so what an action shows agrees with what running it does.
 * Targets are held as plain pointers and must be removed before they are destroyed.
 */
#include "controls/commands/CommandRouter.h"

#include "controls/Icons.h"
#include "controls/Keyboard.h"
#include "controls/ToolTip.h"
#include "controls/commands/CommandList.h"
#include "controls/commands/CommandTable.h"
#include "foundation/log/TraceScope.h"

#include <QAction>

#include <algorithm>

namespace zelto {
namespace {

/// A menu text without its mnemonic and its ellipsis.
QString PlainText(QString text)
{
    // Going on behind the removed character keeps the second of a pair: "Cut && Paste" becomes
    // "Cut & Paste".
    for (qsizetype i = text.indexOf('&'); i >= 0; i = text.indexOf('&', i + 1))
        text.remove(i, 1);
    return text.endsWith("...") ? text.chopped(3) : text;
}

bool IsUndo(CommandId id)
{
    return id == CommandId::Undo || id == CommandId::MaterialUndo;
}

} // namespace

CommandRouter::CommandRouter(const CommandList& list, QObject* parent) : QObject(parent), m_list(list) {}

void CommandRouter::AddTarget(CommandTarget& target, Role role)
{
    m_targets.push_back({&target, role});
}

void CommandRouter::RemoveTarget(CommandTarget& target)
{
    std::erase_if(m_targets, [&](const Target& each) { return each.target == &target; });
}

std::optional<CommandState> CommandRouter::Query(CommandId id) const
{
    for (const Target& target : m_targets) {
        if (auto state = Ask(target, id))
            return state;
    }
    return std::nullopt;
}

std::optional<CommandState> CommandRouter::Ask(const Target& target, CommandId id) const
{
    std::optional<CommandState> state = target.target->Query(id);
    // The flags bind the window's targets only; panes answer for themselves.
    if (!state || target.role == Role::Panes)
        return state;
    const CommandListEntry* entry = m_list.FindCommand(id);
    if (!entry)
        return state;
    if (entry->flags & CommandListEntry::EntryControllerCommand)
        state->enabled = false;
    else if (state->ruledByList)
        state->enabled = entry->flags & CommandListEntry::EntryAlwaysEnabled;
    return state;
}

bool CommandRouter::Execute(CommandId id)
{
    const TraceScope trace(1, "CZeltoView::OnZeltoCommand({})\n", static_cast<int>(id));
    bool taken = false;
    // By index: a command may add or remove targets.
    for (std::size_t i = 0; i < m_targets.size() && !taken; ++i) {
        const auto state = Ask(m_targets[i], id);
        if (state && !state->enabled)
            break; // as its menu item shows
        // A target that knows the command but does not take it leaves it to the next one.
        taken = state && m_targets[i].target->Execute(id);
    }
    UpdateActions();
    return taken;
}

void CommandRouter::Post(CommandId id)
{
    // The queued call waits for the event loop, and Qt drops it if the router is destroyed first.
    QMetaObject::invokeMethod(
        this, [this, id] { Execute(id); }, Qt::QueuedConnection);
}

bool CommandRouter::WantsKey(Shortcut shortcut) const
{
    // Only asks, and so leaves a field that is being typed in alone, unlike `ExecuteKey`.
    return std::ranges::any_of(m_list.CommandsOfKey(shortcut), [this](CommandId id) {
        const auto state = Query(id);
        return state && state->enabled;
    });
}

bool CommandRouter::ExecuteKey(Shortcut shortcut)
{
    // Typing is committed first, so that the command works with the new value. If the field went
    // back to its old number instead, an undo counts as done, and the key as used.
    const bool hasOldNumberBack = !CommitTyping();
    return std::ranges::any_of(m_list.CommandsOfKey(shortcut),
                               [&](CommandId id) { return (hasOldNumberBack && IsUndo(id)) || Execute(id); });
}

QAction* CommandRouter::GetAction(CommandId id)
{
    // A reference into the map, so the assignment below also stores the new action for later
    // calls.
    QAction*& action = m_actions[id];
    if (action)
        return action;

    action = new QAction(this);
    if (const CommandInfo* info = FindCommandInfo(id)) {
        action->setObjectName(info->name);
        action->setStatusTip(info->StatusTip());
        action->setCheckable(info->checkable);
        if (*info->icon)
            action->setIcon(Icon(info->icon));
    }
    connect(action, &QAction::triggered, this, [this, id] {
        // A field that has its old number back was all there was to undo.
        if (CommitTyping() || !IsUndo(id))
            Execute(id);
    });
    UpdateAction(id, *action);
    return action;
}

void CommandRouter::UpdateActions()
{
    for (const auto& [id, action] : m_actions)
        UpdateAction(id, *action);
}

void CommandRouter::UpdateAction(CommandId id, QAction& action) const
{
    const auto state = Query(id);
    action.setVisible(state.has_value());
    if (!state)
        return;

    const CommandInfo* info = FindCommandInfo(id);
    const QString text = state->text.isEmpty() && info ? info->MenuText() : state->text;
    // "&Open...\tCtrl+O" becomes "Open", for places that show neither mnemonic nor key.
    const QString plain = PlainText(text.section('\t', 0, 0).trimmed());
    const QString key = m_list.KeyText(id);
    const QString tip = info && !info->ToolTip().isEmpty() ? info->ToolTip() : plain;
    action.setText(m_list.DecorateMenuText(id, text));
    action.setIconText(plain);
    action.setToolTip(ToolTipOf(key.isEmpty() ? tip : QString("%1 (%2)").arg(tip, key)));
    action.setEnabled(state->enabled);
    if (!info && state->checked)
        action.setCheckable(true); // of a command that came at run time, nobody knew before
    // Qt flips a checkable action when it is clicked; this puts it back to what the target says.
    action.setChecked(state->checked);
}

} // namespace zelto
