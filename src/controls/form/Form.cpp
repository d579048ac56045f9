/*
 * Builds a grid of captions and editors and keeps each bound editor in step with a value stored
 * elsewhere. Adding such a row creates the editor, registers a loader that copies the value into
 * it, connects its edit signal to a write, and places it in the grid or in the Line being filled.
 * An edit goes through Commit, which writes by way of the target if there is one and then calls
 * Reload, where the loaders and the enabling and showing rules read the state back. Section, Group
 * and Line find the widgets their conditions cover in the shared list m_placed.
 */
#include "controls/form/Form.h"

#include "controls/Keyboard.h"
#include "controls/color/CColDispButton.h"
#include "controls/form/CFrameControlGroup.h"
#include "controls/form/EditTarget.h"
#include "controls/form/PathEdit.h"
#include "controls/number/CFloatEdit.h"
#include "controls/number/CNumericEdit.h"
#include "controls/number/CNumericSliderEdit.h"
#include "controls/widgets/AccentButton.h"
#include "controls/widgets/ElidedLabel.h"
#include "controls/widgets/Hairline.h"
#include "controls/widgets/TextLinesEdit.h"
#include "foundation/settings/GlobalState.h"
#include "foundation/text/QtText.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QPushButton>
#include <QStyle>

#include <cmath>
#include <limits>
#include <map>

namespace zelto {

namespace {

constexpr int kSpacing = 4;
constexpr int kCaptionSpacing = 8;
constexpr int kSpaceAboveHeading = 6;
constexpr int kButtonPadding = 8;

Range WholeNumbers(int minimum, int maximum)
{
    return {static_cast<double>(minimum), static_cast<double>(maximum), 0};
}

// Clamps before the cast, because converting a double outside the range of int is undefined: 3e9
// is stored as 2147483647. Within the range the cast cuts off the fraction, so 2.7 becomes 2.
Binding<double> AsDouble(const Binding<int>& value)
{
    using Limits = std::numeric_limits<int>;
    return {value.get, [set = value.set](double number) {
                set(static_cast<int>(std::clamp<double>(number, Limits::min(), Limits::max())));
            }};
}

int WidthOfText(const QPushButton& button)
{
    return button.fontMetrics().size(Qt::TextShowMnemonic, button.text()).width();
}

/// What a screen reader calls an editor that has no name yet. Of a label it would no longer read the text.
void NameForReaders(QWidget* editor, const QString& caption)
{
    editor = editor->focusProxy() ? editor->focusProxy() : editor;
    if (editor->accessibleName().isEmpty() && !qobject_cast<QLabel*>(editor))
        editor->setAccessibleName(QString(caption).remove(u'&'));
}

QWidget* MakeHeading(const QString& title, bool first)
{
    auto* heading = new QWidget;
    auto* label = new QLabel(title.trimmed());
    QFont bold;
    bold.setBold(true);
    label->setFont(bold);

    auto* layout = new QHBoxLayout(heading);
    layout->setContentsMargins(0, first ? 0 : kSpaceAboveHeading, 0, 0);
    layout->addWidget(label);
    layout->addWidget(new Hairline, 1);
    return heading;
}

} // namespace

Form::Form(QWidget* parent) : QWidget(parent), m_rows(new QGridLayout(this))
{
    m_rows->setContentsMargins({});
    m_rows->setHorizontalSpacing(kCaptionSpacing);
    m_rows->setVerticalSpacing(kSpacing);
    m_rows->setColumnStretch(1, 1);
    m_rows->setAlignment(Qt::AlignTop);
}

Form::Form(EditTarget& target, QWidget* parent) : Form(parent)
{
    m_target = &target;
}

// The base class deletes the editors after the members of this class are gone, so a slot that ran
// then would use a dead m_loaders.
Form::~Form()
{
    // A field that loses the focus while it dies must not write any more.
    for (const QObject* editor : findChildren<QWidget*>())
        disconnect(editor, nullptr, this, nullptr);
}

// Keeps a pointer, so the options must live as long as the form reloads. The fields pick up a
// changed option at the next Reload.
void Form::UseOptions(const GlobalState& options)
{
    m_options = &options;
}

// Layout

QWidgetList Form::Place(const QString& key, const QString& caption, QWidget* editor)
{
    editor->setObjectName(key);
    QGridLayout* layout = m_cells ? m_cells->layout : m_rows;
    // In cells, the count gives both places: with 2 columns the fourth editor has count 3, so row
    // 1 and column 1 * 2 = 2, with its caption in column 2 and itself in 3. The row is worked out
    // first, since the next line advances the count. A Line has so many columns that its row stays
    // 0.
    const int row = m_cells ? m_cells->count / m_cells->columns : m_rowCount++;
    const int column = m_cells ? m_cells->count++ % m_cells->columns * 2 : 0;

    QWidgetList widgets{editor};
    if (!caption.isEmpty()) {
        auto* label = new QLabel(caption);
        label->setBuddy(editor->focusProxy() ? editor->focusProxy() : editor);
        layout->addWidget(label, row, column);
        widgets << label;
        NameForReaders(editor, caption);
    }
    if (m_cells) {
        layout->addWidget(editor, row, column + 1);
        const bool keepsWidth = editor->sizePolicy().horizontalPolicy() == QSizePolicy::Fixed;
        layout->setColumnStretch(column + 1, keepsWidth ? 0 : 1);
    } else if (caption.isEmpty()) {
        layout->addWidget(editor, row, 0, 1, 2);
    } else {
        layout->addWidget(editor, row, 1);
    }
    m_placed << widgets;
    return widgets;
}

void Form::KeepNarrow(QWidget& editor)
{
    int width = editor.minimumSizeHint().width();
    if (const auto* button = qobject_cast<QPushButton*>(&editor)) {
        // The arrow is counted only if the menu is already set, so a button needs its menu before
        // Narrow is called.
        const int arrow = button->menu() ? button->style()->pixelMetric(QStyle::PM_MenuButtonIndicator) : 0;
        width = WidthOfText(*button) + 2 * kButtonPadding + arrow;
    }
    editor.setFixedWidth(width);

    auto* layout = static_cast<QGridLayout*>(editor.parentWidget()->layout());
    int row = 0, column = 0, span = 0;
    layout->getItemPosition(layout->indexOf(&editor), &row, &column, &span, &span);
    layout->setColumnStretch(column, 0);
}

QWidgetList Form::Collect(QWidgetList widgets, const std::function<void()>& addRows)
{
    // The list only grows, so whatever stands beyond the old size was added by addRows, nested
    // sections and lines included. A condition on a section thus also covers the sections inside
    // it.
    const auto before = m_placed.size();
    addRows();
    return widgets + m_placed.mid(before);
}

Form::Row<QWidget> Form::Section(const QString& title, const std::function<void()>& addRows)
{
    QWidget* heading = MakeHeading(title, m_rowCount == 0);
    return {*this, heading, Collect(Place({}, {}, heading), addRows)};
}

void Form::Gap()
{
    m_rows->setRowMinimumHeight(m_rowCount++, kSpaceAboveHeading);
}

Form::Row<QWidget> Form::Line(const QString& caption, const std::function<void()>& addRows)
{
    return Grid(caption, std::numeric_limits<int>::max(), addRows);
}

Form::Row<QWidget> Form::Grid(const QString& caption, int columns, const std::function<void()>& addRows)
{
    auto* box = new QWidget;
    Cells cells{new QGridLayout(box), std::max(columns, 1)};
    cells.layout->setContentsMargins({});
    cells.layout->setSpacing(kSpacing);
    const QWidgetList frame = Place({}, caption, box);

    // m_cells points to a local variable while addRows runs and gets its former value back
    // afterwards. So a Line may stand in a cell of a Grid, and later rows go to the outer layout
    // again.
    Cells* outer = std::exchange(m_cells, &cells);
    const QWidgetList widgets = Collect(frame, addRows);
    m_cells = outer;

    // The caption's key goes to the first editor that takes the keyboard.
    const auto takesKeys = [](const QWidget* widget) { return widget->focusPolicy() != Qt::NoFocus; };
    const auto first = std::find_if(widgets.begin() + frame.size(), widgets.end(), takesKeys);
    if (auto* label = qobject_cast<QLabel*>(frame.last()); label && first != widgets.end())
        label->setBuddy(*first);

    // An editor without a caption belongs to the check box before it, or to the whole line.
    QString name = caption;
    // With a check box "Fog" followed by a bare number field, the field is named "Fog" until a
    // later button with text takes over as the source of names. Editors with a caption of their
    // own keep the name that Place gave them.
    for (QWidget* widget : widgets.mid(frame.size())) {
        if (const auto* button = qobject_cast<QAbstractButton*>(widget); button && !button->text().isEmpty())
            name = button->text();
        else if (takesKeys(widget) || widget->focusProxy())
            NameForReaders(widget, name);
    }
    return {*this, box, widgets};
}

// Rows

template <class T>
auto Form::Writer(const Binding<T>& value, Changes changes)
{
    // The inner function refers to the entered value on the stack, so EditTarget::Edit must run it
    // before it returns. The deduced return type also requires this definition to stand before the
    // first use.
    return [this, set = value.set, changes](const T& entered) { Commit(changes, [&] { set(entered); }); };
}

void Form::Bind(CNumericEdit& edit, Binding<double> value, Changes changes)
{
    OnReload([this, &edit, get = value.get] {
        edit.SetSelectOnClick(m_options && m_options->SelectOnClick);
        edit.SetValue(get());
    });
    connect(&edit, &CNumericEdit::dragStarted, this, &Form::BeginLiveChange);
    connect(&edit, &CNumericEdit::valueEdited, this, Writer(value, changes));
    connect(&edit, &CNumericEdit::dragFinished, this, &Form::EndLiveChange);
}

void Form::Bind(QAbstractButton& button, Binding<bool> value, Changes changes)
{
    OnReload([&button, get = value.get] { button.setChecked(get()); });
    // clicked comes from the user or from click(), whereas toggled would also fire on the
    // setChecked of the loader and write while loading.
    connect(&button, &QAbstractButton::clicked, this, Writer(value, changes));
}

Form::Row<CNumericEdit> Form::Number(const QString& key, const QString& caption, Range range, Binding<double> value,
                                     Changes changes)
{
    auto* edit = new CNumericEdit(range);
    Bind(*edit, std::move(value), changes);
    return Custom(key, caption, edit);
}

Form::Row<CNumericEdit> Form::Integer(const QString& key, const QString& caption, int minimum, int maximum,
                                      Binding<int> value, Changes changes)
{
    return Integer(key, caption, WholeNumbers(minimum, maximum), std::move(value), changes);
}

Form::Row<CNumericEdit> Form::Integer(const QString& key, const QString& caption, Range range, Binding<int> value,
                                      Changes changes)
{
    range.decimals = 0;
    return Number(key, caption, range, AsDouble(value), changes);
}

Form::Row<CNumericSliderEdit> Form::Slider(const QString& key, const QString& caption, Range range, Ticks ticks,
                                           Binding<double> value, Changes changes)
{
    auto* slider = new CNumericSliderEdit(range, ticks);
    Bind(slider->GetEdit(), std::move(value), changes);
    return Custom(key, caption, slider);
}

Form::Row<CFloatEdit> Form::Float(const QString& key, const QString& caption, Binding<double> value, Changes changes,
                                  std::string GlobalState::*format)
{
    auto* edit = new CFloatEdit;
    OnReload([this, edit, format, get = value.get] {
        // The member that format points to is read at each load, so a changed option shows at the
        // next Reload. Without options the field keeps its own settings.
        if (m_options) {
            edit->SetSelectOnClick(m_options->SelectOnClick);
            edit->SetFormat(format ? m_options->*format : m_options->FormatDouble);
        }
        edit->SetValue(get());
    });
    connect(edit, &CFloatEdit::valueEdited, this, Writer(value, changes));
    return Custom(key, caption, edit);
}

Form::Row<QCheckBox> Form::Check(const QString& key, const QString& text, Binding<bool> value, Changes changes)
{
    auto* box = new QCheckBox(text);
    Bind(*box, std::move(value), changes);
    return Custom(key, {}, box);
}

QPushButton* Form::MakeButton(const QString& text) const
{
    auto* button = new AccentButton(text);
    // In a dialog, Enter in a field would press an auto-default button, although there it is meant
    // to finish the entry.
    button->setAutoDefault(false);
    // Side by side, buttons may be narrower than the style would make them.
    if (m_cells)
        button->setMinimumWidth(WidthOfText(*button) + kButtonPadding);
    else
        button->setSizePolicy(QSizePolicy::Maximum, QSizePolicy::Fixed);
    return button;
}

Form::Row<QPushButton> Form::Toggle(const QString& key, const QString& text, Binding<bool> value, Changes changes)
{
    QPushButton* button = MakeButton(text);
    button->setCheckable(true);
    Bind(*button, std::move(value), changes);
    return Custom(key, {}, button);
}

Form::Row<QPushButton> Form::Button(const QString& key, const QString& text, std::function<void()> action)
{
    QPushButton* button = MakeButton(text);
    connect(button, &QPushButton::clicked, this, [this, action = std::move(action)] {
        if (!m_active)
            return;
        CommitTyping();
        // The action must leave the form alive, since Reload runs on it afterwards to show what
        // the action changed. The signal edited is not emitted here.
        action();
        Reload();
    });
    return Custom(key, {}, button);
}

Form::Row<QLineEdit> Form::Text(const QString& key, const QString& caption, Binding<std::string> value, Changes changes)
{
    auto* edit = new QLineEdit;
    OnReload([edit, get = value.get] {
        // Text the user is still typing is marked as modified and left alone, so a Reload caused
        // by another row does not wipe it. Equal text is not set again, as setText would move the
        // cursor.
        if (const QString text = ToQString(get()); text != edit->text() && !edit->isModified())
            edit->setText(text);
    });
    connect(edit, &QLineEdit::editingFinished, this, [this, edit, get = value.get, write = Writer(value, changes)] {
        // Cleared before the write, or the Reload inside Commit would skip this field. If the
        // setter stores " a " as "a", the field then shows "a".
        edit->setModified(false);
        // editingFinished can come on Enter and again when the focus leaves; the comparison drops
        // the second one. m_active is asked first, because in an inactive form get may have no
        // value to read.
        if (const std::string text = edit->text().toStdString(); m_active && text != get())
            write(text);
    });
    connect(edit, &QLineEdit::returnPressed, edit, &QLineEdit::selectAll);
    return Custom(key, caption, edit);
}

Form::Row<TextLinesEdit> Form::TextLines(const QString& key, const QString& caption, int lines,
                                         Binding<std::string> value, Changes changes)
{
    auto* edit = new TextLinesEdit(lines);
    OnReload([edit, get = value.get] { edit->ShowText(ToQString(get())); });
    connect(edit, &TextLinesEdit::textEdited, this,
            [write = Writer(value, changes)](const QString& text) { write(text.toStdString()); });
    return Custom(key, caption, edit);
}

Form::Row<PathEdit> Form::Path(const QString& key, const QString& caption, PathEdit* edit, Binding<std::string> value,
                               Changes changes)
{
    OnReload([edit, get = value.get] { edit->ShowPath(ToQString(get())); });
    connect(edit, &PathEdit::pathEdited, this,
            [write = Writer(value, changes)](const QString& path) { write(path.toStdString()); });
    return Custom(key, caption, edit);
}

Form::Row<CColDispButton> Form::Color(const QString& key, const QString& caption, Binding<CColorModel> value,
                                      Changes changes)
{
    auto* button = new CColDispButton;
    OnReload([button, get = value.get] { button->SetColour(get()); });
    connect(button, &CColDispButton::colorEdited, this, Writer(value, changes));
    return Custom(key, caption, button);
}

Form::Row<QLabel> Form::Label(const QString& key, const QString& caption, std::function<QString()> text)
{
    QLabel* label = new ElidedLabel;
    OnReload([label, text = std::move(text)] { label->setText(text()); });
    return Custom(key, caption, label);
}

Form::Row<QLabel> Form::Note(const QString& text)
{
    auto* label = new QLabel(text);
    label->setWordWrap(true);
    return Custom({}, {}, label);
}

// Loading and writing

void Form::OnReload(std::function<void()> load)
{
    m_loaders.push_back(std::move(load));
}

void Form::Reload()
{
    if (!m_active)
        return;
    // Loaders run in the order they were added, and some depend on it: a list is filled before its
    // current row is set. A loader must not call OnReload, which could move the vector under this
    // loop.
    for (const auto& load : m_loaders)
        load();
    ApplyEnabling();
    ApplyShowing();
}

void Form::ApplyEnabling()
{
    // Switching off comes last: a widget stays off for its section's condition as for its own.
    std::vector<CFrameControlGroup> off;
    for (const Rule& rule : m_enabling) {
        if (const CFrameControlGroup group(rule.widgets); rule.holds())
            group.EnableAll(true);
        else
            off.push_back(group);
    }
    for (const CFrameControlGroup& group : off)
        group.EnableAll(false);
}

void Form::ApplyShowing()
{
    // The conditions of a widget are joined first and the widget is switched once, so it doesn't
    // flash up in between. With a section that holds and a row in it that does not, true & false
    // leaves the row hidden. Widgets without a rule are not touched.
    std::map<QWidget*, bool> shown;
    for (const Rule& rule : m_showing) {
        const bool holds = rule.holds();
        for (QWidget* widget : rule.widgets)
            shown.try_emplace(widget, true).first->second &= holds;
    }
    for (const auto& [widget, visible] : shown)
        widget->setVisible(visible);
}

void Form::Commit(Changes changes, const std::function<void()>& write)
{
    if (!m_active)
        return;
    if (m_target && changes)
        m_target->Edit(changes, write);
    else
        write();
    // Reload goes first, so whoever receives edited finds the rows already showing what the setter
    // stored.
    Reload();
    emit edited();
}

void Form::BeginLiveChange()
{
    if (m_target)
        m_target->BeginLiveChange();
}

// Does not ask m_active: when a form goes inactive during a drag, the end is still passed on, and
// the target gets a matching pair.
void Form::EndLiveChange()
{
    if (m_target)
        m_target->EndLiveChange();
}

} // namespace zelto
