#include "dialogs/pages/points/PointEditDialog.h"

#include "controls/commands/CommandTable.h"
#include "controls/number/CFloatEdit.h"
#include "editing/modes/PointEditMode.h"
#include "model/wires/FaceBudget.h"

namespace zelto {

PointEditDialog::PointEditDialog(const QString& title, const PageContext& context, PointEditMode& mode)
    : CDialogBase(title, context), m_mode(mode)
{
}

bool PointEditDialog::IsChecked(CommandId command) const
{
    const std::optional<CommandState> state = m_mode.Query(command);
    return state && state->checked;
}

Form::Condition PointEditDialog::AnyMarked() const
{
    return [this] { return m_mode.CountMarked() > 0; };
}

Form::Condition PointEditDialog::CanMoveMarked() const
{
    return [this] { return m_mode.CanEditPoints() && m_mode.CountMarked() > 0; };
}

Form::Condition PointEditDialog::IsEnabled(CommandId command) const
{
    return [this, command] {
        const std::optional<CommandState> state = m_mode.Query(command);
        return state && state->enabled;
    };
}

Binding<bool> PointEditDialog::BindSwitch(CommandId command) const
{
    return {[this, command] { return IsChecked(command); }, [this, command](bool) { m_mode.OnZeltoCommand(command); }};
}

Form::Row<QPushButton> PointEditDialog::AddButton(const QString& key, const QString& text, CommandId command)
{
    return GetForm()
        .Button(key, text, [this, command] { m_mode.OnZeltoCommand(command); })
        .EnabledWhen(IsEnabled(command));
}

Form::Row<QCheckBox> PointEditDialog::AddCheck(const QString& key, const QString& text, CommandId command)
{
    return GetForm().Check(key, text, BindSwitch(command), {});
}

Form::Row<QPushButton> PointEditDialog::AddToggle(const QString& key, const QString& text, CommandId command)
{
    return GetForm().Toggle(key, text, BindSwitch(command), {}).Tip(FindCommandInfo(command)->StatusTip());
}

void PointEditDialog::AddRadios(const QString& key, const QString& caption, const QStringList& texts, CommandId first)
{
    const int count = static_cast<int>(texts.size());
    const auto chosen = [this, first, count] {
        int index = 0;
        while (index + 1 < count && !IsChecked(first + index))
            ++index;
        return index;
    };
    GetForm().Radio(key, caption, count, texts,
                    {chosen, [this, first](int index) { m_mode.OnZeltoCommand(first + index); }}, {});
}

void PointEditDialog::AddCoordinateSystem(CommandId local)
{
    GetForm().Section(tr(" Coordinate System "), [&] {
        AddRadios("coordinates", {}, {tr("Local"), tr("World")}, local);
    });
}

void PointEditDialog::AddSelectionMode(CommandId add)
{
    // In a line of its own it needs no room in the captions' column.
    GetForm().Line({}, [&] { AddRadios("selectionMode", tr("Mode"), {tr("Add"), tr("Remove"), tr("Toggle")}, add); });
}

void PointEditDialog::AddMarkedCount(const QString& caption)
{
    GetForm().Label("marked", caption, [this] { return QString::number(m_mode.CountMarked()); });
}

Form::Row<CFloatEdit> PointEditDialog::AddCoordinate(const QString& key, const QString& caption, Binding<double> value)
{
    const Form::Row<CFloatEdit> row = GetForm().Float(key, caption, std::move(value), {});
    GetForm().OnReload([this, field = row.Get()] { field->SetIsMean(m_mode.CountMarked() > 1); });
    return row;
}

void PointEditDialog::AddDivisions(Binding<int> divisions)
{
    const Binding<double> number{divisions.get, [set = divisions.set](double value) { set(static_cast<int>(value)); }};
    // In a line of its own the slider gets the room that the captions' column would take.
    GetForm().Line({}, [&] {
        GetForm().Slider("divisions", tr("Divisions:"), {1, kMostDivisions, 0}, {10, 2}, number, Change::Shape);
    });
}

Form::Row<QWidget> PointEditDialog::AddSnap(int decimals, Binding<double> step, std::function<void()> snap)
{
    Form& form = GetForm();
    return form.Line({}, [&] {
        form.Button("snap", tr("Snap"), std::move(snap)).Tip(tr("Round what is marked to multiples of the step"));
        form.Number("snapStep", {}, {0.00001, 100000, decimals, 1}, std::move(step), {}).Tip(tr("The step of Snap"));
    });
}

} // namespace zelto
