#include "TextureEd/CDlgTextureEditor.h"

#include "TextureEd/CDialogToolBar.h"
#include "TextureEd/EditorSettings.h"
#include "TextureEd/MaterialEdits.h"
#include "TextureEd/MenuKeys.h"
#include "TextureEd/library/CDlgSelectTextureLib.h"
#include "TextureEd/preview/PreviewPane.h"
#include "TextureEd/viewers/CItemViewer.h"
#include "TextureEd/viewers/CTextViewer.h"
#include "TextureEd/viewers/CThumbnailViewer.h"
#include "TextureEd/viewers/CTreeCtrlViewer.h"
#include "controls/HelpTopic.h"
#include "controls/Icons.h"
#include "controls/ToolTip.h"
#include "controls/commands/CommandList.h"
#include "controls/commands/KeyFilter.h"
#include "controls/form/ScreenRoom.h"
#include "editing/EditSession.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/QtText.h"
#include "materials/CTextureDoc.h"
#include "model/Object.h"

#include <QBoxLayout>
#include <QKeyEvent>
#include <QLabel>
#include <QMenuBar>
#include <QPushButton>
#include <QScreen>
#include <QSplitter>
#include <QStatusBar>
#include <QToolButton>

namespace zelto {

namespace {

constexpr const char* kPlacement = "Placement";
constexpr int kBrowserWidth = 210;
constexpr int kLeastBrowserWidth = 130;
constexpr int kTreeWidth = 280;
constexpr int kLeastTreeWidth = 200;
constexpr int kPagesWidth = 380;
constexpr int kSideWidth = 300;
constexpr double kShareOfScreen = 0.75;
/// What the longest pages need.
constexpr QSize kComfortableSize(1200, 720);

} // namespace

CDlgTextureEditor::CDlgTextureEditor(MaterialEdits& edits, CommandRouter& mainCommands, SceneRender& link,
                                     QWidget* parent)
    : QMainWindow(parent), m_edits(edits), m_commands(edits, *this), m_libraryCommands(edits, link, *this),
      m_router(mainCommands.GetList()), m_tree(new CTreeCtrlViewer),
      m_pages(new CItemViewer([&edits](std::unique_ptr<CTask> task) { edits.AddTask(std::move(task)); },
                              edits.GetSession().GetContext())),
      m_text(new CTextViewer(ResolveAlongSearchPaths(edits.GetSession().GetContext().files))),
      m_preview(new PreviewPane(edits, link)), m_target(new QLabel), m_documentName(new QLabel),
      m_showBrowser(new QToolButton)
{
    setWindowFlags(Qt::Dialog);
    setWindowTitle(tr("Materials Editor"));
    setWindowIcon(Icon("material"));
    setContextMenuPolicy(Qt::NoContextMenu);
    SetHelpTopic(*this, HelpTopic::MaterialEditor);
    m_commands.Add(
        CommandId::MaterialPreview, [this] { m_preview->RenderPreview(); },
        [this] { return CommandState{.enabled = m_edits.GetCurrentMaterialItem() != nullptr}; });
    m_commands.Add(CommandId::MaterialRenderThumbnails, [this] { m_preview->RenderThumbnails(); });
    BorrowCommands(mainCommands);
    m_router.AddTarget(m_commands);
    m_router.AddTarget(m_libraryCommands);
    new KeyFilter(*this, m_router);
    new MenuKeys(*menuBar(), m_router); // last, to see a key before the other stops it
    AddMenus();
    AddToolBar();
    AddPanes();
    RestorePlacement();

    const EditSession* session = &edits.GetSession();
    m_updateSoon.setSingleShot(true);
    connect(&m_updateSoon, &QTimer::timeout, this, &CDlgTextureEditor::UpdateButtons);
    connect(&edits, &MaterialEdits::historyChanged, this, &CDlgTextureEditor::UpdateButtons);
    connect(session, &EditSession::titleChanged, this, &CDlgTextureEditor::UpdateDocumentTitle);
    connect(session, &EditSession::selectionChanged, this, &CDlgTextureEditor::UpdateButtons);
    connect(session, &EditSession::objectChanged, &m_updateSoon, qOverload<>(&QTimer::start));
    connect(&edits, &MaterialEdits::documentLeaving, this, &CDlgTextureEditor::DetachViewers);
    connect(&m_commands, &EditorCommands::statesChanged, &m_updateSoon, qOverload<>(&QTimer::start));
    connect(&edits, &MaterialEdits::documentShown, this, &CDlgTextureEditor::AttachViewers);
    AttachViewers();
}

CDlgTextureEditor::~CDlgTextureEditor()
{
    if (isVisible())
        kEditorSettings.SavePlacement(kPlacement, *this);
    DetachViewers();
    // It asks the router, which goes before the window's children do.
    delete findChild<KeyFilter*>();
}

void CDlgTextureEditor::FocusTree()
{
    m_tree->setFocus();
}

void CDlgTextureEditor::BorrowCommands(CommandRouter& mainCommands)
{
    // Only these: Del or Ctrl+Z with nothing to do here must not hit the scene.
    using enum CommandId;
    for (const CommandId command : {FileSave, FileSaveAs, Export, StopRendering, Help}) {
        m_commands.Add(
            command, [&mainCommands, command] { mainCommands.Post(command); },
            [&mainCommands, command] { return mainCommands.Query(command).value_or(CommandState{.enabled = false}); });
    }
}

void CDlgTextureEditor::AddMenus()
{
    using enum CommandId;
    QMenu* file = menuBar()->addMenu(tr("&File"));
    AddCommands(*file->addMenu(tr("&Import Materials")), m_router,
                {MaterialImportAppend, MaterialImportMerge, MaterialImportReplaceOnly, MaterialImportReplaceAppend});
    AddCommands(*file, m_router, {MaterialExport, None});
    file->addAction(tr("&Close\tEsc"), this, &QWidget::close);
    AddCommands(*menuBar()->addMenu(tr("&Edit")), m_router,
                {MaterialUndo, MaterialRedo, None, MaterialCut, MaterialCopy, MaterialPaste, MaterialPasteTopLevel,
                 None, MaterialDeleteUnused, None, MaterialExpand, MaterialCollapse, None, MaterialRename});

    QMenu* add = menuBar()->addMenu(tr("&Add"));
    add->setObjectName("addMenu");
    connect(add, &QMenu::aboutToShow, this, [this, add] {
        add->clear();
        if (!m_commands.FillAddMenu(*add))
            add->addAction(GetModel()->HasCurrentPosition() ? tr("nothing to add") : tr("nothing selected"))
                ->setEnabled(false);
    });

    AddCommands(*menuBar()->addMenu(tr("&Material")), m_router,
                {MaterialCreate, MaterialDelete, None, CommandId::MaterialLibraries, None, MaterialPreview, None,
                 MaterialUsedBy, MaterialAssign, None, MaterialSelect});
    AddCommands(*menuBar()->addMenu(tr("Thumbnails")), m_router, {MaterialRenderThumbnails});
    menuBar()->addAction(tr("Help!"), this, [this] { m_router.Execute(Help); });
    statusBar();
}

void CDlgTextureEditor::AddToolBar()
{
    using enum CommandId;
    addToolBar(new CDialogToolBar(m_router, {MaterialImportAppend,
                                             MaterialImportMerge,
                                             MaterialImportReplaceOnly,
                                             MaterialImportReplaceAppend,
                                             MaterialExport,
                                             None,
                                             MaterialCut,
                                             MaterialCopy,
                                             MaterialPaste,
                                             MaterialPasteTopLevel,
                                             None,
                                             MaterialUndo,
                                             MaterialRedo,
                                             None,
                                             MaterialDelete,
                                             MaterialDeleteUnused,
                                             None,
                                             MaterialCreate,
                                             MaterialUsedBy,
                                             MaterialAssign,
                                             MaterialClear,
                                             None,
                                             MaterialRename,
                                             None,
                                             MaterialPreview,
                                             MaterialRenderThumbnails,
                                             None,
                                             CommandId::MaterialLibraries}));
}

void CDlgTextureEditor::ShowContextMenu(const QPoint& point)
{
    QTreeWidgetItem* row = m_tree->itemAt(point);
    if (!row)
        return;
    m_tree->setCurrentItem(row);

    auto* menu = new QMenu(this);
    menu->setAttribute(Qt::WA_DeleteOnClose);
    QMenu* add = m_edits.GetSession().GetState().UseAddMenus ? new QMenu(tr("&Add"), menu) : menu;
    if (m_commands.FillAddMenu(*add)) {
        if (add != menu)
            menu->addMenu(add);
        menu->addSeparator();
    }
    using enum CommandId;
    AddCommands(*menu, m_router,
                {MaterialDelete, None, MaterialPreview, None, MaterialCut, MaterialCopy, MaterialPaste,
                 MaterialPasteTopLevel, None, MaterialExpand, MaterialCollapse, None, MaterialRename});
    menu->popup(m_tree->viewport()->mapToGlobal(point));
}

void CDlgTextureEditor::AddPanes()
{
    auto* panes = new QSplitter;
    panes->setChildrenCollapsible(false);
    for (QWidget* pane : {MakeBrowser(), MakeTreePane(), static_cast<QWidget*>(m_pages), MakeSidePane()})
        panes->addWidget(pane);
    panes->setSizes({kBrowserWidth, kTreeWidth, kPagesWidth, kSideWidth});

    setCentralWidget(new QWidget);
    (new QVBoxLayout(centralWidget()))->addWidget(panes);
}

QWidget* CDlgTextureEditor::MakeBrowser()
{
    auto* browser = new CDlgSelectTextureLib(m_edits);
    browser->setObjectName("libraries");
    browser->setAccessibleName(tr("Libraries"));
    browser->setMinimumWidth(kLeastBrowserWidth);
    m_showBrowser->setObjectName("showLibraries");
    m_showBrowser->setText(">");
    m_showBrowser->setCheckable(true);
    m_showBrowser->setChecked(true);
    connect(m_showBrowser, &QToolButton::toggled, browser, &QWidget::setVisible);
    connect(browser, &CDlgSelectTextureLib::hideRequested, m_showBrowser, &QToolButton::toggle);
    return browser;
}

QWidget* CDlgTextureEditor::MakeTreePane()
{
    m_tree->setObjectName("materials");
    m_tree->setAccessibleName(tr("Materials"));
    m_tree->setMinimumWidth(kLeastTreeWidth);
    m_tree->setContextMenuPolicy(Qt::CustomContextMenu);
    connect(m_tree, &QWidget::customContextMenuRequested, this, &CDlgTextureEditor::ShowContextMenu);
    m_documentName->setTextFormat(Qt::PlainText);
    m_documentName->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);

    auto* pane = new QWidget;
    auto* layout = new QGridLayout(pane);
    layout->setContentsMargins({});
    layout->addWidget(m_showBrowser, 0, 0);
    layout->addWidget(m_documentName, 0, 1);
    layout->addWidget(m_tree, 1, 0, 1, 2);
    layout->setColumnStretch(1, 1);
    return pane;
}

QWidget* CDlgTextureEditor::MakeSidePane()
{
    m_text->setObjectName("povText");
    m_text->setAccessibleName(tr("POV-Ray Text"));
    m_target->setObjectName("target");
    m_target->setTextFormat(Qt::PlainText);
    m_target->setWordWrap(true);
    m_target->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);

    auto* closeButton = new QPushButton(tr("Cl&ose"));
    closeButton->setObjectName("close");
    connect(closeButton, &QPushButton::clicked, this, &QWidget::close);

    // The keys go on in the new material's tree, not among the buttons.
    auto* createButton = MakeButton("create", tr("Create"), CommandId::MaterialCreate);
    connect(createButton, &QPushButton::clicked, this, &CDlgTextureEditor::FocusTree);

    auto* buttons = new QGridLayout;
    buttons->addWidget(createButton, 0, 0);
    buttons->addWidget(MakeButton("assign", tr("&Assign"), CommandId::MaterialAssign), 0, 1);
    const QString managerKey = m_router.GetList().KeyText(CommandId::MaterialLibraries);
    buttons->addWidget(MakeButton("manager", managerKey.isEmpty() ? tr("Library") : tr("Library (%1)").arg(managerKey),
                                  CommandId::MaterialLibraries),
                       1, 0);
    buttons->addWidget(MakeButton("clear", tr("&Clear"), CommandId::MaterialClear), 1, 1);
    buttons->addWidget(MakeButton("usedBy", tr("&Used by"), CommandId::MaterialUsedBy), 2, 0);
    buttons->addWidget(closeButton, 2, 1);

    auto* pane = new QWidget;
    auto* layout = new QVBoxLayout(pane);
    layout->setContentsMargins({});
    layout->addWidget(m_preview);
    const QString previewKey = m_router.GetList().KeyText(CommandId::MaterialPreview);
    layout->addWidget(MakeButton("preview", tr("&Preview  %1").arg(previewKey), CommandId::MaterialPreview));
    layout->addWidget(m_target);
    layout->addLayout(buttons);
    layout->addWidget(m_text, 1);
    return pane;
}

QPushButton* CDlgTextureEditor::MakeButton(const QString& key, const QString& text, CommandId command)
{
    QAction* action = m_router.GetAction(command);
    auto* button = new QPushButton(action->icon(), text);
    button->setObjectName(key);
    button->setToolTip(action->statusTip());
    button->setEnabled(action->isEnabled());
    connect(action, &QAction::enabledChanged, button, &QWidget::setEnabled);
    connect(button, &QPushButton::clicked, action, &QAction::trigger);
    return button;
}

void CDlgTextureEditor::RestorePlacement()
{
    const QSize room = GetScreenRoom(*screen()).size();
    resize((room * kShareOfScreen).expandedTo(kComfortableSize).boundedTo(room));
    if (parentWidget())
        move(parentWidget()->geometry().center() - rect().center());
    kEditorSettings.RestorePlacement(kPlacement, *this);
}

std::vector<CTreeViewer*> CDlgTextureEditor::GetViewers()
{
    return {m_tree, m_text, &m_preview->GetViewer(), m_pages, this};
}

void CDlgTextureEditor::AttachViewers()
{
    CTextureModel& model = m_edits.GetDoc().GetModel();
    UpdateDocumentTitle();
    for (CTreeViewer* viewer : GetViewers())
        model.AddViewer(*viewer);
    model.Refresh();
}

void CDlgTextureEditor::DetachViewers()
{
    for (CTreeViewer* viewer : GetViewers()) {
        viewer->OnModelCleared();
        if (viewer->GetModel())
            viewer->GetModel()->RemoveViewer(*viewer);
    }
}

void CDlgTextureEditor::UpdateDocumentTitle()
{
    m_preview->GetViewer().SetThumbnailFolder(ThumbnailFolder::Of(m_edits.GetDoc()));
    m_showBrowser->setToolTip(ToolTipOf(ToQString(m_edits.GetDoc().GetPath())));
    m_documentName->setText(m_edits.IsSceneShown() ? tr("Materials of the scene")
                                                   : tr("Library %1").arg(ToQString(m_edits.GetDoc().GetName())));
}

void CDlgTextureEditor::UpdateButtons()
{
    m_router.UpdateActions();
    m_target->setText(DescribeTarget());
}

QString CDlgTextureEditor::DescribeTarget() const
{
    const Object* object = m_edits.GetTarget();
    if (!object)
        return tr("Select an object to give it a material.");
    const QString name = ToQString(object->GetName());
    if (const std::vector<std::string>& list = object->GetSubTextureNames();
        object->Supports(Capability::MaterialList) && !object->Supports(Capability::Material) && !list.empty())
        return list.size() == 1 ? tr("%1 uses %2.").arg(name, ToQString(list.front()))
                                : tr("%1 has a list of %2 materials.").arg(name, QString::number(list.size()));
    const std::string& material = object->GetTextureName();
    if (material.empty())
        return tr("%1 has no material.").arg(name);
    if (!m_edits.GetSceneDoc().HasMaterial(material))
        return tr("%1 uses %2, which is missing.").arg(name, ToQString(material));
    return tr("%1 uses %2.").arg(name, ToQString(material));
}

void CDlgTextureEditor::keyPressEvent(QKeyEvent* event)
{
    if (event->matches(QKeySequence::Cancel))
        close();
    else
        QMainWindow::keyPressEvent(event);
}

void CDlgTextureEditor::hideEvent(QHideEvent* event)
{
    m_pages->Flush();
    kEditorSettings.SavePlacement(kPlacement, *this);
    QMainWindow::hideEvent(event);
}

} // namespace zelto
