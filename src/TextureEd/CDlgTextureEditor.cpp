#include "TextureEd/CDlgTextureEditor.h"

#include "TextureEd/CDlgTextureCreate.h"
#include "TextureEd/CItemViewer.h"
#include "TextureEd/CTreeCtrlViewer.h"
#include "TextureEd/MaterialEdits.h"
#include "controls/Icons.h"
#include "controls/commands/CommandList.h"
#include "controls/commands/KeyFilter.h"
#include "editing/EditSession.h"
#include "foundation/IntRect.h"
#include "foundation/QtText.h"
#include "foundation/settings/RegistryKey.h"
#include "materials/CTextureDoc.h"
#include "model/Object.h"

#include <QBoxLayout>
#include <QGuiApplication>
#include <QKeyEvent>
#include <QLabel>
#include <QMenuBar>
#include <QPushButton>
#include <QSplitter>
#include <QStatusBar>
#include <QToolBar>
#include <QToolButton>

namespace zelto {

namespace {

constexpr const char* kSettingsKey = "TextureEditor";
constexpr const char* kPlacement = "Placement";
constexpr int kTreeWidth = 200;
constexpr int kPagesWidth = 360;
constexpr int kFirstHeight = 720;
constexpr QPoint kFirstOffset(0, 56);

} // namespace

CDlgTextureEditor::CDlgTextureEditor(MaterialEdits& edits, CommandRouter& mainCommands, QWidget* parent)
    : QMainWindow(parent), m_edits(edits), m_router(mainCommands.GetList()), m_tree(new CTreeCtrlViewer),
      m_pages(new CItemViewer([&edits](std::unique_ptr<CTask> task) { edits.AddTask(std::move(task)); },
                              edits.GetSession().GetContext())),
      m_target(new QLabel)
{
    setWindowFlags(Qt::Dialog);
    setWindowTitle(tr("Materials Editor"));
    setWindowIcon(Icon("material"));
    setContextMenuPolicy(Qt::NoContextMenu);
    AddCommands();
    BorrowCommands(mainCommands);
    AddBars();
    AddPanes();
    RestorePlacement();

    const EditSession* session = &edits.GetSession();
    m_updateSoon.setSingleShot(true);
    connect(&m_updateSoon, &QTimer::timeout, this, &CDlgTextureEditor::UpdateButtons);
    connect(&edits, &MaterialEdits::historyChanged, this, &CDlgTextureEditor::UpdateButtons);
    connect(session, &EditSession::selectionChanged, this, &CDlgTextureEditor::UpdateButtons);
    connect(session, &EditSession::objectChanged, &m_updateSoon, qOverload<>(&QTimer::start));
    connect(session, &EditSession::sceneClosing, this, &CDlgTextureEditor::DetachViewers);
    connect(session, &EditSession::sceneReplaced, this, &CDlgTextureEditor::AttachViewers);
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

void CDlgTextureEditor::AddCommands()
{
    const auto foreman = [this]() -> CForeman& { return m_edits.GetDoc().GetForeman(); };
    m_commands.Add(
        CommandId::MaterialUndo, [this] { m_edits.Undo(); },
        [foreman] {
            return CommandState{.enabled = foreman().CanUndo(),
                                .text = tr("&Undo %1").arg(ToQString(foreman().GetUndoName())).trimmed()};
        });
    m_commands.Add(
        CommandId::MaterialRedo, [this] { m_edits.Redo(); },
        [foreman] {
            return CommandState{.enabled = foreman().CanRedo(),
                                .text = tr("&Redo %1").arg(ToQString(foreman().GetRedoName())).trimmed()};
        });

    m_commands.Add(CommandId::MaterialCreate, [this] { OnCreate(); });
    m_commands.Add(
        CommandId::MaterialDelete, [this] { m_edits.DeleteMaterial(m_edits.GetCurrentMaterial()); },
        [this] {
            const CTreeItem* item = m_edits.GetDoc().GetModel().GetCurrentItem();
            return CommandState{.enabled = item && item->GetKind() == NodeKind::Material};
        });

    m_commands.Add(
        CommandId::MaterialAssign, [this] { m_edits.AssignMaterial(m_edits.GetCurrentMaterial()); },
        [this] { return CommandState{.enabled = m_edits.GetTarget() && !m_edits.GetCurrentMaterial().empty()}; });
    m_commands.Add(
        CommandId::MaterialClear, [this] { m_edits.AssignMaterial({}); },
        [this] { return CommandState{.enabled = m_edits.GetTarget() && m_edits.GetTarget()->GetTextureLink()}; });

    m_router.AddTarget(m_commands);
    new KeyFilter(*this, m_router);
}

void CDlgTextureEditor::BorrowCommands(CommandRouter& mainCommands)
{
    // Only these: Del or Ctrl+Z with nothing to do here must not hit the scene.
    using enum CommandId;
    for (const CommandId command : {FileSave, FileSaveAs, Export, Raytrace, StopRendering}) {
        m_commands.Add(
            command, [&mainCommands, command] { mainCommands.Post(command); },
            [&mainCommands, command] { return mainCommands.Query(command).value_or(CommandState{.enabled = false}); });
    }
}

void CDlgTextureEditor::AddBars()
{
    using enum CommandId;
    const auto add = [this](QWidget* bar, std::initializer_list<CommandId> commands) {
        for (const CommandId command : commands)
            bar->addAction(m_router.GetAction(command));
    };

    menuBar()->addMenu(tr("&File"))->addAction(tr("&Close\tEsc"), this, &QWidget::close);
    add(menuBar()->addMenu(tr("&Edit")), {MaterialUndo, MaterialRedo});
    QMenu* material = menuBar()->addMenu(tr("&Material"));
    add(material, {MaterialCreate, MaterialDelete});
    material->addSeparator();
    add(material, {MaterialAssign, MaterialClear});

    QToolBar* tools = addToolBar(tr("Materials"));
    tools->setMovable(false);
    add(tools, {MaterialUndo, MaterialRedo});
    tools->addSeparator();
    add(tools, {MaterialCreate, MaterialDelete});
    for (const CommandId command : {MaterialCreate, MaterialDelete})
        static_cast<QToolButton*>(tools->widgetForAction(m_router.GetAction(command)))
            ->setToolButtonStyle(Qt::ToolButtonTextBesideIcon);

    const QString renderKey = m_router.GetList().KeyText(Raytrace);
    statusBar()->addWidget(new QLabel(renderKey.isEmpty()
                                          ? tr("Materials show in the rendered picture.")
                                          : tr("Materials show in the rendered picture: press %1.").arg(renderKey)));
}

void CDlgTextureEditor::AddPanes()
{
    m_tree->setObjectName("materials");
    m_target->setObjectName("target");
    m_target->setTextFormat(Qt::PlainText);
    m_target->setWordWrap(true);
    m_target->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);

    auto* panes = new QSplitter;
    panes->setChildrenCollapsible(false);
    panes->addWidget(m_tree);
    panes->addWidget(m_pages);
    panes->setSizes({kTreeWidth, kPagesWidth});

    auto* closeButton = new QPushButton(tr("Cl&ose"));
    closeButton->setObjectName("close");
    connect(closeButton, &QPushButton::clicked, this, &QWidget::close);

    auto* foot = new QHBoxLayout;
    foot->addWidget(m_target, 1);
    foot->addWidget(MakeButton("assign", tr("&Assign"), CommandId::MaterialAssign));
    foot->addWidget(MakeButton("clear", tr("&Clear"), CommandId::MaterialClear));
    foot->addWidget(closeButton);

    setCentralWidget(new QWidget);
    auto* layout = new QVBoxLayout(centralWidget());
    layout->addWidget(panes, 1);
    layout->addLayout(foot);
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
    resize(kTreeWidth + kPagesWidth, kFirstHeight);
    // At first it leaves the camera's pane free, where the materials show.
    if (parentWidget())
        move(parentWidget()->mapToGlobal(kFirstOffset));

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

void CDlgTextureEditor::AttachViewers()
{
    CTextureModel& model = m_edits.GetDoc().GetModel();
    model.AddViewer(*m_tree);
    model.AddViewer(*m_pages);
    model.AddViewer(*this);
    model.Refresh();
}

void CDlgTextureEditor::DetachViewers()
{
    for (CTreeViewer* viewer : std::initializer_list<CTreeViewer*>{m_tree, m_pages, this}) {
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
    if (!m_edits.GetDoc().HasMaterial(material))
        return tr("%1 uses %2, which is missing.").arg(name, ToQString(material));
    return tr("%1 uses %2.").arg(name, ToQString(material));
}

void CDlgTextureEditor::OnCreate()
{
    CDlgTextureCreate dialog(m_edits.GetDoc().GetModel(), m_edits.GetSession().GetDocument(), this);
    if (dialog.exec() == QDialog::Accepted)
        m_edits.CreateMaterial(dialog.GetName());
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
