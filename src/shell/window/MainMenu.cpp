/*
 * Fills the menu bar and the toolbars of the main window from ordered lists of command ids. The
 * menus and the object bar get their actions from the CommandRouter, so what an entry does is
 * decided there and only its place is decided here. Entries for object kinds are not listed: the
 * Create menu and the object bar share one path that fills them at once and again whenever
 * ObjectKinds changes. Places for plug-in items, recent files and custom tools are laid out in
 * advance between the fixed entries.
 */
#include "shell/window/MainMenu.h"

#include "controls/commands/CommandRouter.h"
#include "controls/commands/CommandSet.h"
#include "editing/ObjectKinds.h"
#include "foundation/settings/RecentFileList.h"
#include "shell/plugins/PluginMenus.h"
#include "shell/tools/ToolCommands.h"
#include "shell/window/CMeshToolBar.h"

#include <QMenuBar>
#include <QToolBar>

#include <initializer_list>

namespace zelto {
namespace {

using enum CommandId;
// None doubles as the separator mark in the id lists, so code that walks such a list has to skip
// it before it treats an entry as a command.
constexpr CommandId kSeparator = None;

// The menu belongs to the bar. The reference is returned so that the caller can append what a list
// of ids can't express, such as submenus and numbered actions.
QMenu& AddMenu(QMenuBar& bar, CommandRouter& commands, const QString& title, const char* name,
               std::initializer_list<CommandId> ids)
{
    QMenu& menu = *bar.addMenu(title);
    menu.setObjectName(name);
    // The states of the actions are brought up to date just before the menu opens, so nothing has
    // to refresh them while it is closed.
    QObject::connect(&menu, &QMenu::aboutToShow, &commands, &CommandRouter::UpdateActions);
    AddCommands(menu, commands, ids);
    return menu;
}

void AddPluginSubmenu(QMenu& holder, const QString& title, const char* name)
{
    QMenu& menu = *holder.addMenu(title);
    menu.setObjectName(name);
    AddPluginPlaceholder(menu);
}

// The icon is set on each call, while a status tip that the action already has wins over the
// caption of the kind.
QAction* GetAction(CommandRouter& commands, const ObjectKind& kind)
{
    QAction* action = commands.GetAction(kind.command);
    action->setIcon(kind.icon);
    if (action->statusTip().isEmpty())
        action->setStatusTip(kind.caption);
    return action;
}

// Expects the kinds of a group side by side, since a separator goes wherever the group differs
// from that of the row before. Starting from Primitives spares a leading separator when the list
// begins with them. Once the plug-in group is reached, the holder stays its submenu for the rest
// of the loop, so that group has to be the last.
void FillCreateMenu(QMenu& menu, CommandRouter& commands, std::vector<ObjectKind> kinds)
{
    QMenu* holder = &menu;
    for (KindGroup group = KindGroup::Primitives; const ObjectKind& kind : kinds) {
        // std::exchange returns the old group and stores the new one, so the test for Plugins
        // below already sees the group of this row.
        if (std::exchange(group, kind.group) != kind.group) {
            menu.addSeparator();
            if (group == KindGroup::Plugins)
                holder = menu.addMenu(ObjectKinds::GetTitle(group));
        }
        holder->addAction(GetAction(commands, kind));
    }
}

// A place of 0 keeps a kind off the bar; otherwise the hundreds give its section. Places 110, 120
// and 210 give the sections 1, 1 and 2, so the one separator stands before 210. Kinds with equal
// places keep the order they came in.
void FillObjectBar(QToolBar& bar, CommandRouter& commands, std::vector<ObjectKind> kinds)
{
    constexpr int kSection = 100;
    std::erase_if(kinds, [](const ObjectKind& kind) { return kind.barPlace == 0; });
    std::ranges::stable_sort(kinds, {}, &ObjectKind::barPlace);
    for (int section = 1; const ObjectKind& kind : kinds) {
        if (std::exchange(section, kind.barPlace / kSection) != kind.barPlace / kSection)
            bar.addSeparator();
        bar.addAction(GetAction(commands, kind));
    }
}

/// Fills the menu or bar with the kinds that can be created, now and whenever one is added.
template <class Holder>
void FollowKinds(Holder& holder, CommandRouter& commands, const ObjectKinds& kinds,
                 void (*fill)(Holder&, CommandRouter&, std::vector<ObjectKind>))
{
    // Holds references, so the router has to outlive the connection. The holder is the receiver,
    // which ends the connection when the holder dies.
    const auto refill = [&holder, &commands, &kinds, fill] {
        std::vector<ObjectKind> rows = kinds.GetRows();
        // A kind appears only if its command can be queried at the moment of filling, so the
        // command has to be registered before the change is announced.
        std::erase_if(rows,
                      [&](const ObjectKind& kind) { return kind.command == None || !commands.Query(kind.command); });
        // Without this, each change would append the whole list again behind the old one.
        holder.clear();
        fill(holder, commands, std::move(rows));
    };
    QObject::connect(&kinds, &ObjectKinds::changed, &holder, refill);
    refill();
}

} // namespace

// clang-format off
void FillMenuBar(QMenuBar& bar, CommandRouter& commands, const ObjectKinds& kinds)
{
    QMenu& file = AddMenu(bar, commands, QMenuBar::tr("&File"), "FileMenu", {
        FileNew, FileOpen, FileMerge, FileSave, FileSaveAs, kSeparator,
        FileSaveObject, FileMergeObject, kSeparator});
    AddPluginSubmenu(file, QMenuBar::tr("&Import"), menus::kImport);
    AddPluginSubmenu(file, QMenuBar::tr("&Export"), menus::kExport);
    file.addSeparator();
    // Each possible recent file has its action from the start. The ids have to be consecutive from
    // FirstRecentFile on.
    for (int i = 0; i < RecentFileList::kMaxSize; ++i)
        file.addAction(commands.GetAction(FirstRecentFile + i));
    AddCommands(file, commands, {kSeparator, FileExit});

    QMenu& edit = AddMenu(bar, commands, QMenuBar::tr("Edit"), menus::kEdit, {
        Undo, kSeparator,
        Cut, Copy, Paste, Delete, Duplicate, kSeparator,
        Rename, AssignMaterial, EditLayers, kSeparator,
        ConvertToMesh, SmoothMesh, SubdivideMesh, kSeparator});
    // This submenu has no update of its own: the Edit menu has to be opened first, and that has
    // just refreshed the actions.
    AddCommands(*edit.addMenu(QMenuBar::tr("Dr&ag Mode")), commands, {
        ModeTranslate, ModeRotate, ModeScale, ModeUniformScale, ModeInverseKinematics});
    AddCommands(edit, commands, {Snap});
    // Starts without ids, because FollowKinds clears the menu before it fills it.
    FollowKinds(AddMenu(bar, commands, QMenuBar::tr("Create"), "CreateMenu", {}), commands, kinds, FillCreateMenu);
    AddMenu(bar, commands, QMenuBar::tr("Vie&w"), menus::kView, {
        ShowToolbar, ShowObjectBar, WindowLayout, kSeparator,
        CreateTab, ModifyTab, SelectTab, EditTab, kSeparator,
        ShowMaterialProxies, ShowLocalAxes, kSeparator,
        Configuration});
    AddMenu(bar, commands, QMenuBar::tr("Scene"), menus::kScene, {
        SelectParent, SelectBound, SelectTexture, kSeparator,
        AdjustAllLights, EvaluateAllCsgs, UnevaluateAllCsgs, kSeparator,
        Dependencies, CheckScene, kSeparator,
        EditSettings});
    AddMenu(bar, commands, QMenuBar::tr("&Render"), menus::kRender, {
        Raytrace, StopRendering, Export, kSeparator,
        ClearRenderRegion, RenderOptions, ResetPovComms});
    QMenu& plugins = AddMenu(bar, commands, QMenuBar::tr("&Plugins"), menus::kPlugins, {});
    AddPluginPlaceholder(plugins);
    // The name makes the end of the plug-in items findable, with LoadedPlugins staying behind it.
    plugins.addSeparator()->setObjectName(menus::kEndOfPluginItems);
    AddCommands(plugins, commands, {LoadedPlugins});
    QMenu& tools = AddMenu(bar, commands, QMenuBar::tr("Too&ls"), menus::kTools, {
        MaterialEditor, kSeparator});
    for (int i = 0; i < ToolCommands::kMostTools; ++i)
        tools.addAction(commands.GetAction(FirstCustomTool + i));
    AddMenu(bar, commands, QMenuBar::tr("&Help"), menus::kHelp, {
        TipOfTheDay, Help, OpenWebPage, About});
}

void FillMainToolBar(CMeshToolBar& bar)
{
    bar.AddButtons({
        FileNew, FileOpen, FileSave, kSeparator,
        Dependencies, kSeparator,
        Undo, kSeparator,
        Delete, Cut, Copy, Paste, Duplicate, EditLayers, kSeparator,
        ConvertToMesh, kSeparator,
        ModeInverseKinematics, ModeTranslate, ModeRotate, ModeUniformScale, ModeScale, kSeparator,
        EditSettings, RenderOptions, Raytrace, StopRendering, kSeparator,
        MaterialEditor, kSeparator,
        Configuration, kSeparator,
        About});
}

void FillMeshToolBar(CMeshToolBar& bar, CommandSet& idle)
{
    const std::initializer_list<CommandId> buttons = {
        MeshScaleFaces, MeshInset, MeshMoveAlongNormal, MeshExtrude, kSeparator,
        MeshCreateFaces, MeshDeleteFaces, MeshMergeTriangles, MeshFlipFaces, MeshFlattenFaces, kSeparator,
        MeshMirrorX, MeshMirrorY, MeshMirrorZ, kSeparator,
        MeshCollapsePoints, kSeparator,
        MeshPoints, MeshEdges, MeshFaces};
    for (const CommandId id : buttons) {
        if (id != kSeparator)
            idle.Add(id, [] {}, [] { return CommandState{.enabled = false}; });
    }
    bar.AddButtons(buttons);
}

void FillObjectToolBar(QToolBar& bar, CommandRouter& commands, const ObjectKinds& kinds)
{
    FollowKinds(bar, commands, kinds, FillObjectBar);
}
// clang-format on

} // namespace zelto
