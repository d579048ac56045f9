/*
 * Owns the object browser that can cover a view pane and carries out its commands, whether they
 * come from the window or from the browser's own menu. `m_own` holds the actions of the browser
 * commands; `Query` and `Execute` route ids to it or to the panes. `Execute` acts on the browser
 * only with the mouse over it, while the menu skips that test by calling `OnCommand` directly.
 * Renaming, selecting and folding start from the browser's hit object, which the menu sets again
 * before it runs a command.
 */
#include "editing/browser/BrowserCommands.h"

#include "controls/Keyboard.h"
#include "controls/commands/CommandList.h"
#include "controls/commands/CommandRouter.h"
#include "editing/EditSession.h"
#include "foundation/log/LifeLog.h"
#include "foundation/settings/GlobalState.h"
#include "model/CZeltoDoc.h"
#include "model/objects/groups/Group.h"
#include "views/BaseView.h"
#include "views/ViewController.h"
#include "views/layout/PaneArrangement.h"

#include <QApplication>
#include <QMenu>

namespace zelto {

namespace {

using enum CommandId;

// The text is only marked for translation here, under the `BrowserCommands` context; `BuildMenu`
// translates it each time a menu is built.
struct LevelChoice {
    CommandId command;
    DetailLevel level;
    const char* text;
};

constexpr LevelChoice kLevels[] = {
    {BrowserOverview, DetailLevel::Overview, QT_TRANSLATE_NOOP("BrowserCommands", "Overview")},
    {BrowserNames, DetailLevel::Names, QT_TRANSLATE_NOOP("BrowserCommands", "Names")},
    {BrowserDetails, DetailLevel::Details, QT_TRANSLATE_NOOP("BrowserCommands", "Details")},
};

// `Execute` takes the distance from `VisibilityAll` as the depth, so these ids have to stay
// consecutive and in order.
bool IsVisibilityLevel(CommandId id)
{
    return id >= VisibilityAll && id <= Visibility9;
}

} // namespace

BrowserCommands::BrowserCommands(EditSession& session, ViewController& panes, EditPrompts& prompts,
                                 CommandRouter& window)
    : m_session(session), m_panes(panes), m_prompts(prompts), m_window(window), m_browser(session, &panes)
{
    m_panes.GetArrangement().SetPaneCover(&m_browser);
    AddViewCommands();
    AddObjectCommands();
    AddFoldCommands();
    QObject::connect(&m_browser, &CObjectBrowser::menuRequested, [this](QPoint point) { ShowMenu(point); });
    // Holding Shift while picking keeps the present tab, even when the setting asks for the
    // switch.
    QObject::connect(&m_browser, &CObjectBrowser::objectPicked, [this] {
        if (m_session.GetState().SwitchToModifyAfterSelect && !IsShiftDown())
            m_window.Execute(ModifyTab);
    });
}

BrowserCommands::~BrowserCommands()
{
    ShutdownLog("deleting Browser.");
    // The arrangement was given a pointer to `m_browser`, which is destroyed right after this
    // body, so it has to be withdrawn here.
    m_panes.GetArrangement().SetPaneCover(nullptr);
}

void BrowserCommands::AddViewCommands()
{
    // The actions may keep a reference to the choice because `kLevels` lives as long as the
    // program.
    for (const LevelChoice& choice : kLevels)
        m_own.Add(choice.command, [this, &choice] { m_browser.SetDetailLevel(choice.level); });
    m_own.Add(BrowserView, [this] { m_panes.GetArrangement().CoverPane(nullptr); });
    m_own.Add(BrowserGotoSelected, [this] { m_browser.Refresh(); });
    m_own.Add(BrowserMaximize, [this] {
        if (BaseView* pane = m_panes.GetArrangement().GetCoveredPane())
            pane->ViewPopupPress(PaneMaximize);
    });
}

void BrowserCommands::AddObjectCommands()
{
    m_own.Add(BrowserRename, [this] { Rename(); });
    m_own.Add(BrowserDeselect, [this] { m_browser.Select(nullptr); });
    m_own.Add(BrowserSelect, [this] {
        if (Object* object = m_browser.GetHitObject())
            m_browser.Select(object);
    });
    m_own.Add(BrowserMaterial, [this] { m_window.Post(AssignMaterial); });
}

void BrowserCommands::AddFoldCommands()
{
    const auto add = [this](CommandId id, bool collapse, bool allBelow) {
        // The arguments are captured by copy, since the action outlives this call. It takes the
        // hit object, or else the selected one, and acts only on a group in the other state. So
        // expanding the children of a group that is itself expanded does nothing, in keeping with
        // the menu, which offers just the fitting pair.
        m_own.Add(id, [=, this] {
            BaseObject* target = m_browser.GetHitObject() ? m_browser.GetHitObject() : m_session.GetSelectedObject();
            if (Group* group = target ? target->AsGroup() : nullptr; group && group->IsCollapsed() != collapse)
                m_browser.SetCollapsed(*group, collapse, allBelow);
        });
    };
    add(BrowserExpand, false, false);
    add(BrowserCollapse, true, false);
    add(BrowserExpandChildren, false, true);
    add(BrowserCollapseChildren, true, true);
    m_own.Add(BrowserExpandAll, [this] { m_browser.SetAllCollapsed(false); });
    m_own.Add(BrowserCollapseAll, [this] { m_browser.SetAllCollapsed(true); });
}

void BrowserCommands::Rename()
{
    // The object may be deleted while the user is being asked, so it is held by a link and tested
    // again afterwards. A cancelled question or an unchanged name makes no edit.
    const ObjectLink object(m_browser.GetHitObject());
    if (!object)
        return;
    const std::optional<std::string> name = m_prompts.AskObjectName(object->GetName());
    if (name && object && *name != object->GetName())
        m_session.Edit(object.Get(), Change::Renamed,
                       [&] { m_session.GetDocument().RenameObject(*object.Get(), *name); });
}

bool BrowserCommands::IsUnderCursor() const
{
    return m_browser.isVisible() && m_browser.isAncestorOf(QApplication::widgetAt(QCursor::pos()));
}

// Maximizing and the visibility levels are asked of the panes, even while `Execute` would apply
// them to the browser.
std::optional<CommandState> BrowserCommands::Query(CommandId id) const
{
    if (id == PaneMaximize || IsVisibilityLevel(id))
        return m_panes.Query(id);
    return id == ToggleBrowser ? CommandState{} : m_own.Query(id);
}

// Away from the browser only `ToggleBrowser` is taken, which the panes get as `PaneBrowser`; other
// ids return false. Over it, the same command uncovers the pane, `PaneMaximize` goes to the
// covered pane, and a visibility level sets the browser's depth: the id three after
// `VisibilityAll` gives depth 3.
bool BrowserCommands::Execute(CommandId id)
{
    if (!IsUnderCursor())
        return id == ToggleBrowser && m_panes.Execute(PaneBrowser);
    if (IsVisibilityLevel(id)) {
        m_browser.SetDepthLimit(id == VisibilityAll ? CZeltoDoc::kShowAllLevel : id - VisibilityAll);
        return true;
    }
    return OnCommand(id == ToggleBrowser ? BrowserView : id == PaneMaximize ? BrowserMaximize : id);
}

bool BrowserCommands::OnCommand(CommandId id)
{
    TraceLog("CObjectBrowser::OnCommand({},0)\n", static_cast<int>(id));
    return m_own.Execute(id);
}

void BrowserCommands::AddObjectItems(CPopupItemList& items, const Object& object) const
{
    items.AddItem(BrowserRename, tr("Rename"));
    if (&object == m_session.GetSelectedObject())
        items.AddItem(BrowserDeselect, tr("Deselect"));
    else
        items.AddItem(BrowserSelect, tr("Select\tShift"));
    if (!object.AsLight() && object.GetType() != ObjectType::Camera)
        items.AddItem(BrowserMaterial, tr("Material"));
    if (const Group* group = object.AsGroup()) {
        items.AddItem(PopupItem::kSeparator, {});
        if (group->IsCollapsed()) {
            items.AddItem(BrowserExpand, tr("Expand"));
            items.AddItem(BrowserExpandChildren, tr("Expand Children"));
        } else {
            items.AddItem(BrowserCollapse, tr("Collapse"));
            items.AddItem(BrowserCollapseChildren, tr("Collapse Children"));
        }
    }
    items.AddItem(PopupItem::kSeparator, {});
}

CPopupItemList BrowserCommands::BuildMenu() const
{
    CPopupItemList items;
    const auto addApart = [&](CommandId id, const QString& text) {
        items.AddItem(PopupItem::kSeparator, {});
        items.AddItem(id, text);
    };
    if (const Object* object = m_browser.GetHitObject())
        AddObjectItems(items, *object);
    items.AddItem(BrowserExpandAll, tr("Expand All"));
    items.AddItem(BrowserCollapseAll, tr("Collapse All"));
    items.AddItem(PopupItem::kSeparator, {});
    for (const LevelChoice& choice : kLevels)
        items.AddItem(choice.command, tr(choice.text), choice.level == m_browser.GetDetailLevel());
    if (m_session.GetSelectedObject())
        addApart(BrowserGotoSelected, tr("Goto Selected"));
    addApart(BrowserView, tr("View\tB"));
    const BaseView* pane = m_panes.GetArrangement().GetCoveredPane();
    addApart(BrowserMaximize, pane && pane->IsMaximized() ? tr("Minimize\tW") : tr("Maximize\tW"));

    for (PopupItem& item : items.GetItems()) {
        // These two items have ids of their own, but the shortcut to show belongs to the command
        // that `Execute` turns into them, so that id is used for the lookup.
        const CommandId keyOf = item.command == BrowserView       ? ToggleBrowser
                                : item.command == BrowserMaximize ? PaneMaximize
                                                                  : item.command;
        item.text = m_window.GetList().DecorateMenuText(keyOf, item.text);
    }
    return items;
}

void BrowserCommands::ShowMenu(QPoint screenPoint)
{
    // `popup` returns at once, so the menu has to live on the heap and delete itself on closing.
    auto* menu = new QMenu(&m_browser);
    menu->setAttribute(Qt::WA_DeleteOnClose);
    const CPopupItemList items = BuildMenu();
    items.AppendToMenu(*menu);
    // The mouse is elsewhere when the item is chosen, so the commands keep the object that the menu was opened on.
    QObject::connect(menu, &QMenu::triggered, &m_browser,
                     [this, object = ObjectLink(m_browser.GetHitObject())](const QAction* action) {
                         m_browser.SetHitObject(object.Get());
                         OnCommand(CommandId(action->data().toInt()));
                     });
    // Centers the menu below the point: one that is 200 wide starts 100 to the left of it.
    menu->popup(screenPoint - QPoint(menu->sizeHint().width() / 2, 0));
}

} // namespace zelto
