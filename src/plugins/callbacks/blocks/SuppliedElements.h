#pragma once

// These ask the Supply functions of a plugin's block for the elements of an object, and check them. All answer a
// result code.

#include "plugins/zelto_plugin.h"

#include <optional>
#include <vector>

namespace zelto {

class TriangleTable;
struct BlobComponent;
struct PatchNet;
struct SweepNode;

int GatherSection(const ZeltoSweepBlock& block, ZeltoObject sweep, std::vector<SweepNode>& nodes);
int GatherPatchNet(const ZeltoPatchBlock& block, ZeltoObject patch, PatchNet& net);
int GatherComponents(const ZeltoBlobBlock& block, ZeltoObject blob, std::vector<BlobComponent>& components);
/// `triangles` stays empty when the block supplies none.
int GatherTriangles(const ZeltoTriangleMeshBlock& block, ZeltoObject mesh, std::optional<TriangleTable>& triangles);

} // namespace zelto
