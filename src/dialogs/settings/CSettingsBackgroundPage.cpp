/*
 * Binds one color row to the background color of the settings, and tells below it where in the
 * picture that color turns up.
 */
#include "dialogs/settings/CSettingsBackgroundPage.h"

namespace zelto {

CSettingsBackgroundPage::CSettingsBackgroundPage(SceneSettings& settings, const SceneContext& context)
    : SettingsPage(settings, context)
{
    ColorLine("background", tr("&Color:"), Field(&SceneSettings::backgroundColor))
        .Tip(tr("Click the swatch to choose the color"));
    Gap();
    Note(tr("This is the color of the sky: of every ray that hits nothing. Mirrors show it too, and with radiosity it "
            "lights the scene."));
}

} // namespace zelto
