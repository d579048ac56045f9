#pragma once

#include "dialogs/settings/SettingsPage.h"

namespace zelto {

/// The values of POV-Ray's `global_settings`, and the detail of user-defined objects.
class CSettingsGlobalPage : public SettingsPage {
    Q_OBJECT

public:
    CSettingsGlobalPage(SceneSettings& settings, const SceneContext& context);
};

} // namespace zelto
