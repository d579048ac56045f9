#pragma once

#include <functional>

class QWidget;

namespace zelto {

class Preferences;
struct SceneContext;

/// Locates `pvengine` and povray and checks the former's settings; tells the user what is missing
/// and offers to mend what can be. `beforeDialog` runs before anything is shown.
void CheckPOVRayInstallation(Preferences& preferences, const SceneContext& context, QWidget* parent,
                             const std::function<void()>& beforeDialog);

} // namespace zelto
