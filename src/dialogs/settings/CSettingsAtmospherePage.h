#pragma once

#include "dialogs/settings/SettingsPage.h"

namespace zelto {

/// Chooses the named media that fills the scene, from the names that the settings offer.
class CSettingsAtmospherePage : public SettingsPage {
    Q_OBJECT

public:
    CSettingsAtmospherePage(SceneSettings& settings, const SceneContext& context);
};

} // namespace zelto
