#pragma once

#include "editing/EditSession.h"
#include "foundation/UserInterface.h"
#include "foundation/files/FileSelector.h"
#include "foundation/settings/Preferences.h"

#include <QTemporaryDir>

namespace zelto {

/// An application with an empty scene to edit, away from the user's settings.
template <class Application>
struct BenchSession {
    BenchSession(int& argc, char** argv) : application(argc, argv) {}

    struct Folder : QTemporaryDir {
        Folder() { qputenv("XDG_CONFIG_HOME", path().toUtf8()); }
    } folder;
    Application application;
    Preferences preferences;
    UserInterface user;
    FileSelector files{preferences.Get(), user};
    EditPrompts prompts;
    EditSession session{{preferences.Get(), files, user}, preferences, prompts};
};

} // namespace zelto
