#pragma once

#include "dialogs/settings/SettingsPage.h"

namespace zelto {

/// The values of the photon map.
class CSettingsPhotonsPage : public SettingsPage {
    Q_OBJECT

public:
    CSettingsPhotonsPage(SceneSettings& settings, const SceneContext& context);

private:
    void AddShootingRows();
    void AddGatheringRows();
};

} // namespace zelto
