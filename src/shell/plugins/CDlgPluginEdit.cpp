/*
 * Fills the Edit tab for one plugin mode: a hint, the count of marked points, and buttons picked
 * by going through the whole range of plugin command ids.
 */
#include "shell/plugins/CDlgPluginEdit.h"

#include "controls/commands/CommandList.h"
#include "foundation/text/QtText.h"
#include "plugins/PluginInterface.h"
#include "plugins/objects/CPluginSubController.h"

namespace zelto {

CDlgPluginEdit::CDlgPluginEdit(const PageContext& context, CPluginSubController& mode, const CommandList& commands)
    : PointEditDialog(tr("Points"), context, mode)
{
    GetForm().Note(tr("Drag a point in a pane, or mark several with Shift and a rectangle. Undo does not take these "
                      "drags back."));
    AddMarkedCount(tr("Marked:"));
    for (CommandId id = CommandId::FirstPluginItem; id != CommandId::EndOfPluginCommands; id = id + 1) {
        const CommandListEntry* entry = commands.FindCommand(id);
        // Gives the plugin's own number for the command. An id gets a button only if it is in the
        // command list and also belongs to this mode's interface.
        const std::optional<int> own = mode.GetInterface().FindCommand(static_cast<int>(id));
        if (!entry || !own)
            continue;
        const QString name = ToQString(entry->name), key = commands.KeyText(id);
        // Both texts go in through one arg call, so a "%2" within the name stays as it is. A name
        // "Move" with the key M gives "Move (M)".
        AddButton(QString("command%1").arg(*own), key.isEmpty() ? name : QString("%1 (%2)").arg(name, key), id);
    }
}

} // namespace zelto
