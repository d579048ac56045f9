#pragma once

#include "dialogs/settings/SettingsPage.h"

namespace zelto {

/// The color of rays that hit nothing.
class CSettingsBackgroundPage : public SettingsPage {
    Q_OBJECT

public:
    CSettingsBackgroundPage(SceneSettings& settings, const SceneContext& context);
};

} // namespace zelto
