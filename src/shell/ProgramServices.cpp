#include "shell/ProgramServices.h"

#include "materials/CTextureDoc.h"

namespace zelto {
namespace {

const GlobalState& Loaded(Preferences& preferences)
{
    preferences.Load();
    return preferences.Get();
}

} // namespace

ProgramServices::ProgramServices(const std::string& homeFolder, const std::string& executablePath, UserInterface& user)
    : preferences(homeFolder, executablePath),
      files(Loaded(preferences), user), context{preferences.Get(), files, user, MakeSceneMaterials}
{
}

ProgramServices::~ProgramServices()
{
    preferences.Save();
}

} // namespace zelto
