#pragma once

class QWidget;

namespace zelto {

class Preferences;
struct SceneContext;

/// Locates `pvengine` and povray and checks the former's settings; tells the user what is missing
/// and offers to mend what can be.
void CheckPOVRayInstallation(Preferences& preferences, const SceneContext& context, QWidget* parent);

} // namespace zelto
