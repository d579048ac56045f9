/*
 * Builds the main window around a single scene view and connects the view's signals to the tool
 * bars, tool panel, status bar and title. User commands run through m_commands, to which the
 * window adds its own handlers and the tool panel as targets. The constructor creates the parts in
 * order of need, since later ones use the view, the bars and the bar rows. Closing passes through
 * closeEvent, which may ask the user first and then stops the preview before placement is saved.
 * The destructor then shuts the plug-ins down and detaches the panel before the members go.
 */
#include "shell/CMainFrame.h"

#include "controls/commands/KeyFilter.h"
#include "controls/user/StatusProgress.h"
#include "controls/widgets/CHyperLink.h"
#include "foundation/AppClosing.h"
#include "foundation/Product.h"
#include "foundation/files/Paths.h"
#include "foundation/log/LifeLog.h"
#include "foundation/settings/RegistryKey.h"
#include "foundation/text/QtText.h"
#include "model/CZeltoDoc.h"
#include "shell/CZeltoView.h"
#include "shell/ProgramServices.h"
#include "shell/help/CDlgAbout.h"
#include "shell/help/CDlgTips.h"
#include "shell/help/HelpPages.h"
#include "shell/plugins/PluginShell.h"
#include "shell/window/CMeshToolBar.h"
#include "shell/window/CPropertySheetMain.h"
#include "shell/window/CZeltoStatusBar.h"
#include "shell/window/MainMenu.h"
#include "shell/window/ToolBarRows.h"
#include "views/BaseView.h"
#include "views/layout/PaneArrangement.h"

#include <QApplication>
#include <QCloseEvent>
#include <QDockWidget>
#include <QMenuBar>
#include <QToolButton>

namespace zelto {
namespace {

constexpr QSize kMinimumSize(595, 336);
constexpr int kPanelWidthInLetters = 44;
// This and the next name are given to the bars and also serve as registry value names.
// SaveBarVisibility writes under the constant while RestoreBarVisibility reads under the bar's
// objectName(), so the two have to stay equal.
constexpr char kMainToolBar[] = "Toolbar";
constexpr char kObjectToolBar[] = "Objectbar";
constexpr char kPaneArrangement[] = "PaneArrangement";

// The first pane under the mouse decides: a perspective pane without a camera gives false, as does
// a mouse outside the panes.
bool IsMouseOverCameraPane(const ViewController& panes)
{
    for (int index = 0; index < panes.GetViewCount(); ++index) {
        if (const BaseView& pane = panes.GetViewByIndex(index); pane.underMouse())
            return pane.GetViewType() == ViewType::Perspective && pane.GetCamera();
    }
    return false;
}

/// That of the tool panel's page while it has the keyboard, else that of what lies under the mouse.
HelpTopic AskedHelpTopic(CZeltoView& view)
{
    const QWidget* focus = QApplication::focusWidget();
    // Focus on a widget inside the view is passed over, so that there the mouse position picks the
    // topic.
    if (const auto topic = HelpTopicOf(focus); topic && !view.isAncestorOf(focus))
        return *topic;
    const bool overPane = view.GetMainViewController().GetViewUnderCursor();
    return HelpTopicOf(QApplication::widgetAt(QCursor::pos()))
        .value_or(overPane ? HelpTopic::Panes : HelpTopic::Contents);
}

} // namespace

// The arrangement text is taken while the panes are still as the view built them;
// SaveBarVisibility later compares against it.
CMainFrame::CMainFrame(ProgramServices& services)
    : m_commands(services.commandList), m_tools(services.context.user),
      m_view(std::make_unique<CZeltoView>(*this, services, m_commands)),
      m_defaultArrangement(m_view->GetMainViewController().GetArrangement().ToText())
{
    setMinimumSize(kMinimumSize);
    // Qt makes the view a child of the window although a unique_ptr holds it too. Members are
    // destroyed before the QWidget base, and a deleted child leaves its parent, so it is deleted
    // only once. The same holds for the status bar and the tool panel.
    setCentralWidget(m_view.get());

    m_commands.AddTarget(m_ownCommands);
    m_commands.AddTarget(m_tools);
    // Queued, so close() runs from the event loop after the command that asked for it has
    // returned.
    m_ownCommands.Add(CommandId::FileExit,
                      [this] { QMetaObject::invokeMethod(this, &QWidget::close, Qt::QueuedConnection); });
    AddHelpCommands(services.preferences.Get());

    StartupLog("Creating Tool bar.");
    m_mainToolBar = CreateToolBar(tr("Main Toolbar"), kMainToolBar, CommandId::ShowToolbar);
    StartupLog("Creating Object bar.");
    m_objectToolBar = CreateToolBar(tr("Object Toolbar"), kObjectToolBar, CommandId::ShowObjectBar);
    m_objectToolBar->setAllowedAreas(Qt::TopToolBarArea);
    StartupLog("Creating Rebar.");
    // Has to exist before CreateMeshToolBar, which docks its bar into these rows.
    m_toolBarRows = new ToolBarRows(*this, *m_mainToolBar, *m_objectToolBar);
    CreateMeshToolBar();
    StartupLog("Creating Statusbar.");
    CreateStatusBar();
    StartupLog("Creating Mainbar.");
    CreateToolPanel();
    StartupLog("Creating Menu bar.");
    FillMenuBar(*menuBar(), m_commands, m_view->GetEditor().GetKinds());
    FillMainToolBar(*m_mainToolBar);
    FillObjectToolBar(*m_objectToolBar, m_commands, m_view->GetEditor().GetKinds());
    m_keys = std::make_unique<KeyFilter>(*this, m_commands);
    m_plugins = std::make_unique<PluginShell>(*this, services);

    connect(&m_view->GetEditor(), &EditSession::titleChanged, this, &CMainFrame::UpdateTitle);
    // The signal only reports later changes, so the first title is set by hand.
    UpdateTitle();
    m_view->setFocus();
}

CMainFrame::~CMainFrame()
{
    ShutdownLog("ZeltoView::OnDestroy().\nNotifying plugins.");
    // Plug-ins are shut down first, while the window, view and panel still stand.
    GetPluginHost().ShutDown();
    ShutdownLog("Destroying dialogs..");
    // The currentChanged handler reaches through m_toolPanel and m_view, so it must not run while
    // these members are being destroyed.
    m_toolPanel->disconnect(m_view.get());
    m_commands.RemoveTarget(*m_toolPanel);
}

PluginHost& CMainFrame::GetPluginHost() const
{
    return m_plugins->GetHost();
}

void CMainFrame::AddHelpCommands(const GlobalState& options)
{
    const std::string& homeFolder = options.HomeFolder;
    m_help = std::make_unique<HelpPages>(*this, homeFolder, options.HelpFile, m_commands.GetList());
    m_ownCommands.Add(CommandId::Help, [this] { m_help->Show(AskedHelpTopic(*m_view)); });
    // Capturing the reference by name copies the string, so the command does not depend on the
    // options outliving it.
    m_ownCommands.Add(CommandId::TipOfTheDay, [this, homeFolder] { CDlgTips(homeFolder, this).exec(); });
    m_ownCommands.Add(CommandId::About,
                      [this] { CDlgAbout([this] { m_help->Show(HelpTopic::Contents); }, this).exec(); });
    m_ownCommands.Add(CommandId::OpenWebPage, [this] { OpenLink("https://www.povray.org", this); });
}

CMeshToolBar* CMainFrame::CreateToolBar(const QString& title, const char* name, CommandId toggle)
{
    auto* bar = new CMeshToolBar(title, name, m_commands, this);
    addToolBar(bar);
    // isHidden() tells whether the bar itself was hidden, whereas isVisible() is also false as
    // long as the window is not shown. The check mark is therefore right even before the window
    // appears.
    m_ownCommands.Add(
        toggle, [bar] { bar->setVisible(bar->isHidden()); },
        [bar] { return CommandState{.checked = !bar->isHidden()}; });
    return bar;
}

void CMainFrame::CreateMeshToolBar()
{
    m_meshToolBar = new CMeshToolBar(tr("Mesh Toolbar"), "Meshbar", m_commands, this);
    // Takes the bar out of Qt's context menu of bars, because the editing mode decides when it
    // shows.
    m_meshToolBar->toggleViewAction()->setVisible(false);
    FillMeshToolBar(*m_meshToolBar, m_ownCommands);
    // Close together, they fit beside the main bar on a small screen.
    for (QToolButton* button : m_meshToolBar->findChildren<QToolButton*>())
        button->setMaximumWidth(m_meshToolBar->iconSize().width() + 2);
    m_toolBarRows->DockToolBar(*m_meshToolBar);
    m_meshToolBar->hide();
    CMainViewController* panes = &m_view->GetMainViewController();
    // The bar is visible just while the panes answer a query for MeshFaces, checked anew at each
    // mode change.
    connect(panes, &ViewController::modeChanged, m_meshToolBar,
            [bar = m_meshToolBar, panes] { bar->setVisible(panes->Query(CommandId::MeshFaces).has_value()); });
}

void CMainFrame::CreateToolPanel()
{
    m_toolPanel = std::make_unique<CPropertySheetMain>(m_view->GetMainViewController(), m_commands);
    m_commands.AddTarget(*m_toolPanel);
    // Keys keep working on the scene, instead of falling into the first field of the new page, unless the page
    // names a widget for them.
    connect(m_toolPanel.get(), &QTabWidget::currentChanged, m_view.get(), [this] {
        // Null when the panel has no page left; the view gets the focus then.
        QWidget* page = m_toolPanel->currentWidget();
        (page && page->focusProxy() ? page : m_view.get())->setFocus();
    });

    auto* dock = new QDockWidget(this);
    dock->setObjectName("Mainbar");
    dock->setFeatures(QDockWidget::NoDockWidgetFeatures);
    // An empty widget in place of the title bar leaves no caption above the panel.
    dock->setTitleBarWidget(new QWidget);
    dock->toggleViewAction()->setVisible(false);
    dock->setWidget(m_toolPanel.get());
    addDockWidget(Qt::RightDockWidgetArea, dock);
    // The width follows the font: with letters averaging 7 pixels, 44 of them ask for 308 pixels.
    resizeDocks({dock}, {kPanelWidthInLetters * fontMetrics().averageCharWidth()}, Qt::Horizontal);
}

void CMainFrame::CreateStatusBar()
{
    m_statusBar = std::make_unique<CZeltoStatusBar>(m_view->GetEditor(), m_commands);
    CZeltoStatusBar* bar = m_statusBar.get();
    setStatusBar(bar);
    connect(&m_view->GetMainViewController(), &ViewController::worldPointChanged, bar,
            &CZeltoStatusBar::UpdateCoordinatePanes);
    connect(&m_view->GetMainViewController(), &ViewController::gestureChanged, bar, [this, bar](Gesture gesture) {
        bar->ShowGesture(gesture, IsMouseOverCameraPane(m_view->GetMainViewController()));
    });
    connect(&m_view->GetBrowser(), &CObjectBrowser::hovered, bar, &CZeltoStatusBar::SetOverBrowser);
    CMainViewController* panes = &m_view->GetMainViewController();
    connect(panes, &ViewController::promptChanged, bar, &CZeltoStatusBar::ShowPrompt);
    connect(panes, &ViewController::modeChanged, bar,
            [panes, bar] { bar->SetEditsPoints(panes->GetCurrentSubController().HasOwnPaneSettings()); });

    RenderCommands* render = &m_view->GetRenderCommands();
    connect(render, &RenderCommands::statusChanged, bar, &CZeltoStatusBar::ShowNews);
    // Progress is in thousandths: 120 of 480 lines give 250. A total of 0 counts as 1, which
    // avoids a division by zero.
    connect(render, &RenderCommands::renderProgress, bar, [bar](int lines, int total) {
        bar->GetProgress().ShowProgressLater(tr("Rendering"), lines * 1000 / std::max(total, 1));
    });
    connect(render, &RenderCommands::renderEnded, bar, [bar] { bar->GetProgress().ShowIdle(); });
}

void CMainFrame::UpdateTitle()
{
    const CZeltoDoc& document = m_view->GetEditor().GetDocument();
    const QString name =
        document.GetScenePath().empty() ? tr("Untitled") : ToQString(FileNameOf(document.GetScenePath()));
    // All three arguments are filled in one pass, so a "%2" within a file name stays as it is. A
    // changed scene called house reads "[house *]" after the product name.
    setWindowTitle(QString("%1 - [%2%3]").arg(kProductName, name, document.IsModified() ? " *" : ""));
}

// If the user declines at the scene, the question about the libraries is not asked. Either refusal
// keeps the window open.
bool CMainFrame::ConfirmClose()
{
    return m_view->GetFileCommands().ConfirmCloseScene() && m_view->GetMaterialCommands().AskToSaveLibraries();
}

void CMainFrame::CloseWithoutAsking()
{
    // Has to be set before close(), which calls closeEvent, where the flag skips ConfirmClose.
    m_closesUnasked = true;
    close();
}

void CMainFrame::closeEvent(QCloseEvent* event)
{
    event->setAccepted(m_closesUnasked || ConfirmClose());
    if (!event->isAccepted())
        return;
    m_view->GetRenderCommands().StopPreview(); // it waits in the event loop, so all must still stand
    // Reached only once the close is accepted, so a cancelled close leaves the program running as
    // before.
    SetAppClosing();
    if (ShutdownTraceEnabled) {
        ErrorLogEnabled = true;
        ErrorLog("===========================\nShutdown logging requested.");
    }
    m_toolBarRows->Release();
    SavePlacement();
}

void CMainFrame::SaveBarVisibility(RegistryKey& key) const
{
    key.WriteBool(kMainToolBar, !m_mainToolBar->isHidden());
    key.WriteBool(kObjectToolBar, !m_objectToolBar->isHidden());
    // Untouched panes leave the choice to the layout file's default.
    const QString panes = m_view->GetMainViewController().GetArrangement().ToText();
    // The texts are compared, so panes that were moved and put back count as untouched.
    key.WriteString(kPaneArrangement, panes == m_defaultArrangement ? std::string() : panes.toStdString());
}

void CMainFrame::RestoreBarVisibility(const RegistryKey& key)
{
    for (QToolBar* bar : {m_mainToolBar, m_objectToolBar}) {
        // Starts as true again for each bar, so the first bar's answer cannot carry over to the
        // second.
        bool shown = true;
        key.ReadBool(bar->objectName().toStdString(), shown);
        bar->setVisible(shown);
    }
    // The state of this bar is not stored; the next modeChanged decides whether it shows.
    m_meshToolBar->hide();
    if (std::string panes; key.ReadString(kPaneArrangement, panes))
        m_view->GetMainViewController().GetArrangement().Restore(ToQString(panes));
    // The bars were shown or hidden directly, not through their toggle commands, so the check
    // marks need refreshing.
    m_commands.UpdateActions();
}

} // namespace zelto
