#pragma once

#include "foundation/mesh/MeshData.h"

namespace zelto {

class CPluginObj;
class PluginHost;

/// Asks the object's plugin for its wire, in whichever of the four ways the plugin chooses. The indices are checked.
MeshData BuildPluginWire(PluginHost& host, CPluginObj& object);

} // namespace zelto
