#include "plugins/callbacks/Callbacks.h"

namespace zelto {

void FillCallbacks(ZeltoObjectTable&) {}

void FillCallbacks(ZeltoSceneTable&) {}

void FillCallbacks(ZeltoFilesTable&) {}

void FillCallbacks(ZeltoControllerTable&) {}

} // namespace zelto
