#include "TextureEd/EditorCommands.h"

#include "TextureEd/AddMenu.h"
#include "TextureEd/MaterialClipboard.h"
#include "TextureEd/MaterialEdits.h"
#include "TextureEd/dialogs/CDlgTSelectTexture.h"
#include "TextureEd/dialogs/CDlgTextureChangeName.h"
#include "TextureEd/dialogs/CDlgTextureCreate.h"
#include "TextureEd/dialogs/CDlgTextureUsedBy.h"
#include "TextureEd/pages/EntryDialogs.h"
#include "TextureEd/viewers/ItemLooks.h"
#include "controls/Keyboard.h"
#include "editing/EditSession.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/QtText.h"
#include "materials/CTexFabrik.h"
#include "materials/CTextureDoc.h"
#include "materials/library/LibraryFile.h"
#include "materials/nodes/patterns/tdMapEntry.h"

#include <QClipboard>
#include <QDir>
#include <QGuiApplication>
#include <QMenu>

namespace zelto {

namespace {

constexpr double kNewEntryValue = 0.5;

std::function<CommandState()> When(std::function<bool()> holds)
{
    return [holds = std::move(holds)] { return CommandState{.enabled = holds()}; };
}

std::optional<double> AskEntryValue(double value, QWidget& parent)
{
    CDlgMapEntryCreate dialog(value, &parent);
    return dialog.exec() == QDialog::Accepted ? std::optional(dialog.GetPosition()) : std::nullopt;
}

} // namespace

EditorCommands::EditorCommands(MaterialEdits& edits, QWidget& window)
    : m_edits(edits), m_nodes(edits), m_window(window), m_canPaste(HasTextureOnClipboard())
{
    AddHistoryCommands();
    AddTreeCommands();
    AddMaterialCommands();
    connect(QGuiApplication::clipboard(), &QClipboard::dataChanged, this, [this] {
        m_canPaste = HasTextureOnClipboard();
        emit statesChanged();
    });
}

CTextureModel& EditorCommands::GetModel() const
{
    return m_edits.GetDoc().GetModel();
}

void EditorCommands::AddHistoryCommands()
{
    const auto foreman = [this]() -> CForeman& { return m_edits.GetDoc().GetForeman(); };
    Add(
        CommandId::MaterialUndo, [this] { m_edits.Undo(); },
        [foreman] {
            return CommandState{.enabled = foreman().CanUndo(),
                                .text = tr("&Undo %1").arg(ToQString(foreman().GetUndoName())).trimmed()};
        });
    Add(
        CommandId::MaterialRedo, [this] { m_edits.Redo(); },
        [foreman] {
            return CommandState{.enabled = foreman().CanRedo(),
                                .text = tr("&Redo %1").arg(ToQString(foreman().GetRedoName())).trimmed()};
        });
}

void EditorCommands::AddTreeCommands()
{
    const auto hasCurrent = When([this] { return GetModel().HasCurrentPosition(); });
    const auto copy = [this] {
        CopyToClipboard(*GetModel().GetCurrentItem(), ResolveAlongSearchPaths(m_edits.GetSession().GetContext().files));
    };
    Add(CommandId::MaterialCopy, copy, hasCurrent);
    Add(
        CommandId::MaterialDelete, [this] { m_edits.DeleteItem(*GetModel().GetCurrentPosition()); }, hasCurrent);
    Add(
        CommandId::MaterialCut, [this, copy] { copy(), m_edits.DeleteItem(*GetModel().GetCurrentPosition()); },
        hasCurrent);
    Add(
        CommandId::MaterialPaste, [this] { OnPaste(&NodeEdits::PasteBelowSelection); },
        When([this] { return m_canPaste && GetModel().HasCurrentPosition(); }));
    Add(
        CommandId::MaterialPasteTopLevel, [this] { OnPaste(&NodeEdits::PasteAsTopLevel); },
        When([this] { return m_canPaste; }));
    Add(
        CommandId::MaterialExpand, [this] { GetModel().Expand(*GetModel().GetCurrentPosition()); }, hasCurrent);
    Add(
        CommandId::MaterialCollapse, [this] { GetModel().Collapse(*GetModel().GetCurrentPosition()); }, hasCurrent);
    Add(
        CommandId::MaterialRename, [this] { OnProperties(); }, hasCurrent);
}

void EditorCommands::AddMaterialCommands()
{
    Add(CommandId::MaterialCreate, [this] { OnCreate(); });
    Add(CommandId::MaterialSelect, [this] {
        if (const std::optional<std::string> name = PickMaterial(m_window))
            m_edits.SelectMaterial(*name, false);
    });
    Add(CommandId::MaterialDeleteUnused, [this] { m_edits.DeleteUnusedMaterials(); });
    Add(
        CommandId::MaterialAssign, [this] { m_edits.AssignCurrentMaterial(false); },
        When([this] { return m_edits.GetTarget() != nullptr; }));
    Add(
        CommandId::MaterialClear, [this] { m_edits.AssignCurrentMaterial(true); },
        When([this] { return m_edits.GetTarget() && m_edits.IsSceneShown(); }));
    Add(
        CommandId::MaterialUsedBy, [this] { OnUsedBy(); },
        When([this] { return m_edits.IsSceneShown() && m_edits.GetCurrentMaterialItem(); }));
}

bool EditorCommands::FillAddMenu(QMenu& menu)
{
    CommitTyping();
    const std::optional<CTreePosition> current = GetModel().GetCurrentPosition();
    if (!current)
        return false;
    const std::vector<AddMenuEntry> entries =
        BuildAddMenu(GetItemNode(GetModel().GetItemAt(*current)), GetParentKind(GetModel(), *current));
    for (const AddMenuEntry& entry : entries) {
        QAction* action = menu.addAction(GetItemIcon(*CTexFabrik::CreateItem(entry.kind)), entry.text);
        action->setData(int(entry.kind));
        action->setEnabled(entry.enabled);
        connect(action, &QAction::triggered, this, [this, kind = entry.kind] { OnAddCommand(kind); });
    }
    return !entries.empty();
}

void EditorCommands::OnAddCommand(NodeKind kind)
{
    const bool select = !(QGuiApplication::keyboardModifiers() & Qt::ControlModifier);
    if (kind != NodeKind::MapEntry)
        m_nodes.AppendNewItem(CTexFabrik::CreateItem(kind), select);
    else if (const std::optional<double> value = AskEntryValue(kNewEntryValue, m_window))
        m_nodes.AppendNewItem(CTexFabrik::CreateMapEntry(*value), select);
}

void EditorCommands::OnPaste(void (NodeEdits::*paste)(TreeItemPtr) const)
{
    if (const TreeItemPtr item = PasteFromClipboard(); item && CTextureModel::AcceptsKind(GetItemNode(*item)))
        std::invoke(paste, m_nodes, item);
}

void EditorCommands::OnProperties()
{
    const CTreeItem& item = *GetModel().GetCurrentItem();
    if (const auto* entry = dynamic_cast<const tdMapEntry*>(&item.GetData())) {
        if (const std::optional<double> value = AskEntryValue(entry->values.value, m_window))
            m_nodes.MoveMapEntry(*value);
        return;
    }
    CDlgTextureChangeName dialog(GetModel(), item, m_edits.GetSession().GetDocument(), &m_window);
    if (dialog.exec() == QDialog::Accepted)
        m_nodes.ChangeProperties(dialog.GetName(), dialog.IsMesh2());
}

void EditorCommands::OnCreate()
{
    const EditSession& session = m_edits.GetSession();
    const QString templates = QDir(ToQString(session.GetState().TextureLibraryPath)).filePath(kTemplateLibrary);
    CDlgTextureCreate dialog(GetModel(), session.GetDocument(), templates.toStdString(), &m_window);
    if (dialog.exec() == QDialog::Accepted)
        m_edits.CreateMaterial(dialog.MakeMaterial(), dialog.ReadThumbnail());
}

std::optional<std::string> EditorCommands::PickMaterial(QWidget& parent) const
{
    CDlgTSelectTexture dialog(m_edits.GetDoc(), CDlgTSelectTexture::Mode::Select, m_edits.GetCurrentMaterial(),
                              m_edits.GetUser(), &parent);
    return dialog.Pick();
}

void EditorCommands::OnUsedBy()
{
    CDlgTextureUsedBy dialog(m_edits.GetSession(), m_edits.GetCurrentMaterial(),
                             std::bind_front(&EditorCommands::PickMaterial, this), &m_window);
    if (dialog.exec() == QDialog::Accepted)
        m_window.close();
}

} // namespace zelto
