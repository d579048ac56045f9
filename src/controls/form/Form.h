#pragma once

#include "controls/form/Binding.h"
#include "controls/form/Change.h"
#include "controls/number/Range.h"

#include <QStringList>
#include <QWidget>

#include <functional>
#include <string>
#include <vector>

class QAbstractButton;
class QCheckBox;
class QComboBox;
class QGridLayout;
class QLabel;
class QLineEdit;
class QListWidget;
class QPushButton;

namespace zelto {

class CColDispButton;
class CColorModel;
class CFloatEdit;
class CNumericEdit;
class CNumericSliderEdit;
class EditTarget;
class PathEdit;
class TextLinesEdit;
struct GlobalState;

/// One line of a `Form::ValueChoice`.
struct ChoiceEntry {
    QString text;
    int value;
};

/// Rows of captions and editors, each bound to a value: the body of every panel page and every dialog.
///
///     form.Number("radius", tr("&Radius:"), {0, 100, 3}, settings.radius).EnabledWhen([&] { return settings.round; });
///     form.Check("open", tr("Open"), {[&] { return cone.IsOpen(); }, [&](bool on) { cone.SetOpen(on); }});
///
/// The key of a row becomes the `objectName` of its editor. What the user enters is written at once, and only that
/// one value; then all rows are loaded again, so they show what was really stored. Call `Reload` after adding the
/// rows and whenever the values changed elsewhere.
class Form : public QWidget {
    Q_OBJECT

public:
    using Condition = std::function<bool()>;
    using Texts = std::function<QStringList()>;

    /// A row that was just added. `->` reaches its editor.
    template <class Editor>
    class Row {
    public:
        Row(Form& form, Editor* editor, QWidgetList widgets) : m_form(form), m_editor(editor), m_widgets(widgets) {}

        /// Conditions are asked at every `Reload`; all that concern a row must hold.
        Row& EnabledWhen(Condition condition)
        {
            m_form.m_enabling.push_back({m_widgets, std::move(condition)});
            return *this;
        }
        Row& ShownWhen(Condition condition)
        {
            m_form.m_showing.push_back({m_widgets, std::move(condition)});
            return *this;
        }
        Row& Tip(const QString& text)
        {
            for (QWidget* widget : m_widgets)
                widget->setToolTip(text);
            return *this;
        }
        /// In a `Line`: keeps the editor as narrow as it may be, and leaves the spare width to its neighbours.
        Row& Narrow()
        {
            KeepNarrow(*m_editor);
            return *this;
        }
        Editor* Get() const { return m_editor; }
        Editor* operator->() const { return m_editor; }

    private:
        Form& m_form;
        Editor* m_editor;
        QWidgetList m_widgets;
    };

    /// A form whose setters are simply called.
    explicit Form(QWidget* parent = nullptr);
    /// A form whose setters run inside `EditTarget::Edit`.
    explicit Form(EditTarget& target, QWidget* parent = nullptr);
    ~Form() override;

    /// Lets the editors follow the user's options for fields (select on click, number format).
    void UseOptions(const GlobalState& options);

    /// A number with arrows that can be held or dragged.
    Row<CNumericEdit> Number(const QString& key, const QString& caption, Range range, Binding<double> value,
                             Changes changes = Change::Value);
    Row<CNumericEdit> Integer(const QString& key, const QString& caption, int minimum, int maximum, Binding<int> value,
                              Changes changes = Change::Value);
    /// For a whole number with a page of its own, or with a soft range.
    Row<CNumericEdit> Integer(const QString& key, const QString& caption, Range range, Binding<int> value,
                              Changes changes = Change::Value);
    /// A number with a slider over its range.
    Row<CNumericSliderEdit> Slider(const QString& key, const QString& caption, Range range, Ticks ticks,
                                   Binding<double> value, Changes changes = Change::Value);
    /// A plain field for any number, narrow enough for three in a `Line`. `format` names the option that tells how
    /// it is shown, when that is not "FormatDouble".
    Row<CFloatEdit> Float(const QString& key, const QString& caption, Binding<double> value,
                          Changes changes = Change::Value, std::string GlobalState::*format = nullptr);
    Row<QCheckBox> Check(const QString& key, const QString& text, Binding<bool> value, Changes changes = Change::Value);
    /// A button that stays down while the value is true.
    Row<QPushButton> Toggle(const QString& key, const QString& text, Binding<bool> value,
                            Changes changes = Change::Value);
    /// The value is the index of the chosen item.
    Row<QComboBox> Choice(const QString& key, const QString& caption, const QStringList& items, Binding<int> value,
                          Changes changes = Change::Value);
    /// The entries are asked for at every `Reload`. A value that none of them carries shows as an empty choice.
    Row<QComboBox> ValueChoice(const QString& key, const QString& caption,
                               std::function<std::vector<ChoiceEntry>()> entries, Binding<int> value,
                               Changes changes = Change::Value);
    /// The same for entries whose value is their text.
    Row<QComboBox> NameChoice(const QString& key, const QString& caption, Texts names, Binding<std::string> value,
                              Changes changes = Change::Value);
    /// Radio buttons in lines of `columns`. The value is the index of the chosen one, which also ends its key.
    Row<QWidget> Radio(const QString& key, const QString& caption, int columns, const QStringList& items,
                       Binding<int> value, Changes changes = Change::Value);
    /// A list whose items are asked for at every `Reload`; `current` is the selected row, or -1. With no kind of
    /// change, selecting a row is no edit.
    Row<QListWidget> List(const QString& key, const QString& caption, Texts items, Binding<int> current,
                          Changes changes = {});
    /// Written when the field is left or Enter is pressed.
    Row<QLineEdit> Text(const QString& key, const QString& caption, Binding<std::string> value,
                        Changes changes = Change::Value);
    /// A text of several lines, written when the field is left; `lines` is its height.
    Row<TextLinesEdit> TextLines(const QString& key, const QString& caption, int lines, Binding<std::string> value,
                                 Changes changes = Change::Value);
    /// A path with a browse button; the editor is a new `CFileNameCtrl` or `CFolderNameCtrl`.
    Row<PathEdit> Path(const QString& key, const QString& caption, PathEdit* edit, Binding<std::string> value,
                       Changes changes = Change::Value);
    /// A swatch that opens the color dialog; tell the editor when filter or transmit belong to it.
    Row<CColDispButton> Color(const QString& key, const QString& caption, Binding<CColorModel> value,
                              Changes changes = Change::Value);
    /// Runs `action` and reloads. An action that writes something does so through `Commit`.
    Row<QPushButton> Button(const QString& key, const QString& text, std::function<void()> action);
    /// One line of text that is only shown, shortened when it doesn't fit.
    Row<QLabel> Label(const QString& key, const QString& caption, std::function<QString()> text);
    /// An explanation over the whole width, wrapped.
    Row<QLabel> Note(const QString& text);
    /// A little room between two groups of rows that need no heading.
    void Gap();
    /// Any other widget; without a caption it takes the whole width. Fill it in `OnReload`.
    template <class Editor>
    Row<Editor> Custom(const QString& key, const QString& caption, Editor* editor)
    {
        return {*this, editor, Place(key, caption, editor)};
    }

    /// The rows that `addRows` adds stand below a heading. Conditions on the result hold for all of them.
    Row<QWidget> Section(const QString& title, const std::function<void()>& addRows);
    /// The same without a heading; the result has no editor.
    Row<QWidget> Group(const std::function<void()>& addRows) { return {*this, nullptr, Collect({}, addRows)}; }
    /// The editors that `addRows` adds stand side by side behind one caption, which may be empty.
    Row<QWidget> Line(const QString& caption, const std::function<void()>& addRows);
    /// The same in lines of `columns` editors of equal width.
    Row<QWidget> Grid(const QString& caption, int columns, const std::function<void()>& addRows);

    /// An inactive form neither loads nor writes: for the time in which its values don't exist.
    void SetActive(bool active) { m_active = active; }
    /// Adds a step to `Reload`.
    void OnReload(std::function<void()> load);
    /// Shows the values as they are now. Writes nothing.
    void Reload();
    /// Writes as a row does: through the target, then `Reload` and `edited`. With no kind of change `write` is
    /// simply called, for state that is no part of what the target edits.
    void Commit(Changes changes, const std::function<void()>& write);
    /// Bracket the drag of a custom editor; see `EditTarget`.
    void BeginLiveChange();
    void EndLiveChange();

signals:
    void edited();

private:
    struct Rule {
        QWidgetList widgets;
        Condition holds;
    };
    /// A `Line` or `Grid` that is being filled.
    struct Cells {
        QGridLayout* layout;
        int columns;
        int count = 0;
    };

    static void KeepNarrow(QWidget& editor);
    void ApplyEnabling();
    void ApplyShowing();
    Row<QComboBox> IndexChoice(const QString& key, const QString& caption, Texts items, Binding<int> index,
                               Changes changes);
    QWidgetList Place(const QString& key, const QString& caption, QWidget* editor);
    QWidgetList Collect(QWidgetList widgets, const std::function<void()>& addRows);
    void Bind(CNumericEdit& edit, Binding<double> value, Changes changes);
    void Bind(QAbstractButton& button, Binding<bool> value, Changes changes);
    QPushButton* MakeButton(const QString& text) const;
    template <class T>
    auto Writer(const Binding<T>& value, Changes changes);

    EditTarget* m_target = nullptr;
    const GlobalState* m_options = nullptr;
    bool m_active = true;
    QGridLayout* m_rows;
    int m_rowCount = 0;
    Cells* m_cells = nullptr;
    QWidgetList m_placed;
    std::vector<std::function<void()>> m_loaders;
    std::vector<Rule> m_enabling;
    std::vector<Rule> m_showing;
};

} // namespace zelto
