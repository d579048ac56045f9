#pragma once

#include "plugins/zelto_plugin.h"

namespace zelto {

/// Writes the entries of the table's version, for the mesh of the object with that handle.
void FillMeshBuilderTable(ZeltoMeshBuilderTable& table, ZeltoObject object);
/// `GetMeshBuilder`.
void FillMeshCallbacks(ZeltoSceneTable& table);

} // namespace zelto
