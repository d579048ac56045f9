#include "plugins/callbacks/Callbacks.h"

#include "plugins/callbacks/SceneCallbacks.h"

namespace zelto {

void FillCallbacks(ZeltoObjectTable&) {}

void FillCallbacks(ZeltoSceneTable& table)
{
    FillSceneObjectCallbacks(table);
    FillIteratorCallbacks(table);
    FillObjectInfoCallbacks(table);
    FillTransformCallbacks(table);
    FillMaterialCallbacks(table);
    FillSettingsCallbacks(table);
    FillSystemValueCallbacks(table);
    FillServiceCallbacks(table);
    FillPaneCallbacks(table);
    FillWindowCallbacks(table);
}

void FillCallbacks(ZeltoFilesTable& table)
{
    FillServiceCallbacks(table);
}

void FillCallbacks(ZeltoControllerTable&) {}

} // namespace zelto
