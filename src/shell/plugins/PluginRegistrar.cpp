/*
 * Gives the visited interfaces their command ids and registers what they offer. `Visit` sorts an
 * interface by its type, while kinds of object come through `VisitObjectInterface`. Usually an id
 * is taken from a range, told to the interface and registered with `m_commands`, and then the
 * router's action for it goes into a menu. Ids are never given back, so the order of the visits
 * decides who gets which, and who gets none when a range runs out.
 */
#include "shell/plugins/PluginRegistrar.h"

#include "controls/commands/CommandRouter.h"
#include "foundation/log/Log.h"
#include "foundation/text/QtText.h"
#include "shell/ProgramServices.h"
#include "shell/plugins/PluginCommands.h"
#include "shell/plugins/PluginFileSelectorType.h"
#include "shell/plugins/PluginMenuItems.h"
#include "shell/plugins/PluginMenus.h"
#include "shell/plugins/PluginObjectPages.h"

#include <QMenuBar>

namespace zelto {

CommandId PluginRegistrar::Range::Take(const PluginInterface& entry, const std::string& text)
{
    // `end` itself is not handed out: a range from 10 to 12 gives 10, then 11, then `None`.
    if (next != end)
        return std::exchange(next, next + 1);
    PluginLog("No command id is left for '{}' of {}", text, entry.GetDll().GetFileName());
    return CommandId::None;
}

PluginRegistrar::PluginRegistrar(ProgramServices& services, QMenuBar& bar, CommandRouter& router,
                                 PluginCommands& commands, PluginObjectPages& objects)
    : m_services(services), m_bar(bar), m_router(router), m_commands(commands), m_objects(objects)
{
}

void PluginRegistrar::Visit(PluginInterface& entry)
{
    // An interface of none of these types is passed over.
    if (auto* files = entry.As<FilesInterface>())
        AddFileKind(*files);
    else if (auto* importer = entry.As<ImportInterface>())
        AddFileItem(entry, importer->GetTable(), m_importIds, menus::kImport);
    else if (auto* exporter = entry.As<ExportInterface>())
        AddFileItem(entry, exporter->GetTable(), m_exportIds, menus::kExport);
    else if (auto* menu = entry.As<MenuInterface>())
        AddMenuItems(*menu);
    else if (auto* controller = entry.As<ControllerInterface>())
        AddController(*controller);
}

void PluginRegistrar::VisitObjectInterface(ObjectInterface& kind)
{
    const ZeltoObjectTable& table = kind.GetTable();
    const bool hidden = table.flags & ZELTO_OBJECT_HIDDEN;
    // A hidden kind takes no id, so it uses up none of the range and logs nothing. It is
    // registered all the same, for its page.
    const CommandId id = hidden ? CommandId::None : m_createIds.Take(kind, PluginText(table.name));
    if (id != CommandId::None)
        kind.SetCommandId(static_cast<int>(id));
    m_objects.RegisterObjectKind(kind, id);
}

void PluginRegistrar::AddFileKind(FilesInterface& files)
{
    ZeltoFilesTable& table = files.GetTable();
    // The plugin's own table learns the number too. The first kind gets 1000, the next 1001.
    table.fileKind = m_nextFileKind++;
    m_services.files.AddType(PluginFileSelectorType(table.fileKind, files.GetId(), PluginText(table.description),
                                                    PluginText(table.extension), m_services.preferences.Get()));
}

void PluginRegistrar::AddFileItem(PluginInterface& entry, const ZeltoImportTable& table, Range& ids,
                                  const char* menuName)
{
    const CommandId id = ids.Take(entry, PluginText(table.name));
    if (id == CommandId::None)
        return;
    entry.SetCommandId(static_cast<int>(id));
    m_commands.AddFileCommand(id, table);
    AddPluginItem(m_bar, menuName, *m_router.GetAction(id));
}

void PluginRegistrar::AddMenuItems(MenuInterface& menu)
{
    for (const PluginMenuItem& item : ReadMenuItems(menu.GetTable())) {
        // Null stands for an item that only has a key, or one for which no id was left; the other
        // items still get their place.
        if (QAction* action = MakeAction(menu, item))
            AddPluginItem(m_bar, item.menuName, *action);
    }
}

QAction* PluginRegistrar::MakeAction(MenuInterface& menu, const PluginMenuItem& item)
{
    // A submenu and a separator are no commands, so they take no id.
    if (item.kind == PluginMenuItem::Kind::Submenu)
        return MakeSubmenu(menu, item);
    if (item.kind == PluginMenuItem::Kind::Separator) {
        auto* separator = new QAction(&m_bar);
        separator->setSeparator(true);
        return separator;
    }
    const CommandId id = AddCommand(menu, item);
    if (id == CommandId::None)
        return nullptr;
    m_commands.AddMenuCommand(id, menu.GetTable(), item.command, item.text);
    // The command of a key-only item is registered by now, and null merely keeps it out of the
    // menus.
    return item.kind == PluginMenuItem::Kind::Command ? m_router.GetAction(id) : nullptr;
}

QAction* PluginRegistrar::MakeSubmenu(MenuInterface& menu, const PluginMenuItem& item)
{
    auto* submenu = new QMenu(ToQString(item.text + "  "), &m_bar);
    // Brings the states of the actions up to date each time the submenu is about to open.
    QObject::connect(submenu, &QMenu::aboutToShow, &m_router, &CommandRouter::UpdateActions);
    // The last item gets the lowest id.
    for (auto inner = item.submenu.rbegin(); inner != item.submenu.rend(); ++inner) {
        // Each item goes before the first one there, which restores the plugin's order. For A, B,
        // C the loop adds C to the empty menu, where `value(0)` is null, then B before C and A
        // before B, so C has the lowest id. The `menuName` of inner items plays no part.
        if (QAction* action = MakeAction(menu, *inner))
            submenu->insertAction(submenu->actions().value(0), action);
    }
    return submenu->menuAction();
}

void PluginRegistrar::AddController(ControllerInterface& controller)
{
    ZeltoControllerTable& table = controller.GetTable();
    // Done before `ReadMenuItems` calls into the plugin. If no kind has that id, the field stays
    // as it was.
    if (auto* kind = m_services.plugins.Find<ObjectInterface>(ToPluginId(table.objectId)))
        table.objectTable = &kind->GetTable();
    for (const PluginMenuItem& item : ReadMenuItems(table)) {
        // Items of a controller become commands with keys but get no place in a menu here.
        if (const CommandId id = AddCommand(controller, item); id != CommandId::None)
            m_commands.AddControllerCommand(id, controller);
    }
    m_objects.RegisterController(controller);
}

CommandId PluginRegistrar::AddCommand(PluginInterface& entry, const PluginMenuItem& item)
{
    const CommandId id = m_itemIds.Take(entry, item.text);
    if (id == CommandId::None)
        return id;
    // Ties the program's id to the plugin's own number, which other plugins may use as well.
    entry.AddCommand(static_cast<int>(id), item.command);
    // The text for the list of commands falls back on that of the menu item.
    m_services.commandList.AddPluginCommand(id, item.keyText.empty() ? item.text : item.keyText, item.key);
    return id;
}

} // namespace zelto
