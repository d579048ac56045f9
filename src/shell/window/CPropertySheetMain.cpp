/*
 * Keeps three fixed tabs and an Edit tab that comes and goes with the selection. A change of
 * selection or of the current tab leads to `UpdateEditTab`, which looks for the first row that
 * takes the object, adds or removes the tab and calls `ShowEditPage` to switch the mode of the
 * panes. In the other direction, `OnModeChanged` leaves the Edit tab when another mode has
 * displaced that of the page. `m_editPage` and `m_edited` hold the state that these methods share.
 */
#include "shell/window/CPropertySheetMain.h"

#include "controls/Keyboard.h"
#include "dialogs/panel/CPropertyPageMainCreate.h"
#include "dialogs/panel/CPropertyPageMainModify.h"
#include "dialogs/panel/CPropertyPageMainSelect.h"
#include "editing/CMainViewController.h"
#include "editing/EditSession.h"
#include "model/BaseObject.h"

#include <QScopedValueRollback>
#include <QStackedWidget>
#include <QTabBar>

namespace zelto {

CPropertySheetMain::CPropertySheetMain(CMainViewController& panes, CommandTarget& commands, QWidget* parent)
    : QTabWidget(parent), m_panes(panes), m_context{panes.GetSession(), commands}, m_editTab(new QStackedWidget(this))
{
    EditSession& editor = panes.GetSession();
    setObjectName("toolPanel");
    setDocumentMode(true);
    tabBar()->setExpanding(true);
    tabBar()->setFocusPolicy(Qt::NoFocus);

    AddPanelTab(new CPropertyPageMainCreate(editor.GetKinds(), commands), tr("Create"), CommandId::CreateTab);
    m_modifyTab = new CPropertyPageMainModify(editor, commands);
    AddPanelTab(m_modifyTab, tr("Modify"), CommandId::ModifyTab);
    AddPanelTab(new CPropertyPageMainSelect(editor, commands), tr("Select"), CommandId::SelectTab);
    // The first tab added became current, so this switches to Modify. The signals are not
    // connected yet, and `UpdateEditTab` runs once at the end, when the rows are filled.
    Execute(CommandId::ModifyTab);
    // The tab bar takes no focus, so a click on it would not by itself take the focus from a field
    // that is being typed in.
    connect(this, &QTabWidget::tabBarClicked, this, CommitTyping);

    m_editTab->hide();
    for (EditPageKind& kind : GetEditPages())
        m_editRows.push_back({std::move(kind)});
    connect(this, &QTabWidget::currentChanged, this, &CPropertySheetMain::UpdateEditTab);
    connect(&editor, &EditSession::selectionChanged, this, &CPropertySheetMain::UpdateEditTab);
    connect(&panes, &ViewController::modeChanged, this, &CPropertySheetMain::OnModeChanged);
    UpdateEditTab();
}

CPropertySheetMain::~CPropertySheetMain()
{
    // The signals are cut first, so that neither the switch of mode below nor the removal of the
    // tabs later calls back into a panel that is being destroyed.
    disconnect(this, &QTabWidget::currentChanged, this, nullptr);
    m_panes.disconnect(this);
    ShowEditPage(nullptr);
}

void CPropertySheetMain::AddEditPage(EditPageKind kind)
{
    // The first row that takes an object wins, so a kind added here goes before all those present,
    // including ones added earlier by this method.
    m_editRows.insert(m_editRows.begin(), {std::move(kind)});
    UpdateEditTab();
}

void CPropertySheetMain::UpdateEditTab()
{
    // Adding, removing and switching tabs below emits `currentChanged`, which leads back here; the
    // outer call finishes the work alone.
    if (m_updating)
        return;
    const QScopedValueRollback updating(m_updating, true);
    m_edited = m_context.session.GetSelectedObject();
    const auto row =
        std::ranges::find_if(m_editRows, [&](const EditRow& each) { return m_edited && each.kind.takes(*m_edited); });

    if (row == m_editRows.end()) {
        ShowEditPage(nullptr);
        // Goes to Modify before the removal, as Qt would otherwise pick the next current tab
        // itself. `removeTab` does not delete the stack, so its pages remain for later, and it
        // ignores the -1 of a tab that is absent.
        if (currentWidget() == m_editTab)
            setCurrentIndex(IndexOfCommand(CommandId::ModifyTab));
        removeTab(indexOf(m_editTab));
        return;
    }
    if (indexOf(m_editTab) < 0)
        AddPanelTab(m_editTab, tr("Edit"), CommandId::EditTab);
    // Editing goes on with an object of the same kind only: Undo must not lead into a mode that refuses the next one.
    if (m_editPage && m_editPage != row->page)
        setCurrentIndex(IndexOfCommand(CommandId::ModifyTab));
    const bool shown = currentWidget() == m_editTab;
    // A page is made when it is first shown and then kept in its row, so later objects of that
    // kind get the same page.
    if (shown && !row->page)
        m_editTab->addWidget(row->page = row->kind.make(m_context));
    ShowEditPage(shown ? row->page : nullptr);
}

void CPropertySheetMain::ShowEditPage(EditPage* page)
{
    // Set before the panes switch, so that a `modeChanged` sent while a page closes finds no page
    // left to count as displaced.
    const EditPage* before = std::exchange(m_editPage, page);
    if (page) {
        m_editTab->setCurrentWidget(page);
        m_panes.SetSubController(page->GetMode());
    } else if (before && before->GetMode().GetController()) {
        m_panes.SetSubController(m_panes.GetDefaultSubController());
    }
}

void CPropertySheetMain::OnModeChanged()
{
    // Of a new selection the panes hear first; `UpdateEditTab` follows.
    const bool displaced = m_editPage && !m_editPage->GetMode().GetController();
    // With the same object still selected, the user has entered another mode. Going to Modify runs
    // `UpdateEditTab`, which closes the page and leaves that mode in place.
    if (displaced && m_edited == m_context.session.GetSelectedObject())
        setCurrentIndex(IndexOfCommand(CommandId::ModifyTab));
}

std::optional<CommandState> CPropertySheetMain::Query(CommandId id) const
{
    // The Edit command is known even without its tab and is then shown as disabled; other ids
    // without a tab are left to other targets.
    const bool present = IndexOfCommand(id) >= 0;
    if (!present && id != CommandId::EditTab)
        return std::nullopt;
    return CommandState{.enabled = present};
}

bool CPropertySheetMain::Execute(CommandId id)
{
    const int index = IndexOfCommand(id);
    if (index < 0 || index == currentIndex())
        return false;
    CommitTyping();
    setCurrentIndex(index);
    return true;
}

int CPropertySheetMain::IndexOfCommand(CommandId id) const
{
    for (int index = 0; index < count(); ++index) {
        if (tabBar()->tabData(index).toInt() == static_cast<int>(id))
            return index;
    }
    return -1;
}

void CPropertySheetMain::AddPanelTab(QWidget* page, const QString& title, CommandId command)
{
    tabBar()->setTabData(addTab(page, title), static_cast<int>(command));
}

} // namespace zelto
