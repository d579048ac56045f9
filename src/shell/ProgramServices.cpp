/*
 * Builds the services in the order of their declaration, which matters here: the preferences are
 * loaded while `files` is being initialised, so it and `context` both start from loaded values.
 * Later changes to the options reach the file dialogs through a signal. The destructor saves the
 * preferences while the members still exist.
 */
#include "shell/ProgramServices.h"

#include "controls/Keyboard.h"
#include "materials/CTextureDoc.h"
#include "shell/app/FollowHomeFolder.h"
#include "shell/plugins/PluginDialogs.h"

namespace zelto {
namespace {

const GlobalState& Loaded(Preferences& preferences)
{
    LoadAndFollowHomeFolder(preferences);
    return preferences.Get();
}

/// The file dialogs of these kinds start in the folder that an option names, from the moment it is changed.
void FollowFolderOptions(FileSelector& files, const GlobalState& before, const GlobalState& now)
{
    constexpr std::pair<int, std::string GlobalState::*> kFolders[] = {
        {FileKind::Scene, &GlobalState::ModelPath},
        {FileKind::Object, &GlobalState::ModelPath},
        {FileKind::TextureLibrary, &GlobalState::TextureLibraryPath},
    };
    // A kind is reset when its own option has changed, so `lastFolder` survives changes to other
    // options. A new ModelPath moves scenes and objects together and leaves texture libraries
    // where they were.
    for (const auto& [id, option] : kFolders) {
        if (FileSelectorType& kind = *files.GetType(id); now.*option != before.*option)
            kind.lastFolder = kind.folder = now.*option;
    }
}

} // namespace

ProgramServices::ProgramServices(const std::string& homeFolder, const std::string& executablePath, UserInterface& user)
    : pluginPrompts(std::make_unique<PluginDialogs>()), preferences(homeFolder, executablePath),
      files(Loaded(preferences), user), context{preferences.Get(), files, user, MakeSceneMaterials, IsShiftDown}
{
    QObject::connect(&preferences, &Preferences::changed,
                     [this](const GlobalState& before) { FollowFolderOptions(files, before, preferences.Get()); });
}

ProgramServices::~ProgramServices()
{
    preferences.Save();
}

} // namespace zelto
