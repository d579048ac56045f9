/*
 * Opens two modal sheets, one for the scene and one for the program. Each is built when its
 * command runs, so it starts from the current values.
 */
#include "shell/commands/SettingsCommands.h"

#include "dialogs/settings/CSettingsSheet.h"
#include "editing/EditSession.h"
#include "materials/CTextureDoc.h"
#include "model/CZeltoDoc.h"
#include "shell/preferences/CPreferenceSheet.h"

namespace zelto {
namespace {

void OnSceneSettings(QWidget& window, EditSession& editor)
{
    const CZeltoDoc& document = editor.GetDocument();
    // Works on a copy, to which the names of the available media are added for the sheet. If the
    // materials are no texture document, that list is empty.
    SceneSettings settings = document.GetSettings();
    const CTextureDoc* materials = AsTextureDoc(document.GetMaterials());
    settings.globalMedia.available = materials ? materials->GetMediaNames() : std::vector<std::string>();

    CSettingsSheet sheet(editor, &window);
    sheet.SetSettings(std::move(settings));
    sheet.exec();
}

} // namespace

SettingsCommands::SettingsCommands(QWidget& window, EditSession& editor, RecentFileList& recentFiles)
{
    // The captures refer to the caller's own objects, which must outlive this command set.
    Add(CommandId::EditSettings, [&] { OnSceneSettings(window, editor); });
    Add(CommandId::Configuration, [&] { CPreferenceSheet(editor, recentFiles, &window).exec(); });
}

} // namespace zelto
