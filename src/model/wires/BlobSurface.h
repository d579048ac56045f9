#pragma once

#include "model/objects/primitives/Blob.h"

namespace zelto {

/// The closed surface on which the field of the components passes the threshold, found in cubic cells of which
/// `resolution`, but 10 to 70, fit along its longest side. Empty when there is none.
MeshData MakeBlobSurface(const std::vector<BlobComponent>& components, double threshold, int resolution);

} // namespace zelto
