#pragma once

#include "shell/preferences/PreferencePage.h"

namespace zelto {

/// The options of the materials editor and of pasting materials.
class COptTextureEditorPage : public PreferencePage {
    Q_OBJECT

public:
    COptTextureEditorPage(PreferenceValues& values, EditSession& session);
};

} // namespace zelto
