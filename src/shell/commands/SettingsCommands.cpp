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
    SceneSettings settings = document.GetSettings();
    GlobalMedia media = settings.GetGlobalMedia();
    const CTextureDoc* materials = AsTextureDoc(document.GetMaterials());
    media.available = materials ? materials->GetMediaNames() : std::vector<std::string>();
    settings.SetGlobalMedia(std::move(media));

    CSettingsSheet sheet(editor, &window);
    sheet.SetSettings(std::move(settings));
    sheet.exec();
}

} // namespace

SettingsCommands::SettingsCommands(QWidget& window, EditSession& editor, RecentFileList& recentFiles)
{
    Add(CommandId::EditSettings, [&] { OnSceneSettings(window, editor); });
    Add(CommandId::Configuration, [&] { CPreferenceSheet(editor, recentFiles, &window).exec(); });
}

} // namespace zelto
