#pragma once

// The entries of the scene table, by subject. Each function stands in the file of its subject.

#include "plugins/zelto_plugin.h"

namespace zelto {

void FillSceneObjectCallbacks(ZeltoSceneTable& table);
void FillIteratorCallbacks(ZeltoSceneTable& table);
void FillObjectInfoCallbacks(ZeltoSceneTable& table);
void FillTransformCallbacks(ZeltoSceneTable& table);
void FillMaterialCallbacks(ZeltoSceneTable& table);
void FillSettingsCallbacks(ZeltoSceneTable& table);
void FillSystemValueCallbacks(ZeltoSceneTable& table);
void FillServiceCallbacks(ZeltoSceneTable& table);

void FillLayerCallbacks(ZeltoSceneSettingsRecord& settings);
void FillServiceCallbacks(ZeltoFilesTable& table);

} // namespace zelto
