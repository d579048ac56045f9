#pragma once

#include "shell/preferences/PreferencePage.h"

namespace zelto {

/// Habits of the window that some users want otherwise.
class COptCompatibilityPage : public PreferencePage {
    Q_OBJECT

public:
    COptCompatibilityPage(PreferenceValues& values, EditSession& session);
};

} // namespace zelto
