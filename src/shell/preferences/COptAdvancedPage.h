#pragma once

#include "shell/preferences/PreferencePage.h"

namespace zelto {

/// The roundness of wires, the limits of inverse kinematics, and the folder of the plugins.
class COptAdvancedPage : public PreferencePage {
    Q_OBJECT

public:
    COptAdvancedPage(PreferenceValues& values, EditSession& session);

    void Apply() override;

private:
    void AddDivisions(const QString& key, const QString& caption, int32_t& count);
};

} // namespace zelto
