#pragma once

namespace zelto {

class SubdTopology;
struct MeshData;

/// Gives every corner the normal of the limit surface: one for all corners of a smooth vertex, one each on creases.
void ComputeLimitNormals(MeshData& mesh, const SubdTopology& topology);

} // namespace zelto
