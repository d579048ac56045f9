/*
 * Joins plugin commands to the command set by giving each id a function that runs it and one that
 * tells its state. The functions keep references to the plugins' tables, the host and its edit
 * modes, so these must live as long as the commands do. Execute lets only one of them run at a
 * time.
 */
#include "shell/plugins/PluginCommands.h"

#include "controls/user/ApplicationCursors.h"
#include "foundation/text/QtText.h"
#include "plugins/PluginHost.h"
#include "plugins/objects/CPluginSubController.h"
#include "plugins/objects/PluginEditModes.h"
#include "shell/plugins/LoadedPlugins.h"

#include <QScopedValueRollback>

namespace zelto {

PluginCommands::PluginCommands(QWidget& window, PluginHost& host) : m_host(host)
{
    Add(CommandId::LoadedPlugins,
        [&window, &host] { CDlgPluginList(ListLoadedPlugins(host.GetManager()), &window).exec(); });
}

void PluginCommands::AddFileCommand(CommandId id, const ZeltoImportTable& table)
{
    // Imports and exports share this function and a table type, so the id tells them apart: those
    // below FirstPluginExport import, and only they show the wait cursor, until the plugin
    // returns.
    const auto run = [this, &table, imports = id < CommandId::FirstPluginExport] {
        const EditSession::OneStep step(m_host.GetSession());
        std::optional<WaitCursor> wait;
        if (imports)
            wait.emplace();
        if (table.Command)
            table.Command();
    };
    Add(id, run, [&table] { return CommandState{.text = ToQString(PluginText(table.name) + "   ")}; });
}

void PluginCommands::AddMenuCommand(CommandId id, const ZeltoMenuTable& table, int command, const std::string& text)
{
    const auto ask = [&table, command, text] {
        // These values stand if the plugin has no GetItemState: the item is enabled, not checked,
        // and shows the text that it was added with.
        ZeltoMenuItemState state{.enabled = 1, .checked = 0, .text = {}};
        if (table.GetItemState)
            table.GetItemState(command, &state);
        return CommandState{state.enabled != 0, state.checked != 0,
                            ToQString(state.text[0] ? PluginText(state.text) : text + ' ')};
    };
    const auto run = [this, &table, command] {
        const EditSession::OneStep step(m_host.GetSession());
        table.Command(command);
    };
    Add(id, run, ask);
}

void PluginCommands::AddControllerCommand(CommandId id, ControllerInterface& controller)
{
    PluginEditModes& modes = m_host.GetEditModes();
    // Disabled while the mode is already on, or when it does not accept the selected object.
    const auto canStart = [this, &modes, &mode = modes.GetPluginSubController(controller)] {
        return CommandState{.enabled = modes.GetCurrent() != &mode &&
                                       mode.AcceptsObject(m_host.GetSession().GetSelectedObject())};
    };
    Add(
        id, [&modes, modeId = controller.GetId()] { modes.ActivatePluginController(&modeId); }, canStart);
}

bool PluginCommands::Execute(CommandId id)
{
    // A plugin's command may run an event loop, for instance in a dialog, and a key pressed there
    // could start another command inside it. True counts the key as handled.
    if (m_executing)
        return true;
    // Puts the flag back on every way out, also when the command throws.
    const QScopedValueRollback executing(m_executing, true);
    return CommandSet::Execute(id);
}

} // namespace zelto
