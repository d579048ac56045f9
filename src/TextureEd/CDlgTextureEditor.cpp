#include "TextureEd/CDlgTextureEditor.h"

#include "TextureEd/CDialogToolBar.h"
#include "TextureEd/viewers/CTextViewer.h"
#include "TextureEd/viewers/CItemViewer.h"
#include "TextureEd/viewers/CTreeCtrlViewer.h"
#include "TextureEd/MaterialEdits.h"
#include "controls/HelpTopic.h"
#include "controls/Icons.h"
#include "controls/commands/CommandList.h"
#include "controls/commands/KeyFilter.h"
#include "editing/EditSession.h"
#include "foundation/IntRect.h"
#include "foundation/QtText.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/settings/RegistryKey.h"
#include "materials/CTextureDoc.h"
#include "model/Object.h"

#include <QBoxLayout>
#include <QGuiApplication>
#include <QKeyEvent>
#include <QLabel>
#include <QMenuBar>
#include <QPushButton>
#include <QScreen>
#include <QSplitter>
#include <QStatusBar>

namespace zelto {

namespace {

constexpr const char* kSettingsKey = "TextureEditor";
constexpr const char* kPlacement = "Placement";
constexpr int kTreeWidth = 300;
constexpr int kPagesWidth = 380;
constexpr int kSideWidth = 300;
constexpr double kShareOfScreen = 0.75;
/// What the longest pages need.
constexpr QSize kComfortableSize(1000, 720);

} // namespace

CDlgTextureEditor::CDlgTextureEditor(MaterialEdits& edits, CommandRouter& mainCommands, QWidget* parent)
    : QMainWindow(parent), m_edits(edits), m_commands(edits, *this), m_router(mainCommands.GetList()), m_tree(new CTreeCtrlViewer),
      m_pages(new CItemViewer([&edits](std::unique_ptr<CTask> task) { edits.AddTask(std::move(task)); },
                              edits.GetSession().GetContext())),
      m_text(new CTextViewer), m_target(new QLabel)
{
    setWindowFlags(Qt::Dialog);
    setWindowTitle(tr("Materials Editor"));
    setWindowIcon(Icon("material"));
    setContextMenuPolicy(Qt::NoContextMenu);
    SetHelpTopic(*this, HelpTopic::MaterialEditor);
    BorrowCommands(mainCommands);
    m_router.AddTarget(m_commands);
    new KeyFilter(*this, m_router);
    AddMenus();
    AddToolBar();
    AddPanes();
    RestorePlacement();

    const EditSession* session = &edits.GetSession();
    m_updateSoon.setSingleShot(true);
    connect(&m_updateSoon, &QTimer::timeout, this, &CDlgTextureEditor::UpdateButtons);
    connect(&edits, &MaterialEdits::historyChanged, this, &CDlgTextureEditor::UpdateButtons);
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
        SaveSettings();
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
    for (const CommandId command : {FileSave, FileSaveAs, Export, Raytrace, StopRendering, Help}) {
        m_commands.Add(
            command, [&mainCommands, command] { mainCommands.Post(command); },
            [&mainCommands, command] { return mainCommands.Query(command).value_or(CommandState{.enabled = false}); });
    }
}

void CDlgTextureEditor::AddMenus()
{
    using enum CommandId;
    menuBar()->addMenu(tr("&File"))->addAction(tr("&Close\tEsc"), this, &QWidget::close);
    AddCommands(*menuBar()->addMenu(tr("&Edit")), m_router,
                {MaterialUndo, MaterialRedo, None, MaterialCut, MaterialCopy, MaterialPaste, MaterialPasteTopLevel, None,
                 MaterialDeleteUnused, None, MaterialExpand, MaterialCollapse, None, MaterialRename});

    QMenu* add = menuBar()->addMenu(tr("&Add"));
    add->setObjectName("addMenu");
    connect(add, &QMenu::aboutToShow, this, [this, add] {
        add->clear();
        if (!m_commands.FillAddMenu(*add))
            add->addAction(GetModel()->HasCurrentPosition() ? tr("nothing to add") : tr("nothing selected"))
                ->setEnabled(false);
    });

    AddCommands(*menuBar()->addMenu(tr("&Material")), m_router,
                {MaterialCreate, MaterialDelete, None, MaterialUsedBy, MaterialAssign});
    menuBar()->addAction(tr("Help!"), this, [this] { m_router.Execute(Help); });

    const QString renderKey = m_router.GetList().KeyText(Raytrace);
    statusBar()->addWidget(new QLabel(renderKey.isEmpty()
                                          ? tr("Materials show in the rendered picture.")
                                          : tr("Materials show in the rendered picture: press %1.").arg(renderKey)));
}

void CDlgTextureEditor::AddToolBar()
{
    using enum CommandId;
    addToolBar(new CDialogToolBar(m_router, {MaterialCut, MaterialCopy, MaterialPaste, MaterialPasteTopLevel, None,
                                             MaterialUndo, MaterialRedo, None, MaterialDelete, MaterialDeleteUnused,
                                             None, MaterialCreate, MaterialUsedBy, MaterialAssign, MaterialClear, None,
                                             MaterialRename}));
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
                {MaterialDelete, None, MaterialCut, MaterialCopy, MaterialPaste, MaterialPasteTopLevel, None,
                 MaterialExpand, MaterialCollapse, None, MaterialRename});
    menu->popup(m_tree->viewport()->mapToGlobal(point));
}

void CDlgTextureEditor::AddPanes()
{
    m_tree->setObjectName("materials");
    m_tree->setContextMenuPolicy(Qt::CustomContextMenu);
    connect(m_tree, &QWidget::customContextMenuRequested, this, &CDlgTextureEditor::ShowContextMenu);

    auto* panes = new QSplitter;
    panes->setChildrenCollapsible(false);
    panes->addWidget(m_tree);
    panes->addWidget(m_pages);
    panes->addWidget(MakeSidePane());
    panes->setSizes({kTreeWidth, kPagesWidth, kSideWidth});

    setCentralWidget(new QWidget);
    (new QVBoxLayout(centralWidget()))->addWidget(panes);
}

QWidget* CDlgTextureEditor::MakeSidePane()
{
    m_text->setObjectName("povText");
    m_target->setObjectName("target");
    m_target->setTextFormat(Qt::PlainText);
    m_target->setWordWrap(true);
    m_target->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);

    auto* closeButton = new QPushButton(tr("Cl&ose"));
    closeButton->setObjectName("close");
    connect(closeButton, &QPushButton::clicked, this, &QWidget::close);

    auto* buttons = new QGridLayout;
    buttons->addWidget(MakeButton("create", tr("Create"), CommandId::MaterialCreate), 0, 0);
    buttons->addWidget(MakeButton("assign", tr("&Assign"), CommandId::MaterialAssign), 0, 1);
    buttons->addWidget(MakeButton("usedBy", tr("&Used by"), CommandId::MaterialUsedBy), 1, 0);
    buttons->addWidget(MakeButton("clear", tr("&Clear"), CommandId::MaterialClear), 1, 1);
    buttons->addWidget(closeButton, 2, 1);

    auto* pane = new QWidget;
    auto* layout = new QVBoxLayout(pane);
    layout->setContentsMargins({});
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
    const QSize room = screen()->availableSize();
    resize((room * kShareOfScreen).expandedTo(kComfortableSize).boundedTo(room));
    if (parentWidget())
        move(parentWidget()->geometry().center() - rect().center());

    RegistryKey key;
    IntRect stored;
    if (!key.Open(RegistryKeyPath(kSettingsKey)) || !key.ReadBinary(kPlacement, &stored, sizeof stored))
        return;
    // The screen on which the window stood may be gone.
    const QRect place(QPoint(stored.left, stored.top), QPoint(stored.right, stored.bottom) - QPoint(1, 1));
    if (place.isValid() && QGuiApplication::screenAt(place.center()))
        setGeometry(place);
}

void CDlgTextureEditor::SaveSettings() const
{
    const QRect place = geometry();
    const IntRect stored{place.x(), place.y(), place.x() + place.width(), place.y() + place.height()};
    RegistryKey key;
    if (key.Create(RegistryKeyPath(kSettingsKey)))
        key.WriteBinary(kPlacement, &stored, sizeof stored);
}

std::vector<CTreeViewer*> CDlgTextureEditor::GetViewers()
{
    return {m_tree, m_text, m_pages, this};
}

void CDlgTextureEditor::AttachViewers()
{
    CTextureModel& model = m_edits.GetDoc().GetModel();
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
    SaveSettings();
    QMainWindow::hideEvent(event);
}

} // namespace zelto
