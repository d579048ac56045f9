#pragma once

namespace zelto {

class Preferences;

/// Loads the preferences. The settings hold whole paths: those into a former home folder that is gone, or that was a
/// build folder, lead into the present one from now on. The user's files are copied out of such a build folder.
void LoadAndFollowHomeFolder(Preferences& preferences);

} // namespace zelto
