#pragma once

#include "TextureEd/MaterialCommands.h"
#include "editing/CMainViewController.h"
#include "editing/EditSession.h"
#include "editing/browser/BrowserCommands.h"
#include "povray/render/SceneRender.h"
#include "shell/commands/ClipboardCommands.h"
#include "shell/commands/CreateCommands.h"
#include "shell/commands/DialogPrompts.h"
#include "shell/commands/DisplayCommands.h"
#include "shell/commands/FileCommands.h"
#include "shell/commands/FileDrop.h"
#include "shell/commands/MeshCommands.h"
#include "shell/commands/ObjectCommands.h"
#include "shell/commands/SceneCommands.h"
#include "shell/commands/SettingsCommands.h"
#include "shell/render/RenderCommands.h"

#include <QTimer>

namespace zelto {

class CommandRouter;
class ScreenSpaces;
struct ProgramServices;

/// The middle of the main window: the open scene, its panes, and every command that acts on them.
class CZeltoView : public QWidget {
    Q_OBJECT

public:
    /// Enters its commands into `commands`, and keeps the states of their actions up to date.
    CZeltoView(QWidget& window, ProgramServices& services, CommandRouter& commands);
    ~CZeltoView() override;

    EditSession& GetEditor() { return m_editor; }
    CMainViewController& GetMainViewController() { return m_panes; }
    CObjectBrowser& GetBrowser() { return m_browser.GetBrowser(); }
    CreateCommands& GetCreateCommands() { return m_create; }
    FileCommands& GetFileCommands() { return m_files; }
    MaterialCommands& GetMaterialCommands() { return m_materials; }
    RenderCommands& GetRenderCommands() { return m_render; }
    ScreenSpaces& GetScreenSpaces() { return *m_screenSpaces; }

private:
    std::vector<CommandTarget*> GetPaneTargets();
    std::vector<CommandTarget*> GetTargets();
    void FollowCommandStates();

    CommandRouter& m_commands;
    QTimer m_statesTimer;
    DialogPrompts m_prompts;
    EditSession m_editor; // all below use it, and go before it
    CMainViewController m_panes;
    BrowserCommands m_browser;
    FileCommands m_files;
    CreateCommands m_create;
    ObjectCommands m_objects;
    SceneCommands m_scene;
    MeshCommands m_meshes;
    ClipboardCommands m_clipboard;
    DisplayCommands m_display;
    SceneRender m_link; // for scenes and previews
    MaterialCommands m_materials;
    RenderCommands m_render;
    SettingsCommands m_settings;
    FileDrop m_drop;
    ScreenSpaces* m_screenSpaces = nullptr; // its layout
};

} // namespace zelto
