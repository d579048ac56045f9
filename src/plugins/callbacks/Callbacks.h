#pragma once

// Writes the host's entries into a plugin's table.

#include "plugins/zelto_plugin.h"

namespace zelto {

void FillCallbacks(ZeltoObjectTable& table);
void FillCallbacks(ZeltoSceneTable& table);
void FillCallbacks(ZeltoFilesTable& table);
void FillCallbacks(ZeltoControllerTable& table);

// Parts of the scene table
void FillPaneCallbacks(ZeltoSceneTable& table);
void FillWindowCallbacks(ZeltoSceneTable& table);

} // namespace zelto
