/*
 * Fills the command set in its constructor with an action for each command and, where a menu entry
 * shows a check mark, a function that reads the current state. The tool switches are changed
 * through the session's tools and the two display settings through its preferences, while the last
 * two commands open modal dialogs. The actions hold references to the window, the session and the
 * panes, so these must outlive the command set.
 */
#include "shell/commands/DisplayCommands.h"

#include "dialogs/prompts/CDlgDependancies.h"
#include "editing/EditSession.h"
#include "editing/MouseTools.h"
#include "foundation/settings/Preferences.h"
#include "shell/window/CDlgViewLayouts.h"
#include "views/ViewController.h"
#include "views/layout/PaneArrangement.h"

namespace zelto {
namespace {

struct ToolToggle {
    CommandId id;
    bool ToolSwitches::*value;
    // The value of the switch at which the command counts as checked. The axis switches say
    // "enabled" while their commands lock, so LockX is checked when `axisEnabledX` is false.
    bool checkedWhen;
};

constexpr ToolToggle kToolToggles[] = {
    {CommandId::LockX, &ToolSwitches::axisEnabledX, false},
    {CommandId::LockY, &ToolSwitches::axisEnabledY, false},
    {CommandId::LockZ, &ToolSwitches::axisEnabledZ, false},
    {CommandId::ShowNormals, &ToolSwitches::showNormals, true},
};

void ToggleProxies(GlobalState& state)
{
    state.TextureProxies = !state.TextureProxies;
}

void StepLocalAxes(GlobalState& state)
{
    // Goes one step up until All is reached, then wraps round to None, so the value never passes
    // All.
    state.ShowLocalAxis = state.ShowLocalAxis < LocalAxes::All ? state.ShowLocalAxis + 1 : LocalAxes::None;
}

void OnWindowLayout(QWidget& window, ViewController& panes)
{
    CDlgViewLayouts chooser(panes.GetArrangement().GetLayouts(), panes.GetArrangement().GetCurrentLayout(), &window);
    // Cancelling leaves the arrangement as it was.
    if (chooser.exec() == QDialog::Accepted)
        panes.GetArrangement().SelectViewSet(chooser.GetChosenLayout());
}

} // namespace

DisplayCommands::DisplayCommands(QWidget& window, EditSession& editor, ViewController& panes)
{
    for (const ToolToggle& toggle : kToolToggles) {
        const auto invert = [toggle](ToolSwitches& tools) { tools.*toggle.value = !(tools.*toggle.value); };
        Add(
            toggle.id, [&editor, invert] { editor.GetTools().Change(invert); },
            [&editor, toggle] {
                return CommandState{.checked = editor.GetTools().GetSwitches().*toggle.value == toggle.checkedWhen};
            });
    }

    Add(
        CommandId::ShowMaterialProxies, [&editor] { editor.GetPreferences().Change(ToggleProxies); },
        [&editor] { return CommandState{.checked = editor.GetState().TextureProxies}; });
    Add(CommandId::ShowLocalAxes, [&editor] { editor.GetPreferences().Change(StepLocalAxes); });

    Add(CommandId::Dependencies, [&window, &editor] { CDlgDependancies(editor.GetDocument(), &window).exec(); });
    Add(CommandId::WindowLayout, [&window, &panes] { OnWindowLayout(window, panes); });
}

} // namespace zelto
