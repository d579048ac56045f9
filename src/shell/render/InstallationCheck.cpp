#include "shell/render/InstallationCheck.h"

#include "foundation/files/Paths.h"
#include "foundation/settings/Preferences.h"
#include "foundation/settings/RegistryKey.h"
#include "povray/render/PovrayPaths.h"
#include "shell/notices/CDlgNoPOVRay.h"
#include "shell/render/CDlgPOVSetup.h"

namespace zelto {
namespace {

constexpr char kStartupKey[] = "Startup";
constexpr char kWarningOff[] = "POV Warning Off";

void WarnOfMissing(CDlgNoPOVRay::Missing missing, QWidget* parent)
{
    RegistryKey key;
    if (bool off = false; key.Open(RegistryKeyPath(kStartupKey)) && key.ReadBool(kWarningOff, off) && off)
        return;

    CDlgNoPOVRay dialog(missing, parent);
    if (dialog.exec() == QDialog::Accepted && dialog.IsUnwanted() && key.Create(RegistryKeyPath(kStartupKey)))
        key.WriteBool(kWarningOff, true);
}

} // namespace

void CheckPOVRayInstallation(Preferences& preferences, const SceneContext& context, QWidget* parent)
{
    const GlobalState& options = preferences.Get();
    if (const std::string own = OwnEnginePath(options); !FileExists(options.POVRayEXE) && FileExists(own))
        preferences.Change([&](GlobalState& changed) { changed.POVRayEXE = own; });

    if (!FileExists(options.POVRayEXE))
        WarnOfMissing(CDlgNoPOVRay::Missing::Engine, parent);
    else if (!IsPovrayInstalled())
        WarnOfMissing(CDlgNoPOVRay::Missing::RayTracer, parent);

    if (const std::string ini = EngineSettingsPath(options); FileExists(ini)) {
        if (CDlgPOVSetup setup(ini, context, parent); setup.NeedsChanges())
            setup.exec();
    }
}

} // namespace zelto
