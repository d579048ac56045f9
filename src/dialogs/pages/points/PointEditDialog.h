#pragma once

#include "dialogs/pages/CDialogBase.h"

namespace zelto {

class PointEditMode;

/// A dialog on the Edit tab. Its rows show how the commands of its mode stand, and run them.
class PointEditDialog : public CDialogBase {
    Q_OBJECT

protected:
    PointEditDialog(const QString& title, const PageContext& context, PointEditMode& mode);

    Form::Row<QPushButton> AddButton(const QString& key, const QString& text, CommandId command);
    Form::Row<QCheckBox> AddCheck(const QString& key, const QString& text, CommandId command);
    Form::Row<QPushButton> AddToggle(const QString& key, const QString& text, CommandId command);
    /// One radio button for each of a run of commands.
    void AddRadios(const QString& key, const QString& caption, const QStringList& texts, CommandId first);
    /// `local` is followed by the command for world coordinates.
    void AddCoordinateSystem(CommandId local);
    /// What a rectangle does to the marks. `add` is followed by the commands for removing and toggling.
    void AddSelectionMode(CommandId add);
    void AddMarkedCount(const QString& caption);
    /// Shows the mean of the marked points, and gives the typed number to all.
    Form::Row<CFloatEdit> AddCoordinate(const QString& key, const QString& caption, Binding<double> value);
    /// How finely the wire is built.
    void AddDivisions(Binding<int> divisions);
    /// The button "Snap" beside its step.
    Form::Row<QWidget> AddSnap(int decimals, Binding<double> step, std::function<void()> snap);

    Form::Condition AnyMarked() const;
    /// Not on a locked layer.
    Form::Condition CanMoveMarked() const;
    Form::Condition IsEnabled(CommandId command) const;

private:
    bool IsChecked(CommandId command) const;
    Binding<bool> BindSwitch(CommandId command) const;

    PointEditMode& m_mode;
};

} // namespace zelto
