/*
 * Fills each kind of plugin table with the host's functions, the overload being chosen by the
 * table's type.
 */
#include "plugins/callbacks/Callbacks.h"

#include "plugins/callbacks/MeshCallbacks.h"
#include "plugins/callbacks/PluginObjectCallbacks.h"
#include "plugins/callbacks/SceneCallbacks.h"

namespace zelto {

void FillCallbacks(ZeltoObjectTable& table)
{
    FillPluginObjectCallbacks(table);
}

// The scene table is put together from parts, one for each area.
void FillCallbacks(ZeltoSceneTable& table)
{
    FillSceneObjectCallbacks(table);
    FillIteratorCallbacks(table);
    FillObjectInfoCallbacks(table);
    FillTransformCallbacks(table);
    FillMeshCallbacks(table);
    FillEditModeCallbacks(table);
    FillMaterialCallbacks(table);
    FillSettingsCallbacks(table);
    FillSystemValueCallbacks(table);
    FillServiceCallbacks(table);
    FillPaneCallbacks(table);
    FillWindowCallbacks(table);
}

// The service part is also in the scene table, so check both when changing it.
void FillCallbacks(ZeltoFilesTable& table)
{
    FillServiceCallbacks(table);
}

void FillCallbacks(ZeltoControllerTable& table)
{
    FillEditModeCallbacks(table);
}

} // namespace zelto
