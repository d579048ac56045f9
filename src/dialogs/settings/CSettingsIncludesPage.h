#pragma once

#include "dialogs/settings/SettingsPage.h"

namespace zelto {

/// The files that the exported scene includes, and the comment at its head.
class CSettingsIncludesPage : public SettingsPage {
    Q_OBJECT

public:
    CSettingsIncludesPage(SceneSettings& settings, const SceneContext& context);

    bool OffersApply() const override { return false; }

private:
    void AddInclude();
    void RemoveInclude();

    int m_selected = -1;
};

} // namespace zelto
