#pragma once

// What the host does for a plugin's own objects and edit modes.

#include "plugins/zelto_plugin.h"

namespace zelto {

void FillPluginObjectCallbacks(ZeltoObjectTable& table);
void FillEditModeCallbacks(ZeltoControllerTable& table);
/// `ActivateController`.
void FillEditModeCallbacks(ZeltoSceneTable& table);

} // namespace zelto
