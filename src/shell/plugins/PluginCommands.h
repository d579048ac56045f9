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

    /// Takes, and drops, a command that comes while another of these runs.
    bool Execute(CommandId id) override;

private:
    bool m_executing = false;
};

} // namespace zelto
