#pragma once

#include "controls/commands/CommandRouter.h"
#include "controls/commands/CommandSet.h"
#include "shell/tools/ToolCommands.h"
#include "shell/window/CPersistentFrame.h"

#include <memory>

namespace zelto {

class CMeshToolBar;
class CPropertySheetMain;
class CZeltoStatusBar;
class CZeltoView;
class HelpPages;
class KeyFilter;
class PluginHost;
class PluginShell;
class ToolBarRows;
struct GlobalState;
struct ProgramServices;

/// The main window: puts menus, toolbars, the tool panel and the status bar around a `CZeltoView`.
class CMainFrame : public CPersistentFrame {
    Q_OBJECT

public:
    /// Starts on an empty scene. The command list of `services` is loaded already.
    explicit CMainFrame(ProgramServices& services);
    ~CMainFrame() override;

    CommandRouter& GetCommands() { return m_commands; }
    CZeltoView& GetView() const { return *m_view; }
    CPropertySheetMain& GetToolPanel() const { return *m_toolPanel; }
    CZeltoStatusBar& GetStatusBar() const { return *m_statusBar; }
    PluginHost& GetPluginHost() const;

    /// Asks about unsaved work; false when the user would rather go on with it.
    bool ConfirmClose();
    void CloseWithoutAsking();

protected:
    void closeEvent(QCloseEvent* event) override;
    void SaveBarVisibility(RegistryKey& key) const override;
    void RestoreBarVisibility(const RegistryKey& key) override;

private:
    void AddHelpCommands(const GlobalState& options);
    CMeshToolBar* CreateToolBar(const QString& title, const char* name, CommandId toggle);
    void CreateMeshToolBar();
    void CreateToolPanel();
    void CreateStatusBar();
    void UpdateTitle();

    CommandRouter m_commands;
    CommandSet m_ownCommands;
    ToolCommands m_tools;
    std::unique_ptr<CZeltoView> m_view; // holds the scene: the widgets that show it go first
    const QString m_defaultArrangement;
    std::unique_ptr<PluginShell> m_plugins; // the tool panel has pages for its edit modes
    std::unique_ptr<CPropertySheetMain> m_toolPanel;
    std::unique_ptr<CZeltoStatusBar> m_statusBar;
    std::unique_ptr<HelpPages> m_help;
    std::unique_ptr<KeyFilter> m_keys; // asks the commands, so it goes before them
    bool m_closesUnasked = false;
    CMeshToolBar* m_mainToolBar = nullptr;
    CMeshToolBar* m_objectToolBar = nullptr;
    CMeshToolBar* m_meshToolBar = nullptr;
    ToolBarRows* m_toolBarRows = nullptr;
};

} // namespace zelto
