#pragma once

class QAction;
class QMenu;
class QMenuBar;

namespace zelto {

/// The `objectName`s of the menus that take items of plugins.
namespace menus {
constexpr char kImport[] = "ImportMenu";
constexpr char kExport[] = "ExportMenu";
constexpr char kEdit[] = "EditMenu";
constexpr char kView[] = "ViewMenu";
constexpr char kScene[] = "SceneMenu";
constexpr char kRender[] = "RenderMenu";
constexpr char kPlugins[] = "PluginsMenu";
constexpr char kTools[] = "ToolsMenu";
constexpr char kHelp[] = "HelpMenu";
constexpr const char* kBar = nullptr;
/// That of an action before which they go; without one they go last.
constexpr char kEndOfPluginItems[] = "endOfPluginItems";
} // namespace menus

/// Adds "(Empty)", which the first item of a plugin replaces.
void AddPluginPlaceholder(QMenu& menu);

/// Puts the item behind those that plugins have in the menu of that name; on the bar, before its last menu.
void AddPluginItem(QMenuBar& bar, const char* menuName, QAction& item);

} // namespace zelto
