#include "shell/ProgramServices.h"

#include "controls/Keyboard.h"
#include "foundation/files/Paths.h"
#include "foundation/settings/RegistryKey.h"
#include "materials/CTextureDoc.h"

namespace zelto {
namespace {

/// The settings hold whole paths. Those into a home folder that has moved or is gone lead into the present one.
void FollowHomeFolder(Preferences& preferences)
{
    const std::string home = preferences.Get().HomeFolder;
    RegistryKey machine("Modeller", RegistryKey::Root::Machine);
    machine.Create(RegistryKeyPath());
    if (std::string old; machine.ReadString("HomePath", old) && !old.empty() && !FileExists(old)) {
        preferences.Change([&](GlobalState& state) {
            for (std::string* path : {&state.ModelPath, &state.StartupScene, &state.PluginsPath,
                                      &state.TextureLibraryPath, &state.IncludeFilePOV, &state.PrintPathPOV}) {
                if (path->starts_with(old))
                    path->replace(0, old.size(), home);
            }
        });
    }
    machine.WriteString("HomePath", home);
}

const GlobalState& Loaded(Preferences& preferences)
{
    preferences.Load();
    FollowHomeFolder(preferences);
    return preferences.Get();
}

} // namespace

ProgramServices::ProgramServices(const std::string& homeFolder, const std::string& executablePath, UserInterface& user)
    : preferences(homeFolder, executablePath),
      files(Loaded(preferences), user), context{preferences.Get(), files, user, MakeSceneMaterials, IsShiftDown}
{
}

ProgramServices::~ProgramServices()
{
    preferences.Save();
}

} // namespace zelto
