/*
 * Registers the commands for the whole scene, which work without regard to the selection. Each one
 * builds a short-lived `SceneStructure` on the session and leaves the change to it. Layers and
 * lights are first settled in a modal dialog, and cancelling it changes nothing.
 */
#include "shell/commands/SceneCommands.h"

#include "dialogs/layers/CDlgEditLayers.h"
#include "dialogs/settings/CDlgAdjustLighting.h"
#include "editing/EditSession.h"
#include "editing/structure/SceneStructure.h"
#include "model/CZeltoDoc.h"

namespace zelto {

SceneCommands::SceneCommands(QWidget& window, EditSession& editor) : m_window(window), m_editor(editor)
{
    Add(CommandId::EditLayers, [this] { OnEditLayers(); });
    // No place at all stands for all layers.
    Add(CommandId::ToggleAllLayers, [this] { SceneStructure(m_editor).ToggleLayer(std::nullopt); });
    // Relies on the layer ids following each other. Places count from zero, so `ToggleLayer1`
    // toggles place 0, and `<=` takes in the last id.
    for (int place = 0; place <= CommandId::ToggleLayer9 - CommandId::ToggleLayer1; ++place)
        Add(CommandId::ToggleLayer1 + place, [this, place] { SceneStructure(m_editor).ToggleLayer(place); });
    Add(CommandId::AdjustAllLights, [this] { OnAdjustAllLights(); });
    Add(CommandId::UnevaluateAllCsgs, [this] { SceneStructure(m_editor).UnevaluateAllCsgs(); });
    Add(CommandId::DeleteUnusedMaterials, [this] { SceneStructure(m_editor).DeleteUnusedMaterials(); });
    // The spare commands are registered with an empty action, so they are known but do nothing.
    for (const CommandId spare : {CommandId::Spare1, CommandId::Spare2, CommandId::Spare3})
        Add(spare, [] {});
}

void SceneCommands::OnAdjustAllLights()
{
    if (CDlgAdjustLighting dialog(&m_window); dialog.exec() == QDialog::Accepted)
        SceneStructure(m_editor).AdjustAllLights(dialog.GetPercentage());
}

void SceneCommands::OnEditLayers()
{
    CDlgEditLayers dialog(m_editor.GetDocument().GetLayers(), m_editor.GetState(), &m_window);
    if (dialog.exec() == QDialog::Accepted)
        SceneStructure(m_editor).SetLayers(dialog.GetLayers());
}

} // namespace zelto
