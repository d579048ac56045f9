#include "journey/walk/WidgetMoves.h"

#include "controls/form/Form.h"
#include "controls/number/CFloatEdit.h"
#include "controls/number/CNumericEdit.h"
#include "controls/widgets/ElidedLabel.h"
#include "journey/walk/Hands.h"
#include "support/Dice.h"

#include <QAbstractItemView>
#include <QComboBox>
#include <QDialogButtonBox>
#include <QHeaderView>
#include <QListView>
#include <QMenuBar>
#include <QOpenGLWidget>
#include <QPlainTextEdit>
#include <QScrollArea>
#include <QScrollBar>
#include <QStatusBar>
#include <QTabBar>
#include <QToolBar>
#include <QToolButton>
#include <QTreeView>

#include <typeinfo>

namespace zelto::test {
namespace {

/// Fields whose large values are sound but cost minutes, with the most that a walk types there.
constexpr std::pair<const char*, int> kCostlyFields[] = {
    {"copies", 4},      {"level", 2},  {"editLevel", 2}, {"renderLevel", 2},
    {"resolution", 12}, {"width", 64}, {"height", 64},
};

constexpr Qt::Key kKeys[] = {Qt::Key_Escape, Qt::Key_Return, Qt::Key_Tab,    Qt::Key_Space,    Qt::Key_Delete,
                             Qt::Key_Insert, Qt::Key_Up,     Qt::Key_Down,   Qt::Key_Left,     Qt::Key_Right,
                             Qt::Key_Home,   Qt::Key_End,    Qt::Key_PageUp, Qt::Key_PageDown, Qt::Key_F2};
constexpr Qt::Key kKeysWithControl[] = {Qt::Key_Z, Qt::Key_Y, Qt::Key_X, Qt::Key_C, Qt::Key_V, Qt::Key_A};

template <class... Kinds>
bool IsOneOf(const QWidget& widget)
{
    return (dynamic_cast<const Kinds*>(&widget) || ...);
}

bool EndsDialog(QWidget& widget)
{
    using enum QDialogButtonBox::ButtonRole;
    const auto* box = qobject_cast<QDialogButtonBox*>(widget.parentWidget());
    auto* button = qobject_cast<QAbstractButton*>(&widget);
    return box && button && widget.window()->isModal() &&
           (box->buttonRole(button) == AcceptRole || box->buttonRole(button) == RejectRole);
}

/// A widget of the program's own that has no others inside: it may answer the mouse in any way.
bool IsOwnCanvas(const QWidget& widget)
{
    return std::string_view(typeid(widget).name()).find("zelto") != std::string_view::npos &&
           !widget.findChild<QWidget*>();
}

void CollectControls(const QWidget& parent, std::vector<QWidget*>& controls)
{
    for (QWidget* child : parent.findChildren<QWidget*>(Qt::FindDirectChildrenOnly)) {
        if (child->isWindow() || !child->isVisible() || !child->isEnabled() || EndsDialog(*child) ||
            IsOneOf<QToolBar, QMenuBar, QStatusBar, QScrollBar, QOpenGLWidget, ElidedLabel>(*child))
            continue;
        const bool isScrolledCanvas = IsOneOf<QAbstractScrollArea>(*child) && !IsOneOf<QScrollArea>(*child);
        if (isScrolledCanvas || IsOwnCanvas(*child) ||
            IsOneOf<QAbstractButton, QAbstractSpinBox, QLineEdit, QComboBox, QTabBar, QAbstractSlider>(*child))
            controls.push_back(child);
        else
            CollectControls(*child, controls);
    }
}

bool LeadsToPages(const QWidget* control)
{
    return IsOneOf<QTreeView, QListView, QTabBar>(*control);
}

bool IsOnForm(const QWidget* control)
{
    return !control->isWindow() && (IsOneOf<Form>(*control) || IsOnForm(control->parentWidget()));
}

void CollectActions(const QWidget& holder, std::vector<QAction*>& actions)
{
    for (QAction* action : holder.actions()) {
        if (!action->isVisible() || !action->isEnabled() || action->isSeparator() ||
            action->objectName() == "ID_FILE_EXIT")
            continue;
        if (QMenu* menu = action->menu()) {
            emit menu->aboutToShow();
            CollectActions(*menu, actions);
        } else {
            actions.push_back(action);
        }
    }
}

/// 0 for a field that takes anything.
int CostLimitOf(const QWidget* field)
{
    for (; field && !field->isWindow(); field = field->parentWidget()) {
        for (const auto& [key, limit] : kCostlyFields) {
            if (field->objectName() == key)
                return limit;
        }
    }
    return 0;
}

QString PowerOfTen(int exponent)
{
    return exponent < 0 ? "0." + QString(-exponent - 1, '0') + '1' : '1' + QString(exponent, '0');
}

/// Those that the view shows without scrolling to the side, open branches included.
void CollectRows(const QAbstractItemView& view, const QModelIndex& parent, std::vector<QModelIndex>& rows)
{
    const QAbstractItemModel& model = *view.model();
    for (int row = 0; row < model.rowCount(parent); ++row) {
        const QModelIndex index = model.index(row, 0, parent);
        if (view.visualRect(index).isEmpty())
            continue;
        rows.push_back(index);
        if (IsOneOf<QTreeView>(view))
            CollectRows(view, index, rows);
    }
}

} // namespace

std::vector<QWidget*> WidgetMoves::FindControls(const QWidget& root)
{
    std::vector<QWidget*> controls;
    CollectControls(root, controls);
    return controls;
}

void WidgetMoves::LimitCosts(const QWidget& dialog)
{
    for (CNumericEdit* field : dialog.findChildren<CNumericEdit*>()) {
        if (const int limit = CostLimitOf(field); limit && field->GetValue() > limit)
            field->EnterValue(limit);
    }
}

bool WidgetMoves::WorkControlIn(const QWidget& root)
{
    std::vector<QWidget*> controls = FindControls(root);
    if (controls.empty())
        return false;
    const auto prefer = [&](bool (*isPreferred)(const QWidget*)) {
        if (std::ranges::any_of(controls, isPreferred))
            std::erase_if(controls, std::not_fn(isPreferred));
    };
    if (m_dice.OneIn(5))
        prefer(LeadsToPages);
    else if (!m_dice.OneIn(4))
        prefer(IsOnForm);
    Work(*m_dice.Pick(controls));
    return true;
}

void WidgetMoves::Work(QWidget& control)
{
    Narrate("  " + Describe(control));
    auto* area = qobject_cast<QAbstractScrollArea*>(&control);
    if (auto* button = qobject_cast<QAbstractButton*>(&control))
        Push(*button);
    else if (IsOneOf<QAbstractSpinBox, CFloatEdit>(control) && (CostLimitOf(&control) || !m_dice.OneIn(6)))
        TypeNumber(control);
    else if (IsOneOf<QLineEdit, QPlainTextEdit>(control))
        TypeText(control);
    else if (auto* box = qobject_cast<QComboBox*>(&control))
        Choose(*box);
    else if (auto* tabs = qobject_cast<QTabBar*>(&control))
        Hands(*tabs).Click(tabs->tabRect(m_dice.Below(tabs->count())).center());
    else if (auto* view = qobject_cast<QAbstractItemView*>(&control); view && view->model())
        WorkRows(*view);
    else if (!CostLimitOf(&control))
        Scribble(area ? *area->viewport() : control);
}

void WidgetMoves::Push(QAbstractButton& button)
{
    // The box of a check or radio button is at its left, the arrow of a menu at the right.
    const bool forMenu = qobject_cast<QToolButton*>(&button) && m_dice.OneIn(3);
    const QPoint point(forMenu ? button.width() - 4 : std::min(8, button.width() / 2), button.height() / 2);
    Hands(button).Click(point,
                        m_dice.OneIn(8) ? m_dice.Pick({Qt::ShiftModifier, Qt::ControlModifier}) : Qt::NoModifier);
}

void WidgetMoves::TypeNumber(QWidget& field)
{
    QString text;
    if (const int limit = CostLimitOf(&field))
        text = QString::number(m_dice.Between(-1, limit));
    else if (m_dice.OneIn(6)) // written out: the fields take no exponent
        text = (m_dice.OneIn(3) ? "-" : "") + PowerOfTen(m_dice.Pick({30, 30, 30, 308, 150, 10, 5, -5, -30}));
    else
        text =
            m_dice.Pick({"0", "0", "-1", "-1", "1", "2", "3", "7", "0.5", "0.1", "-2.5", "45", "90", "180", "", "-"});
    const QPointer<QWidget> alive(&field);
    field.setFocus();
    if (alive)
        Hands(field).Type(text);
    if (alive)
        EndTyping(field);
}

void WidgetMoves::TypeText(QWidget& field)
{
    const QString text = m_dice.Pick<QString>({"",
                                               " ",
                                               "a",
                                               "A",
                                               "b",
                                               "Wood",
                                               "Cube001",
                                               "Camera001",
                                               "Material1",
                                               "0",
                                               "-1",
                                               "1e30",
                                               "sphere",
                                               "two words",
                                               "a/b",
                                               "..",
                                               "\"{%s}\\",
                                               "*/ //",
                                               QString::fromUtf8("Grün 木"),
                                               QString(300, 'x')});
    const QPointer<QWidget> alive(&field);
    field.setFocus();
    if (alive)
        Hands(field).Type(text);
    if (alive)
        EndTyping(field);
}

/// Now and then the typing is left as it is, for whatever comes next to deal with.
void WidgetMoves::EndTyping(QWidget& field)
{
    const bool returnConfirms = field.window()->isModal();
    if (m_dice.OneIn(8))
        return;
    if (m_dice.OneIn(returnConfirms ? 12 : 2))
        Hands(field).Press(Qt::Key_Return);
    else
        field.clearFocus();
}

void WidgetMoves::Choose(QComboBox& box)
{
    if (box.isEditable() && m_dice.OneIn(2))
        return TypeText(box);
    if (box.count() == 0)
        return;
    const int row = m_dice.Below(box.count());
    if (!box.model()->index(row, 0).flags().testFlag(Qt::ItemIsEnabled))
        return;
    const QString text = box.itemText(row);
    Narrate("    choose " + text);
    const QPointer<QComboBox> alive(&box);
    box.setCurrentIndex(row);
    if (alive)
        emit box.activated(row);
    if (alive)
        emit box.textActivated(text);
}

void WidgetMoves::WorkRows(QAbstractItemView& view)
{
    if (auto* editor = view.viewport()->findChild<QLineEdit*>(); editor && editor->isVisible())
        return TypeText(*editor);
    if (auto* tree = qobject_cast<QTreeView*>(&view); tree && m_dice.OneIn(4))
        tree->expandAll();
    std::vector<QModelIndex> rows;
    CollectRows(view, view.rootIndex(), rows);
    const Hands hands(*view.viewport());
    if (rows.empty() || m_dice.OneIn(12))
        return hands.Click(m_dice.PointIn(view.viewport()->rect()));

    QModelIndex row = m_dice.Pick(rows);
    if (m_dice.OneIn(2))
        row = row.siblingAtColumn(m_dice.Below(view.model()->columnCount(row.parent())));
    Narrate("    row " + row.data().toString().left(40));
    view.scrollTo(row);
    const QPoint point = m_dice.PointIn(view.visualRect(row) & view.viewport()->rect());
    const Hands keys(view);
    switch (m_dice.Below(10)) {
    case 0: return hands.Stroke({.from = point, .twice = true});
    case 1: return hands.OpenContextMenu(point);
    case 2: return hands.Click(point, m_dice.Pick({Qt::ShiftModifier, Qt::ControlModifier}));
    case 3: hands.Click(point); return keys.Press(m_dice.Pick(kKeys));
    default: return hands.Click(point);
    }
}

void WidgetMoves::Scribble(QWidget& widget)
{
    const Hands hands(widget);
    const QPoint point = m_dice.PointIn(widget.rect());
    switch (m_dice.Below(8)) {
    case 0: return hands.Stroke({.from = point, .twice = true});
    case 1: return hands.OpenContextMenu(point);
    case 2: return hands.Wheel(point, m_dice.Between(-3, 3));
    case 3:
    case 4:
    case 5: return hands.Stroke({.from = point, .to = m_dice.PointNear(point, 120)});
    default: return hands.Click(point);
    }
}

void WidgetMoves::PressKeyIn(QWidget& window)
{
    QWidget& focus = window.focusWidget() ? *window.focusWidget() : window;
    Narrate("  " + Describe(focus));
    if (CostLimitOf(&focus))
        return;
    if (m_dice.OneIn(4))
        Hands(focus).Press(m_dice.Pick(kKeysWithControl), Qt::ControlModifier);
    else if (m_dice.OneIn(3))
        Hands(focus).Press(static_cast<Qt::Key>(m_dice.Between(Qt::Key_A, Qt::Key_Z)));
    else
        Hands(focus).Press(m_dice.Pick(kKeys));
}

bool WidgetMoves::TriggerActionOf(QWidget& window)
{
    std::vector<QAction*> actions;
    for (const QWidget* bar : window.findChildren<QWidget*>(Qt::FindDirectChildrenOnly)) {
        if (IsOneOf<QMenuBar, QToolBar>(*bar) && bar->isVisible())
            CollectActions(*bar, actions);
    }
    if (QMenu* add = window.findChild<QMenu*>("addMenu");
        add && &window == add->parentWidget()->window() && m_dice.OneIn(2)) {
        actions.clear(); // the materials editor grows by it
        emit add->aboutToShow();
        CollectActions(*add, actions);
    }
    if (actions.empty())
        return false;
    QAction* action = m_dice.Pick(actions);
    Narrate("  action " + action->text());
    action->trigger();
    return true;
}

bool WidgetMoves::ChooseFrom(QMenu& menu)
{
    std::vector<QAction*> entries;
    std::ranges::copy_if(menu.actions(), std::back_inserter(entries), [](const QAction* action) {
        return action->isVisible() && action->isEnabled() && !action->isSeparator() &&
               action->objectName() != "ID_FILE_EXIT";
    });
    if (entries.empty())
        return false;
    QAction* entry = m_dice.Pick(entries);
    Narrate("  entry " + entry->text());
    const bool opensMenu = entry->menu();
    menu.setActiveAction(entry);
    if (!opensMenu)
        Hands(menu).Press(Qt::Key_Return);
    return true;
}

} // namespace zelto::test
