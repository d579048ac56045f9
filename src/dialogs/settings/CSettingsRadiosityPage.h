#pragma once

#include "dialogs/settings/RadiosityPresets.h"
#include "dialogs/settings/SettingsPage.h"

namespace zelto {

struct RadiosityValue;

/// The values of the radiosity, and the presets that keep them under a name.
class CSettingsRadiosityPage : public SettingsPage {
    Q_OBJECT

public:
    CSettingsRadiosityPage(SceneSettings& settings, const SceneContext& context);

private:
    void AddValues(const std::vector<RadiosityValue>& values);
    void AddPresetRow();
    void SavePreset();

    RadiosityPresets m_presets;
};

} // namespace zelto
