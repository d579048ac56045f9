#pragma once

#include "controls/commands/CommandId.h"
#include "plugins/PluginVisitor.h"

class QAction;
class QMenuBar;

namespace zelto {

class CommandRouter;
class PluginCommands;
class PluginObjectPages;
struct PluginMenuItem;
struct ProgramServices;

/// Gives every interface that it visits its place in the program: commands, menu items, keys and kinds of file.
class PluginRegistrar : public PluginVisitor {
public:
    /// `commands` is a target of `router`.
    PluginRegistrar(ProgramServices& services, QMenuBar& bar, CommandRouter& router, PluginCommands& commands,
                    PluginObjectPages& objects);

    void Visit(PluginInterface& entry) override;
    void VisitObjectInterface(ObjectInterface& kind) override;

private:
    /// A run of command ids.
    struct Range {
        CommandId next;
        CommandId end;

        /// `None`, and a line in the log, when the run is used up.
        CommandId Take(const PluginInterface& entry, const std::string& text);
    };

    void AddFileKind(FilesInterface& files);
    void AddFileItem(PluginInterface& entry, const ZeltoImportTable& table, Range& ids, const char* menuName);
    void AddMenuItems(MenuInterface& menu);
    /// Null for an item that is in no menu.
    QAction* MakeAction(MenuInterface& menu, const PluginMenuItem& item);
    QAction* MakeSubmenu(MenuInterface& menu, const PluginMenuItem& item);
    void AddController(ControllerInterface& controller);
    /// The command of an item, with its key; `None` when there are no more.
    CommandId AddCommand(PluginInterface& entry, const PluginMenuItem& item);

    ProgramServices& m_services;
    QMenuBar& m_bar;
    CommandRouter& m_router;
    PluginCommands& m_commands;
    PluginObjectPages& m_objects;
    int m_nextFileKind = 1000;
    Range m_createIds{CommandId::FirstPluginCreate, CommandId::FirstPluginImport};
    Range m_importIds{CommandId::FirstPluginImport, CommandId::FirstPluginExport};
    Range m_exportIds{CommandId::FirstPluginExport, CommandId::FirstPluginItem};
    Range m_itemIds{CommandId::FirstPluginItem, CommandId::EndOfPluginCommands};
};

} // namespace zelto
