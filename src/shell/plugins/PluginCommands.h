#pragma once

#include "controls/commands/CommandSet.h"
#include "plugins/PluginInterface.h"

class QWidget;

namespace zelto {

class PluginHost;

/// "Loaded Plugins", and the commands that plugins bring along.
class PluginCommands : public CommandSet {
public:
    PluginCommands(QWidget& window, PluginHost& host);

    /// An item of File | Import or File | Export.
    void AddFileCommand(CommandId id, const ZeltoImportTable& table);
    /// `command` is the plugin's own number for it.
    void AddMenuCommand(CommandId id, const ZeltoMenuTable& table, int command, const std::string& text);
    /// The edit mode answers its keys itself. Outside it they start it, when an object of its kind is selected.
    void AddControllerCommand(CommandId id, ControllerInterface& controller);

    /// Takes, and drops, a command that comes while another of these runs.
    bool Execute(CommandId id) override;

private:
    PluginHost& m_host;
    bool m_executing = false;
};

} // namespace zelto
