/*
 * Builds the middle of the main window and ties it to the command router passed in. The
 * constructor creates the editor, then the panes and command groups that work on it, enters these
 * as targets, and lets their signals refresh the action states. A command travels from the router
 * to a target, and the change it makes comes back as a signal that starts the timer. The
 * destructor takes the same targets out again.
 */
#include "shell/CZeltoView.h"

#include "controls/commands/CommandRouter.h"
#include "editing/MouseTools.h"
#include "foundation/log/LifeLog.h"
#include "model/BaseObject.h"
#include "shell/ProgramServices.h"
#include "shell/plugins/ScreenSpaces.h"

namespace zelto {

CZeltoView::CZeltoView(QWidget& window, ProgramServices& services, CommandRouter& commands)
    : QWidget(&window), m_commands(commands), m_prompts(window, &m_editor),
      m_editor(services.context, services.preferences, m_prompts), m_panes(m_editor, this),
      m_browser(m_editor, m_panes, m_prompts, commands), m_files(window, m_editor, services.recentFiles),
      m_create(m_editor, commands), m_objects(window, m_editor), m_scene(window, m_editor), m_meshes(window, m_editor),
      m_clipboard(window, m_editor), m_display(window, m_editor, m_panes), m_link(m_editor.GetState()),
      m_materials(window, m_editor, commands, m_link),
      m_render(window, m_editor, m_panes, m_link, [this] { return m_files.EnsureSceneNamed(); }),
      m_settings(window, m_editor, services.recentFiles), m_drop(window, m_files, m_create)
{
    StartupLog("Entering ZeltoView InitialUpdate");
    m_screenSpaces = new ScreenSpaces(*this, m_panes);
    m_panes.SetCommandList(services.commandList);
    setFocusProxy(&m_panes);

    StartupLog("Activating Main Controller");
    for (CommandTarget* target : GetPaneTargets())
        m_commands.AddTarget(*target, CommandRouter::Role::Panes);
    for (CommandTarget* target : GetTargets())
        m_commands.AddTarget(*target);
    FollowCommandStates();
    // The option is read at the moment of the pick, so a change to it counts from the next pick
    // on.
    connect(&m_panes, &ViewController::objectPicked, this, [this] {
        if (m_editor.GetState().SwitchToModifyAfterSelect)
            m_commands.Execute(CommandId::ModifyTab);
    });
    StartupLog("Leaving ZeltoView InitialUpdate");
}

CZeltoView::~CZeltoView()
{
    ShutdownLog("-> CZeltoView dtor..");
    // The router is held by reference and can outlive this view. The targets are members that are
    // destroyed right after this body, so they have to leave the router now.
    for (const auto& targets : {GetPaneTargets(), GetTargets()}) {
        for (CommandTarget* target : targets)
            m_commands.RemoveTarget(*target);
    }
    ShutdownLog("<- CZeltoView dtor done.");
}

/// They come before the others: an edit mode may take over any command. The browser is first, for what is asked of it
/// under the mouse.
std::vector<CommandTarget*> CZeltoView::GetPaneTargets()
{
    return {&m_browser, &m_panes};
}

// The constructor and the destructor both walk this list, so a command group added here is entered
// and removed alike.
std::vector<CommandTarget*> CZeltoView::GetTargets()
{
    return {&m_files,  &m_create,  &m_objects,   &m_scene,  &m_clipboard,
            &m_meshes, &m_display, &m_materials, &m_render, &m_settings};
}

void CZeltoView::FollowCommandStates()
{
    // With no interval set, the timer fires once control is back in the event loop, and a further
    // start() before then restarts it. Three signals out of one operation thus lead to a single
    // UpdateActions.
    m_statesTimer.setSingleShot(true);
    connect(&m_statesTimer, &QTimer::timeout, &m_commands, &CommandRouter::UpdateActions);
    const auto updateOn = [this](auto* sender, auto... changes) {
        (connect(sender, changes, &m_statesTimer, qOverload<>(&QTimer::start)), ...);
    };
    updateOn(&m_editor, &EditSession::objectChanged, &EditSession::selectionChanged, &EditSession::liveChangeEnded,
             &EditSession::sceneReplaced);
    updateOn(&m_editor.GetTools(), &MouseTools::changed);
    updateOn(&m_editor.GetPreferences(), &Preferences::changed);
    updateOn(&m_editor, &EditSession::highlightChanged);
    updateOn(&m_panes, &ViewController::commandStatesChanged);
    updateOn(&m_clipboard, &ClipboardCommands::statesChanged);
    updateOn(&m_render, &RenderCommands::renderStarted, &RenderCommands::renderEnded, &RenderCommands::canStopChanged);
}

} // namespace zelto
