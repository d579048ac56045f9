#pragma once

#include "controls/commands/CommandSet.h"

namespace zelto {

class CommandRouter;
class ControllerInterface;
class CPropertySheetMain;
class CreateCommands;
class ObjectInterface;
class PluginHost;

/// Gives the plugins' kinds of object what the program's own have: an icon, a command that creates one, with its button
/// and menu item, a page on the Modify tab and one on the Edit tab.
class PluginObjectPages {
public:
    /// The pages go with the tool panel, which must go before the host.
    PluginObjectPages(PluginHost& host, CommandRouter& router, CreateCommands& create, CPropertySheetMain& toolPanel);
    ~PluginObjectPages();

    /// With `CommandId::None` the kind gets no button and no menu item.
    void RegisterObjectKind(ObjectInterface& kind, CommandId createCommand);
    /// Its page has a button for each of the commands that the interface has by the time it is first shown.
    void RegisterController(ControllerInterface& controller);

private:
    PluginHost& m_host;
    CommandRouter& m_router;
    CreateCommands& m_create;
    CPropertySheetMain& m_toolPanel;
    CommandSet m_commands;
};

} // namespace zelto
